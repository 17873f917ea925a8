namespace Kelvo.Stage;

/// <summary>Marks the object of the world map that stands for a dungeon. The first work beside it counts the dungeon's progress.</summary>
public sealed class StageObject : Component
{
    [Authored] private DungeonID m_dungeonID;

    public DungeonID DungeonID => m_dungeonID;
    public WorkObject WorkObject { get; private set; }

    protected override void OnStart() => WorkObject = Get<WorkObject>();
}
