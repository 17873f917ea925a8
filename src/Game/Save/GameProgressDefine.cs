namespace Kelvo.Save;

/// <summary>What the progress works of the dungeons hold: one of these values or the number of open stages.</summary>
public static class GameProgressDefine
{
    public const Work WORK_DUNGEON_START = Work.Dungeon00_00;
    public const Work WORK_DUNGEON_END = Work.Dungeon00_23;

    public const int UNOPEND_VALUE = -1;
    public const int FIRST_OPENED_VALUE = 0;
    public const int OPENED_VALUE = 1;
    public const int FIRST_CLEAR_VALUE = 99;
    public const int ALL_CLEAR_VALUE = 100;
}
