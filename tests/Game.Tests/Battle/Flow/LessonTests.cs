namespace Kelvo.Battle;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Stage;
using Kelvo.Tests;
using Kelvo.Tutorial;
using Xunit;

public class LessonTests
{
    [Fact]
    public void TheFirstBattleTeachesHowToUseASkill()
    {
        using var host = new BattleHost();
        GameData.instance.savedata.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Seq_0000_Howto_Battle);
        host.Start(DungeonID.tutorial1, 0, Data.Option.Tutotial | Data.Option.NotDead);
        host.ReadGuide();
        host.game.Wait(() => TutorialProgress.Equal(TutorialSeq.Seq_0100_Howto_Battle), "the end of the first guide");
        host.ReadGuide();
        host.game.Wait(() => TutorialProgress.Equal(TutorialSeq.Seq_0200_Guide_Battle) && GameTime.isStopTimeScale, "the time to use a skill", 120);

        // Only the skills answer now, and time goes on as soon as one is chosen.
        host.game.Tap("Hud/Buttons/Members/First/First");
        host.game.Wait(() => TutorialProgress.Equal(TutorialSeq.Seq_0300_Howto_Battle), "the end of the lesson", 10);
        Assert.False(GameTime.isStopTimeScale);
        host.WaitForEnd();
        Assert.Equal(BattleManager.FinishState.Clear, host.battle.finishState);
        host.SkipResult();
        Assert.Equal(ScenePath.BASECAMP_BASECAMP, SceneChanger.instance.currentScene);
        Assert.False(TutorialProgress.IsFinished()); // more is taught at the camp
    }
}
