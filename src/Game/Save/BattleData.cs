namespace Kelvo.Save;

/// <summary>What outlives an expedition: the team, the best results, the battle started last and one that was interrupted.</summary>
public sealed class BattleData : ISaveDataCore, ICheckedRecord
{
    public const int FORMATION_MAX = 1;
    public const int DEFAULT_FORMATION_NUM = 1;

    [Key(0, length = FORMATION_MAX)] public SavedTeam[] formationDatas { get; set; } = [];
    [Key(1)] public int selectIndex { get; set; }
    [Key(2)] public int openIndex { get; set; } // the number of open teams
    [Key(3)] public RecordDictionary<DungeonHighScore> stageHighScoreDictionary { get; set; } = new();
    [Key(4)] public ChallengeDungeon challengeDungeon { get; set; } = new();
    [Key(5)] public int aroundCount { get; set; } // stages cleared since the last sure rare stone
    [Key(6)] public BattleBreakData battleBreakData { get; set; } = new();

    public SavedTeam selectFormationData => formationDatas[selectIndex];

    public void Format()
    {
        formationDatas = [new()];
        formationDatas[0].Format();
        selectIndex = 0;
        openIndex = DEFAULT_FORMATION_NUM;
        stageHighScoreDictionary = new();
        challengeDungeon = new();
        challengeDungeon.Format();
        aroundCount = 0;
        battleBreakData = new();
        battleBreakData.Format();
    }

    public void ChangeVersion(int version) { }

    string? ICheckedRecord.FindFault() => selectIndex >= 0 && selectIndex < formationDatas.Length ? null : $"there is no team {selectIndex}";

    public void ChangeFormation(int index)
    {
        if (index >= openIndex)
            Log.Error("Request index exceeds current open index");
        else if (index < 0)
            Log.Error("Request index minus");
        else
            selectIndex = index;
    }

    public bool ShouldStageHighScore(int key, DungeonHighScore score) => stageHighScoreDictionary.Find(key)?.ShouldUpdate(score) ?? true;

    public void UpdateStageHighScore(int key, DungeonHighScore score)
    {
        if (stageHighScoreDictionary.TryGetValue(key, out var stored))
            stored.Update(score);
        else
            stageHighScoreDictionary.Add(key, score);
    }

    public bool isExistHighScore(int stageNo) => stageHighScoreDictionary.ContainsKey(stageNo);

    /// <summary>When a battle begins, with the progress of its dungeon up to then.</summary>
    public void UpdateChallengeDungeon(BattleInput battleData, int beforeDungeonProgress) =>
        challengeDungeon.Update(battleData, beforeDungeonProgress);

    public void IncrementAroundCount() =>
        aroundCount = Math.Clamp(aroundCount + 1, 0, Surroundings.misc.battle.drop.propertyNum.rareDropAroundNum);

    /// <summary>The next stage that is won brings a rare stone.</summary>
    public bool isRareDropDue => aroundCount >= Surroundings.misc.battle.drop.propertyNum.rareDropAroundNum;

    public void ResetAroundCount() => aroundCount = 0;
}
