namespace Benchmarks.Save;

using System.Collections;
using System.Reflection;
using System.Reflection.Emit;
using PackKey = MessagePack.KeyAttribute;
using PackObject = MessagePack.MessagePackObjectAttribute;

/// <summary>Copies records into classes that MessagePack can write: the same values under the same keys.</summary>
internal static class Mirror
{
    private static readonly ModuleBuilder s_module =
        AssemblyBuilder.DefineDynamicAssembly(new("Mirror"), AssemblyBuilderAccess.Run).DefineDynamicModule("Mirror");

    private static readonly Dictionary<Type, Type> s_types = [];

    public static object Of(object record)
    {
        var copy = Activator.CreateInstance(TypeOf(record.GetType()))!;
        foreach (var (property, key) in Stored(record.GetType()))
            copy.GetType().GetField("f" + key)!.SetValue(copy, ValueOf(property.GetValue(record), TypeOf(property.PropertyType)));
        return copy;
    }

    private static object? ValueOf(object? value, Type type)
    {
        if (value == null || value.GetType() == type)
            return value;
        if (value is not IEnumerable entries)
            return Of(value);
        if (type.IsArray)
        {
            object?[] copies = [.. entries.Cast<object?>().Select(entry => ValueOf(entry, type.GetElementType()!))];
            var array = Array.CreateInstance(type.GetElementType()!, copies.Length);
            copies.CopyTo(array, 0);
            return array;
        }
        var copy = Activator.CreateInstance(type)!;
        foreach (dynamic entry in entries)
            if (copy is IDictionary map)
                map.Add(entry.Key, Of(entry.Value));
            else
                ((IList)copy).Add(ValueOf(entry, type.GenericTypeArguments[0]));
        return copy;
    }

    private static Type TypeOf(Type type)
    {
        if (type.IsArray)
            return TypeOf(type.GetElementType()!).MakeArrayType();
        if (type.IsGenericType)
            return type.GetGenericTypeDefinition() == typeof(List<>)
                ? typeof(List<>).MakeGenericType(TypeOf(type.GenericTypeArguments[0]))
                : typeof(Dictionary<,>).MakeGenericType(typeof(int), TypeOf(type.GenericTypeArguments[0]));
        if (type.IsValueType || type == typeof(string))
            return type;
        if (s_types.TryGetValue(type, out var known))
            return known;

        var mirror = s_module.DefineType($"Mirror{s_types.Count}{type.Name}", TypeAttributes.Public);
        mirror.SetCustomAttribute(new(typeof(PackObject).GetConstructor([typeof(bool)])!, [false]));
        foreach (var (property, key) in Stored(type))
            mirror.DefineField("f" + key, TypeOf(property.PropertyType), FieldAttributes.Public)
                .SetCustomAttribute(new(typeof(PackKey).GetConstructor([typeof(int)])!, [key]));
        return s_types[type] = mirror.CreateType();
    }

    private static IEnumerable<(PropertyInfo property, int key)> Stored(Type type) =>
        from property in type.GetProperties()
        let key = property.GetCustomAttribute<KeyAttribute>()
        where key != null
        select (property, key.key);
}
