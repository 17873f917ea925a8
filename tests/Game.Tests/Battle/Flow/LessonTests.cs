/*
 * Checks the lesson in the first battle, which teaches the use of a skill. Each test sets the
 * tutorial's progress to its first step before Start, reads the guides through ReadGuide and
 * follows the progress until a tap on the skill ends the lesson. Time stands still while the guide
 * waits for that tap, so a skill that can't be used then would block the game.
 */
namespace Kelvo.Battle;

using Kelvo.Tests;
using Xunit;

public class LessonTests
{
    /// <summary>Its guide would then wait for a skill that is resting.</summary>
    [Theory, InlineData(5), InlineData(20), InlineData(50), InlineData(75)]
    public void WhoTouchesTheSkillBeforeItsGuideIsNotStuck(int frames)
    {
        using var host = new BattleHost();
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Seq_0000_Howto_Battle);
        host.Start(DungeonID.tutorial1, 0, BattleInput.Option.Tutotial | BattleInput.Option.NotDead);
        host.ReadGuide();
        host.game.Wait(static () => IsSeen("Hud/Buttons/Members/First/First"), "the skill", 120);
        // The counts spread the early touch over different moments between the button's appearance
        // and its guide.
        GameHost.Step(frames);
        GameHost.Tap(((RectTransform)GameHost.Find("Hud/Buttons/Members/First/First")!.transform).screenRect.center);
        host.ReadGuide();
        // Progress alone is not enough: the stopped time shows that the guide is now waiting for
        // the skill.
        host.game.Wait(static () => TutorialProgress.Equal(TutorialSeq.Seq_0200_Guide_Battle) && GameTime.isStopTimeScale, "the time to use a skill", 120);
        host.game.Tap("Hud/Buttons/Members/First/First");
        host.game.Wait(static () => TutorialProgress.Equal(TutorialSeq.Seq_0300_Howto_Battle) && Engine.Time.scale > 0, "the end of the lesson", 10);

        // A button counts as seen only if it exists and a touch at its middle hits it, so one that
        // is covered doesn't.
        static bool IsSeen(string path) => GameHost.Find(path) is { } button && UIUtility.IsGUIHit(((RectTransform)button.transform).screenRect.center, button);
    }

    [Fact]
    public void TheFirstBattleTeachesHowToUseASkill()
    {
        using var host = new BattleHost();
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Seq_0000_Howto_Battle);
        host.Start(DungeonID.tutorial1, 0, BattleInput.Option.Tutotial | BattleInput.Option.NotDead);
        host.ReadGuide();
        host.game.Wait(() => TutorialProgress.Equal(TutorialSeq.Seq_0100_Howto_Battle), "the end of the first guide");
        host.ReadGuide();
        host.game.Wait(() => TutorialProgress.Equal(TutorialSeq.Seq_0200_Guide_Battle) && GameTime.isStopTimeScale, "the time to use a skill", 120);

        // Only the skills answer now, and time goes on as soon as one is chosen.
        host.game.Tap("Hud/Buttons/Members/First/First");
        host.game.Wait(() => TutorialProgress.Equal(TutorialSeq.Seq_0300_Howto_Battle), "the end of the lesson", 10);
        // The chosen skill must have set time going again, or the fight below could not end.
        Assert.False(GameTime.isStopTimeScale);
        host.WaitForEnd();
        Assert.Equal(BattleManager.FinishState.Clear, host.battle.finishState);
        host.SkipResult();
        Assert.Equal(ScenePath.BASECAMP_BASECAMP, scenes.currentScene);
        Assert.False(TutorialProgress.IsFinished()); // more is taught at the camp
    }
}
