namespace Kelvo.Battle.Field;

/// <summary>The breakable things of a chip: each child marks a place with its <see cref="MapChipObject"/>.</summary>
public sealed class BreakableObjectList : Component
{
    private readonly List<SceneObject?> m_createdObjects = [];

    public IReadOnlyList<SceneObject?> createdObjects => m_createdObjects;
    public int mapChipObjectNum { get; private set; }

    protected override void OnCreated() => mapChipObjectNum = transform.children.Count;

    public void Create()
    {
        for (var index = 0; index < transform.children.Count; index++)
            m_createdObjects.Add(CreateMapChipObject(index));
    }

    public void Create(int index)
    {
        if (index < transform.children.Count && m_createdObjects.Count < mapChipObjectNum)
            m_createdObjects.Add(CreateMapChipObject(index));
    }

    /// <summary>Stands by itself in the scene, not below its marker. Null for a marker without anything.</summary>
    public SceneObject? CreateMapChipObject(int index)
    {
        var marker = transform.children[index];
        return marker.sceneObject.Find<MapChipObject>()?.m_template is { } template
            ? SceneObject.Copy(template.prototype, marker.position, marker.rotation) : null;
    }
}
