namespace Kelvo.Worldmap;

/// <summary>Which stages of a place are open, which one is offered first, and which look of the far isles is played.</summary>
public static class StageSelection
{
    /// <param name="workValue">The progress of the place. A place that has just opened has its first stage open already.</param>
    public static int CountOpenStages(int workValue, int stageCount) =>
        workValue >= GameProgressDefine.FIRST_CLEAR_VALUE ? stageCount : Math.Clamp(workValue, GameProgressDefine.OPENED_VALUE, stageCount);

    /// <summary>
    /// The newest open stage. Who has just played an older one of the same place finds that one again, unless the newest follows
    /// on it.
    /// </summary>
    /// <param name="challengeStage">The stage that was played last; -1 if none.</param>
    public static int GetStageNum(DungeonID dungeonID, int workValue, int stageCount, DungeonID challengeDungeon, int challengeStage)
    {
        var newest = CountOpenStages(workValue, stageCount) - 1;
        if (dungeonID != challengeDungeon || challengeStage < 0)
            return newest;
        return workValue >= GameProgressDefine.FIRST_CLEAR_VALUE || challengeStage + 1 < newest ? Math.Min(challengeStage, newest) : newest;
    }

    /// <summary>On the far isles the player goes on at the height of the last battle there. Who comes from elsewhere begins with the lowest.</summary>
    public static int GetExtraStageNum(DungeonID challengeDungeon, int challengeStage, int stageCount) =>
        challengeDungeon == DungeonID.extra1 ? Math.Clamp(challengeStage, 0, stageCount - 1) : 0;

    /// <summary>Draws one of the looks of a stage; the one that was played last comes up less often.</summary>
    /// <returns>The local id of its row.</returns>
    public static int LotteryLocalID(StageSettingDataSet dataSet, DungeonID dungeonID, int stage, int lastLocalID)
    {
        var looks = dataSet.GetStageDataList(dungeonID, dataSet.GetStageLevelList(dungeonID)[stage]);
        var left = Rng.Range(0, looks.Sum(Weigh));
        return (looks.Find(look => (left -= Weigh(look)) < 0) ?? looks[0]).localID;

        float Weigh(StageSettingData look) => look.localID == lastLocalID ? look.weight * look.duplicate : look.weight;
    }
}
