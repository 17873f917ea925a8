namespace Engine;

using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;

/// <summary>Makes deep copies of object trees whose inner references point into the copy.</summary>
internal static class ObjectCopier
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> s_authored = new();
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> s_fields = new();
    private static readonly ConcurrentDictionary<Type, bool> s_isShared = new();

    public static SceneObject Copy(SceneObject source, Transform? parent, (Vector3 position, Quaternion rotation)? pose)
    {
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(source, null, copies);
        copy.name += "(Clone)";
        CopyFields(copies);
        if (parent != null)
            copy.transform.PlaceBelow(parent);
        else
            Scenes.active.Place(copy);
        if (pose is { } there)
            copy.transform.SetPose(there.position, there.rotation);
        Activity.Refresh(copy);
        return copy;
    }

    /// <summary>Copies the objects of a scene into it; references between its trees are kept too.</summary>
    public static void CopyInto(Scene scene, IReadOnlyList<SceneObject> prototypes)
    {
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        foreach (var prototype in prototypes)
            scene.Place(CopyTree(prototype, null, copies));
        CopyFields(copies);
    }

    /// <summary>The fields that content sets, with those of base classes first.</summary>
    public static FieldInfo[] AuthoredFields(Type type) => s_authored.GetOrAdd(type, static t => Fields(t, static field => field.IsDefined(typeof(AuthoredAttribute))));

    private static SceneObject CopyTree(SceneObject source, SceneObject? parent, Dictionary<object, object> copies)
    {
        var transform = source.transform.CreateEmpty();
        var copy = SceneObject.CreateAsleep(source, transform);
        transform.CopyFrom(source.transform);
        if (parent != null)
            transform.PlaceBelow(parent.transform);
        copies[source] = copy;
        copies[source.transform] = transform;
        foreach (var component in source.components)
        {
            if (component.isDestroyed)
                continue;
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            twin.Attach(copy);
            twin.isEnabled = component.isEnabled;
            copy.componentList.Add(twin);
            copies[component] = twin;
        }
        foreach (var child in source.transform.children)
            if (!child.sceneObject.isDestroyed)
                CopyTree(child.sceneObject, copy, copies);
        return copy;
    }

    private static void CopyFields(Dictionary<object, object> copies)
    {
        // Plain records found on the way are added to the map, so that two fields that share one still do.
        foreach (var (source, copy) in copies.ToArray())
            if (source is Component)
                foreach (var field in AuthoredFields(source.GetType()))
                    field.SetValue(copy, CopyValue(field.GetValue(source), copies));
    }

    private static object? CopyValue(object? value, Dictionary<object, object> copies)
    {
        if (value == null || IsShared(value.GetType()))
            return value;
        if (copies.TryGetValue(value, out var known))
            return known;
        if (value is EngineObject or Transform)
            return value;
        if (value is Array array)
        {
            var result = (Array)array.Clone();
            copies[value] = result;
            if (!IsShared(array.GetType().GetElementType()!))
                for (var i = 0; i < result.Length; i++)
                    result.SetValue(CopyValue(array.GetValue(i), copies), i);
            return result;
        }
        var twin = System.Runtime.CompilerServices.RuntimeHelpers.GetUninitializedObject(value.GetType());
        if (value is IList list)
        {
            twin = Activator.CreateInstance(value.GetType())!;
            copies[value] = twin;
            foreach (var entry in list)
                ((IList)twin).Add(CopyValue(entry, copies));
            return twin;
        }
        if (!value.GetType().IsValueType)
            copies[value] = twin;
        foreach (var field in s_fields.GetOrAdd(value.GetType(), static t => Fields(t, static _ => true)))
            field.SetValue(twin, CopyValue(field.GetValue(value), copies));
        return twin;
    }

    /// <summary>Whether values of this type hold nothing that a copy would have to change.</summary>
    private static bool IsShared(Type type) => s_isShared.GetOrAdd(type, static t =>
        t.IsPrimitive || t.IsEnum || t == typeof(string) || typeof(Asset).IsAssignableFrom(t) || typeof(Delegate).IsAssignableFrom(t) || typeof(Type).IsAssignableFrom(t)
        || t.IsValueType && Fields(t, static _ => true).All(static field => IsShared(field.FieldType)));

    private static FieldInfo[] Fields(Type type, Func<FieldInfo, bool> isWanted)
    {
        var fields = new List<FieldInfo>();
        for (var current = type; current != null && current != typeof(object); current = current.BaseType)
            fields.InsertRange(0, current.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly).Where(isWanted));
        return [.. fields];
    }
}
