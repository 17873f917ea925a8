namespace Kelvo.Stage;

using System.Collections.Frozen;

public static class Constants
{
    public const int ExtraDungeonNum = 1;

    /// <summary>The place of each extra dungeon among the extra dungeons.</summary>
    public static readonly FrozenDictionary<DungeonID, int> ExtraIndexDictionary =
        new Dictionary<DungeonID, int> { [DungeonID.extra1] = 0 }.ToFrozenDictionary();
}
