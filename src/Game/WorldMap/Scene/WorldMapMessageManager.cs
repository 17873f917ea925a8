namespace Kelvo.Worldmap;

/// <summary>The texts of the map, by what they are for.</summary>
public sealed class WorldMapMessageManager : SingletonMonoBehaviourBase<WorldMapMessageManager>
{
    private static readonly DataPath[] s_files = [DataPath.COMMON_DIALOG, DataPath.GLIM_STATUS, DataPath.WORLDMAP];

    public string Empty => "";
    public string CloseText => Words.CommonDialog_003.text;
    public string LevelTileText => Words.GlimStatus_Lv.text;
    public string HighScoreTeamPowerTitleText => Words.GlimStatus_TeamPower_Title.text;
    public string StageIconBossText => Words.Worldmap_002.text;
    public string ClearStageText => Words.Worldmap_003.text;
    public string HighScoreTitleText => Words.Worldmap_004.text;
    public string HighScoreTimeTitleText => Words.Worldmap_007.text;
    public string DropItemTitle => Words.Worldmap_024.text;
    public string FinishTutorialText => Words.Worldmap_025.text;
    public string StartText => Words.Worldmap_SetOut.text;
    public string EnemyPowerText => Words.Worldmap_enemy_power_title.text;
    public string FinalDungeonClear => Words.Worldmap_final_dungeon_clear.text;
    public string DungeonTypeBonus_001 => Words.Worldmap_TypeBonus_001.text;
    public string DungeonTypeBonus_004 => Words.Worldmap_TypeBonus_004.text;
    public string DungeonTypeBonus_005 => Words.Worldmap_TypeBonus_005.text;
    public string DungeonTypeBonus_009 => Words.Worldmap_TypeBonus_009.text;
    public string RecycleOrAddStorage => Words.Worldmap_001.text;
    public string Recycle => Words.Worldmap_001_1.text;
    public string AddStorage => Words.Worldmap_001_2.text;

    public void Initialize()
    {
        foreach (var file in s_files)
            messages.PreLoad(file);
    }

    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        messages.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public string GetMessage(DataPath dataPath, Label label) => messages.GetMessage(dataPath, label);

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
