namespace Kelvo.Goods;

/// <summary>A treasure of the world map, found after so many cleared dungeons.</summary>
public sealed class GoodsTreasureData
{
    public int id;
    public int goodsID;
    public int dungeonClearNum;
    public Flag getFlag;
    public DataPath storyID_A; // told when it is found
    public DataPath storyID_B; // then a memory; 0 is none
    public DataPath storyID_C; // a last word after new places have opened; 0 is none
    public string modelPath = "";
}
