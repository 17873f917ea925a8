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
        CloseText = Words.CommonDialog_003.text;
        LevelTileText = Words.GlimStatus_Lv.text;
        HighScoreTeamPowerTitleText = Words.GlimStatus_TeamPower_Title.text;
        StageIconBossText = Words.Worldmap_002.text;
        ClearStageText = Words.Worldmap_003.text;
        HighScoreTitleText = Words.Worldmap_004.text;
        HighScoreTimeTitleText = Words.Worldmap_007.text;
        DropItemTitle = Words.Worldmap_024.text;
        FinishTutorialText = Words.Worldmap_025.text;
        StartText = Words.Worldmap_SetOut.text;
        EnemyPowerText = Words.Worldmap_enemy_power_title.text;
        FinalDungeonClear = Words.Worldmap_final_dungeon_clear.text;
        DungeonTypeBonus_001 = Words.Worldmap_TypeBonus_001.text;
        DungeonTypeBonus_004 = Words.Worldmap_TypeBonus_004.text;
        DungeonTypeBonus_005 = Words.Worldmap_TypeBonus_005.text;
        DungeonTypeBonus_009 = Words.Worldmap_TypeBonus_009.text;
        RecycleOrAddStorage = Words.Worldmap_001.text;
        Recycle = Words.Worldmap_001_1.text;
        AddStorage = Words.Worldmap_001_2.text;
    }

    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        MessageManager.instance.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public string GetMessage(DataPath dataPath, Label label) => MessageManager.instance.GetMessage(dataPath, label);

    /// <summary>A text with two short numbers in it.</summary>
    internal string GetPair(Words words, int first, int second)
    {
        RegisterNumber(0, first, 2, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        RegisterNumber(1, second, 2, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
        return words.text;
    }

    /// <summary>The number of a stage behind that of its place, both from 1.</summary>
    internal string GetStageNumber(int place, int stage) => GetPair(Words.Worldmap_000, place, stage);
}
