/*
 * Walks the tutorial sequence through TutorialProgress and checks what each step leaves in the
 * save: flags that open parts of the game, the scene to resume in, and whether saving is allowed.
 * The step lives in the save's flag work, so a test can jump ahead by writing that work before it
 * calls Progress.
 */
namespace Kelvo.Tutorial;

using Xunit;

public class TutorialProgressTests
{
    private readonly GameFixture m_fixture = new();
    private FlagWork progress => m_fixture.save.flagWork;

    [Fact]
    public void TheLessonsOpenTheGameStepByStep()
    {
        var opened = new List<(int step, Flag flag)>();
        var resumed = new List<(int step, int scene)>();
        var saved = new List<int>();
        for (var step = 0; step < (int)TutorialSeq.Finish; step++)
        {
            // Has to be asked before Progress, which moves on to the next step.
            if (TutorialProgress.ShouldSaveForSceneChange())
                saved.Add(step);
            // -1 marks the work as untouched, so a value of 0 or more afterwards was written by
            // this step.
            progress.SetWork(Work.TitleAfterScene, -1);
            // The list is made at once; evaluated later, it would look at the flags after Progress
            // and find none that had just opened.
            var closed = Enumerable.Range((int)Flag.OpenCooking, 12).Select(flag => (Flag)flag).Where(flag => !progress.CheckFlag(flag)).ToList();

            Assert.Equal(step + 1, (int)TutorialProgress.Progress());

            opened.AddRange(closed.Where(progress.CheckFlag).Select(flag => (step, flag)));
            if (progress.GetWork(Work.TitleAfterScene) is >= 0 and var scene)
                resumed.Add((step, scene));
        }

        Assert.Equal([5, 12, 15, 19, 21, 38, 46, 50, 56], saved);
        Assert.Equal(
            [(4, 0), (11, 0), (14, 1), (18, 1), (20, 0), (26, 0), (33, 0), (37, 0), (43, 0), (45, 1), (49, 1), (55, 1), (56, 0)], resumed);
        Assert.Equal(
            [(5, Flag.OpenOptionMenu), (21, Flag.OpenCooking), (50, Flag.OpenFriendryShop), (50, Flag.OpenFsGiftTicketTimer)], opened[..4]);
        // Four flags open along the way and the other eight at step 56, which makes up the twelve
        // watched.
        Assert.Equal(8, opened.Count(one => one.step == 56));
        Assert.Equal(12, opened.Count);
    }

    [Fact]
    public void GoodsFromBeforeTheLastLessonHelpWhenItEnds()
    {
        const int WILLOW_ARCH = 102;
        m_fixture.save.goods.AddGoods(WILLOW_ARCH, m_fixture.game);
        // Exactly 1 means no bonus: the goods are owned but have no effect until the lesson ends.
        Assert.Equal(1, m_fixture.game.goodsEffectParameter.expPercent);
        progress.SetWork(Work.TutorialSeq, (int)TutorialSeq.Seq_4800_Dialog_Worldmap);
        TutorialProgress.Progress();
        Assert.True(m_fixture.game.goodsEffectParameter.expPercent > 1);
    }

    [Fact]
    public void TheLastLessonLetsTheGameSaveAgain()
    {
        m_fixture.save.SaveStop();
        progress.SetWork(Work.TutorialSeq, 55);
        TutorialProgress.Progress();
        m_fixture.save.StartSave(isForce: false);
        // No request and nothing unfinished: the call was ignored, as saving is still stopped
        // after step 55.
        Assert.False(m_fixture.save.IsExistSaveRequest() || !m_fixture.save.IsSaveFinished());

        TutorialProgress.Progress();
        Assert.Equal(TutorialSeq.Finish, TutorialProgress.Progress());
        Assert.True(TutorialProgress.IsFinished() && TutorialProgress.ShouldSaveForSceneChange());
        m_fixture.save.StartSave(isForce: false);
        // Now the same call does start a save, which is still under way at this point.
        Assert.False(m_fixture.save.IsSaveFinished());
    }
}
