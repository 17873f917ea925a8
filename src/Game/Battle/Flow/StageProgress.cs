namespace Kelvo.Battle;

/// <summary>What a won battle opens.</summary>
internal static class StageProgress
{
    /// <summary>What has come of it.</summary>
    /// <param name="isFirst">The stage was won for the first time.</param>
    /// <param name="isEnding">The story is won.</param>
    public readonly record struct Outcome(bool isFirst, bool isEnding);

    public static Outcome ProgressStage(FlagWork flagWork, BattleInput input, StageLayerData layers)
    {
        var work = input.stageProgressWork;
        var open = flagWork.GetWork(work);
        if (open < GameProgressDefine.FIRST_CLEAR_VALUE)
            open = Math.Min(open, input.stageNum); // a newer version of the game may have taken stages away
        if (work == Work.Invalid || input.challengeStage + 1 < open)
            return default;
        if (open < input.stageNum)
        {
            flagWork.SetWork(work, open + 1);
            return new(isFirst: true, isEnding: false);
        }

        flagWork.SetWork(work, GameProgressDefine.FIRST_CLEAR_VALUE);
        if (!layers.IsClear(work, flagWork))
            return new(isFirst: true, isEnding: false);
        layers.Open(work, flagWork);
        if (work != Work.Dungeon00_10)
            return new(isFirst: true, isEnding: false);
        flagWork.SetWork(Work.Dungeon00_10, GameProgressDefine.ALL_CLEAR_VALUE);
        flagWork.SetWork(Work.Dungeon00_11, GameProgressDefine.OPENED_VALUE);
        flagWork.SetFlag(Flag.Ending);
        return new(isFirst: true, isEnding: true);
    }
}
