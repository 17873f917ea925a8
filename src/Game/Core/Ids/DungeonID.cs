namespace Kelvo.Stage;

/// <summary>A place of the world map. Saves, tables and the names of map bundles rely on numbers and names.</summary>
public enum DungeonID
{
    grass1, forest1, water1, mountain1, cave1, grass2, forest2, mountain2, cave2, water2, special1, extra1, special2, tutorial1,
}
