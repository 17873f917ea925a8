namespace Kelvo.Worldmap;

/// <summary>The texts of the map, by what they are for.</summary>
public sealed class WorldMapMessageManager : SingletonMonoBehaviourBase<WorldMapMessageManager>
{
    private static readonly DataPath[] s_files = [DataPath.COMMON_DIALOG, DataPath.GLIM_STATUS, DataPath.WORLDMAP];

    public string Empty => "";
    public string CloseText => Words.CommonDialog_Ok.text;
    public string LevelTileText => Words.GlimStatus_Lv.text;
    public string HighScoreTeamPowerTitleText => Words.GlimStatus_TeamPowerTitle.text;
    public string StageIconBossText => Words.Worldmap_Boss.text;
    public string ClearStageText => Words.Worldmap_Clear.text;
    public string HighScoreTitleText => Words.Worldmap_BestResult.text;
    public string HighScoreTimeTitleText => Words.Worldmap_Time.text;
    public string DropItemTitle => Words.Worldmap_ToBeFound.text;
    public string FinishTutorialText => Words.Worldmap_IsleIsYours.text;
    public string StartText => Words.Worldmap_SetOut.text;
    public string EnemyPowerText => Words.Worldmap_EnemyPowerTitle.text;
    public string FinalDungeonClear => Words.Worldmap_LeaveItInPeace.text;
    public string DungeonTypeBonus_001 => Words.Worldmap_ElementBonus.text;
    public string DungeonTypeBonus_004 => Words.Worldmap_BonusHp.text;
    public string DungeonTypeBonus_005 => Words.Worldmap_BonusAttack.text;
    public string DungeonTypeBonus_009 => Words.Worldmap_NoBonus.text;
    public string RecycleOrAddStorage => Words.Worldmap_StonesAreFull.text;
    public string Recycle => Words.Worldmap_RecycleStones.text;
    public string AddStorage => Words.Worldmap_MoreRoom.text;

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
    internal string GetStageNumber(int place, int stage) => GetPair(Words.Worldmap_StageNumber, place, stage);
}
