namespace Engine;

using System.Numerics;

/// <summary>Makes the prototypes of a template or scene: first all objects with their components, then the fields.</summary>
internal static class ObjectTreeReader
{
    /// <param name="data">The tree as the content compiler wrote it.</param>
    /// <param name="publish">Gets the roots before the first reference to another asset is followed.</param>
    public static void Read(AssetData data, Action<List<SceneObject>> publish)
    {
        var reader = new ValueReader(data.bytes, data);
        var roots = new List<SceneObject>();
        var objects = new SceneObject[reader.ReadCount()];
        reader.objects = objects;
        for (var i = 0; i < objects.Length; i++)
        {
            var parent = reader.ReadCount();
            var transform = (bool)reader.Read(typeof(bool))! ? new RectTransform() : new Transform();
            var made = objects[i] = SceneObject.CreatePrototype(reader.ReadText()!, transform, parent == 0 ? null : objects[parent - 1]);
            if (parent == 0)
                roots.Add(made);
            made.tag = reader.ReadText()!;
            made.layer = reader.ReadCount();
            made.SetActive((bool)reader.Read(typeof(bool))!);
            for (var left = reader.ReadCount(); left > 0; left--)
            {
                var component = made.Add(ContentTypeName.Find(reader.ReadText()!));
                component.isEnabled = (bool)reader.Read(typeof(bool))!;
            }
        }
        publish(roots);

        foreach (var made in objects)
        {
            if (made.transform is RectTransform rect)
            {
                rect.anchorMin = (Vector2)reader.Read(typeof(Vector2))!;
                rect.anchorMax = (Vector2)reader.Read(typeof(Vector2))!;
                rect.pivot = (Vector2)reader.Read(typeof(Vector2))!;
                rect.sizeDelta = (Vector2)reader.Read(typeof(Vector2))!;
                rect.anchoredPosition = (Vector2)reader.Read(typeof(Vector2))!;
            }
            else
                made.transform.localPosition = (Vector3)reader.Read(typeof(Vector3))!;
            made.transform.localRotation = (Quaternion)reader.Read(typeof(Quaternion))!;
            made.transform.localScale = (Vector3)reader.Read(typeof(Vector3))!;
            foreach (var component in made.components)
                reader.ReadInto(component);
        }
    }
}
