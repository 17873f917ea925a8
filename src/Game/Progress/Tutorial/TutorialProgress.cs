namespace Kelvo.Tutorial;

/// <summary>
/// The first lessons: one line of steps through all scenes. Ending a step may open a feature, and decides where a game goes on
/// that is resumed. Until the last step has ended, the game is saved only where a step says so.
/// </summary>
public static class TutorialProgress
{
    public const Work UseWork = Work.TutorialSeq;

    /// <summary>What opens with the end of a step.</summary>
    private static readonly (TutorialSeq step, Flag[] flags)[] s_openFlags =
    [
        (TutorialSeq.Seq_0500_Story_BaseCamp, [Flag.OpenOptionMenu]),
        (TutorialSeq.Seq_2000_Dialog_BaseCamp, [Flag.OpenCooking]),
        (TutorialSeq.Seq_4200_Story_Worldmap, [Flag.OpenFriendryShop, Flag.OpenFsGiftTicketTimer]),
        (TutorialSeq.Seq_4800_Dialog_Worldmap,
        [
            Flag.OpenAchievement, Flag.OpenVisitGlimbleTimer, Flag.OpenBattleRetire, Flag.OpenGoodsEffect, Flag.OpenGoods,
            Flag.OpenGlimbleByeBye, Flag.OpenRecycle, Flag.OpenChallengeClearStage,
        ]),
    ];

    private static FlagWork flagWork => save.flagWork;

    public static TutorialSeq GetSeq() => (TutorialSeq)flagWork.GetWork(UseWork);
    public static TutorialSeq GetNow() => GetSeq();
    public static bool Equal(TutorialSeq seq) => GetSeq() == seq;
    public static bool IsFinished() => Equal(TutorialSeq.Finish);

    /// <summary>Ends the current step. Returns the next one.</summary>
    public static TutorialSeq Progress()
    {
        var ended = GetSeq();
        if (ended == TutorialSeq.Finish)
            return ended;
        UpdateOpenFlag(flagWork, ended);
        hub.CalculateGoodsEffect(); // they may count from now on
        UpdateTitleAfterScene(flagWork, ended);

        var next = ended + 1;
        flagWork.SetWork(UseWork, (int)next);
        CheckAndUpdateFinish(next);
        return next;
    }

    public static async Flow ProgressAndSaveCoroutine()
    {
        Progress();
        await save.SaveCoroutine(isForce: true);
    }

    /// <summary>Whether a change of scene at this step stores the game although the lessons go on.</summary>
    public static bool ShouldSaveForSceneChange() => GetSeq() is
        TutorialSeq.Seq_0500_Story_BaseCamp or TutorialSeq.Seq_1100_Story_BaseCamp or TutorialSeq.Seq_1400_Howto_Worldmap or
        TutorialSeq.Seq_1800_Story_Worldmap or TutorialSeq.Seq_2000_Dialog_BaseCamp or TutorialSeq.Seq_3610_Dialog_BaseCamp or
        TutorialSeq.Seq_3800_Howto_Worldmap or TutorialSeq.Seq_4200_Story_Worldmap or TutorialSeq.Seq_4800_Dialog_Worldmap or
        TutorialSeq.Finish;

    /// <summary>A scene that opened now, after an error, would find a lesson half done, in which nothing may answer.</summary>
    public static bool isHalfDone => hub.introGameData.IsFinished() && !ShouldSaveForSceneChange();

    /// <summary>After the last lesson the game is saved as usual.</summary>
    public static void CheckAndUpdateFinish(TutorialSeq next)
    {
        if (next < TutorialSeq.Finish)
            return;
        save.SaveRun();
        flagWork.SetWork(Work.TitleAfterScene, (int)TitleAfterScene.BaseCamp);
    }

    // Earlier steps count again, so that a save from before a feature existed gets it too.
    private static void UpdateOpenFlag(FlagWork flagWork, TutorialSeq ended)
    {
        foreach (var (step, flags) in s_openFlags)
            if (ended >= step)
                foreach (var flag in flags)
                    flagWork.SetFlag(flag);
    }

    private static void UpdateTitleAfterScene(FlagWork flagWork, TutorialSeq ended)
    {
        TitleAfterScene? scene = ended switch
        {
            TutorialSeq.Seq_1300_Guide_BaseCamp or TutorialSeq.Seq_1700_Event_Battle or TutorialSeq.Seq_3700_Guide_BaseCamp or
                TutorialSeq.Seq_4100_Event_Battle or TutorialSeq.Seq_4700_Guide_FriendryShop => TitleAfterScene.Worldmap,
            TutorialSeq.Seq_0400_Story_BaseCamp or TutorialSeq.Seq_1000_Guide_CustomMonster or TutorialSeq.Seq_1900_Guide_Worldmap or
                TutorialSeq.Seq_2500_Guide_BaseCamp or TutorialSeq.Seq_3200_Guide_BaseCamp or TutorialSeq.Seq_3600_Guide_CustomTeam or
                TutorialSeq.Seq_3650_Guide_BaseCamp or TutorialSeq.Seq_4800_Dialog_Worldmap => TitleAfterScene.BaseCamp,
            _ => null,
        };
        if (scene is { } value)
            flagWork.SetWork(Work.TitleAfterScene, (int)value);
    }
}
