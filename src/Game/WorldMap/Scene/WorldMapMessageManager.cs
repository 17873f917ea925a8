namespace Kelvo.Worldmap;

using Kelvo.Message;

/// <summary>The fixed texts of the map, read once when its scene starts. Texts with numbers in them are read when they are shown.</summary>
public sealed class WorldMapMessageManager : SingletonMonoBehaviourBase<WorldMapMessageManager>
{
    private static readonly DataPath[] s_files = [DataPath.COMMON_DIALOG, DataPath.GLIM_STATUS, DataPath.WORLDMAP];

    public string Empty => "";
    public string CloseText { get; private set; } = "";
    public string LevelTileText { get; private set; } = "";
    public string HighScoreTeamPowerTitleText { get; private set; } = "";
    public string StageIconBossText { get; private set; } = "";
    public string ClearStageText { get; private set; } = "";
    public string HighScoreTitleText { get; private set; } = "";
    public string HighScoreTimeTitleText { get; private set; } = "";
    public string DropItemTitle { get; private set; } = "";
    public string FinishTutorialText { get; private set; } = "";
    public string StartText { get; private set; } = "";
    public string EnemyPowerText { get; private set; } = "";
    public string FinalDungeonClear { get; private set; } = "";
    public string DungeonTypeBonus_001 { get; private set; } = "";
    public string DungeonTypeBonus_004 { get; private set; } = "";
    public string DungeonTypeBonus_005 { get; private set; } = "";
    public string DungeonTypeBonus_009 { get; private set; } = "";
    public string RecycleOrAddStorage { get; private set; } = "";
    public string Recycle { get; private set; } = "";
    public string AddStorage { get; private set; } = "";

    public void Initialize()
    {
        foreach (var file in s_files)
            MessageManager.instance.PreLoad(file);
        CloseText = GetMessage(DataPath.COMMON_DIALOG, Label.MsgCommonDialog_CommonDialog_003);
        LevelTileText = GetMessage(DataPath.GLIM_STATUS, Label.MsgGlimStatus_GlimStatus_Lv);
        HighScoreTeamPowerTitleText = GetMessage(DataPath.GLIM_STATUS, Label.MsgGlimStatus_GlimStatus_TeamPower_Title);
        StageIconBossText = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_002);
        ClearStageText = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_003);
        HighScoreTitleText = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_004);
        HighScoreTimeTitleText = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_007);
        DropItemTitle = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_024);
        FinishTutorialText = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_025);
        StartText = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_SetOut);
        EnemyPowerText = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_enemy_power_title);
        FinalDungeonClear = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_final_dungeon_clear);
        DungeonTypeBonus_001 = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_TypeBonus_001);
        DungeonTypeBonus_004 = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_TypeBonus_004);
        DungeonTypeBonus_005 = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_TypeBonus_005);
        DungeonTypeBonus_009 = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_TypeBonus_009);
        RecycleOrAddStorage = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_001);
        Recycle = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_001_1);
        AddStorage = GetMessage(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_001_2);
    }

    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        MessageManager.instance.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public string GetMessage(DataPath dataPath, Label label) => MessageManager.instance.GetMessage(dataPath, label);

    /// <summary>A text with one number in it, as short as the number is.</summary>
    internal string GetNumber(DataPath dataPath, Label label, int number, uint keta)
    {
        RegisterNumber(0, number, keta, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        return GetMessage(dataPath, label);
    }

    /// <summary>A text with two short numbers in it.</summary>
    internal string GetPair(DataPath dataPath, Label label, int first, int second)
    {
        RegisterNumber(0, first, 2, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        RegisterNumber(1, second, 2, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        return GetMessage(dataPath, label);
    }

    /// <summary>The number of a stage behind that of its place, both from 1.</summary>
    internal string GetStageNumber(int place, int stage) => GetPair(DataPath.WORLDMAP, Label.MsgWorldmap_Worldmap_000, place, stage);
}
