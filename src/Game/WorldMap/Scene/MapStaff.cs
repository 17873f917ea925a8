namespace Kelvo.Worldmap;

/// <summary>Who runs the map, under one name each. They are there as long as its scene.</summary>
internal static class MapStaff
{
    public static WorldMapManager map => WorldMapManager.instance;
    public static WorldMapFieldManager field => WorldMapFieldManager.instance;
    public static WorldMapUIManager ui => WorldMapUIManager.instance;
    public static WorldMapMessageManager texts => WorldMapMessageManager.instance;
    public static WorldMapDungeonPointManager points => WorldMapDungeonPointManager.instance;
}
