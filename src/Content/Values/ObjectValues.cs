namespace Content.Values;

using System.Collections;
using System.Numerics;
using Engine;

/// <summary>Turns an object that code has made into a value, with every field that content could fill.</summary>
internal sealed class ObjectValues(ContentBuild build)
{
    /// <param name="record">The object.</param>
    /// <param name="above">Where the object comes from that holds it, in case nobody knows about this one.</param>
    public RecordValue Of(object record, Place above)
    {
        build.DependOn(record.GetType());
        var place = build.FindPlace(record) ?? above;
        return new(record.GetType(), place, [.. ContentField.Of(record.GetType()).Select(field => (field, Value(field.info.GetValue(record), place)))]);
    }

    private object? Value(object? value, Place place)
    {
        switch (value)
        {
            case null or string or Enum or Vector2 or Vector3 or Vector4 or Quaternion or Color:
                return value;
            case IList list:
                var element = list.GetType() is { IsArray: true } array ? array.GetElementType()! : list.GetType().GenericTypeArguments[0];
                return new ListValue(element, [.. list.Cast<object?>().Select(item => Value(item, place))]);
            default:
                return value.GetType().IsPrimitive ? value : Of(value, place);
        }
    }
}
