/*
 * Checks how the reward of a challenge reaches the player: twice by taps on the achievement
 * screen, and once by asking HasRoom directly. The screen tests set the tutorial flags, raise an
 * award to its first level and only then visit the screen, so that it opens with something to
 * receive. xUnit makes a new instance for each case, so each has its own player, which Dispose
 * ends.
 */
namespace Kelvo.Tests.Progress;

using Kelvo.Tests.Roster;
using Xunit;

public sealed class AchievementScreenTests : IDisposable
{
    private const string ROW = "Canvas_Achievement(Clone)/Table/Panel/Challenges/List/View/Content/0", WINDOW = "Canvas_Receive(Clone)/Window";

    private readonly RosterFixture m_player = new();

    public void Dispose() => m_player.Dispose();

    [Fact]
    public void RewardGoesToThePlayerOnce()
    {
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33);
        save.flagWork.SetFlag(Flag.OpenAchievement);
        var award = hub.achievementDataSet.GetData(AwardID.LevelUp, isIgnoreUnUse: true)!; // tickets
        // Exactly the first level's number, so that one reward is due and the level is 1 at the
        // end.
        award.Set(save.flagWork, award.m_levelNums[0]);
        var before = save.misc.fsGiftTicketNum;

        m_player.Visit(ScenePath.ACHIEVEMENT_ACHIEVEMENT);
        m_player.game.Tap("Canvas_Achievement(Clone)/Table/ChallengesTab");
        m_player.game.Wait(static () => GameHost.Find(ROW) != null, "The challenges");
        m_player.game.Tap(ROW); // what can be received comes first
        m_player.game.Tap($"{WINDOW}/Receive");
        m_player.game.Wait(() => save.misc.fsGiftTicketNum > before, "The tickets");
        m_player.game.Tap("Canvas_Achievement(Clone)/Exit");
        m_player.game.WaitForScene(ScenePath.BASECAMP_BASECAMP);

        Assert.Equal(before + award.GetReward(), save.misc.fsGiftTicketNum);
        Assert.Equal(1, award.GetLevel(save.flagWork));
        // This is the "once": the same level offers nothing more after it was received.
        Assert.False(award.CanReceive(save.flagWork));
        Assert.Empty(m_player.game.errors);
    }

    [Theory] // A tap takes the reward away, unless its guide is about to explain it.
    [InlineData(true)]
    [InlineData(false)]
    public void RewardStaysBesideItsGuide(bool isGuideSeen)
    {
        // Stopping at Tutorial_30 leaves the later flags unset, and with them the guide still to
        // come.
        save.flagWork.SetFlagRange(Flag.Tutorial_0, isGuideSeen ? Flag.Tutorial_33 : Flag.Tutorial_30);
        save.flagWork.SetFlag(Flag.OpenAchievement);
        var award = hub.achievementDataSet.GetData(AwardID.LevelUp, isIgnoreUnUse: true)!;
        award.Set(save.flagWork, award.m_levelNums[0]);
        m_player.Visit(ScenePath.ACHIEVEMENT_ACHIEVEMENT);
        m_player.game.Tap("Canvas_Achievement(Clone)/Table/ChallengesTab");
        m_player.game.Tap(ROW);
        m_player.game.Tap($"{WINDOW}/Receive");
        m_player.game.Wait(static () => GeneralDialog.windowInCount > 0, "The reward");
        GameHost.Step(24); // it has just come to rest
        Assert.Equal(!isGuideSeen, GameHost.Find("Canvas_windowgeneral_achievement_1button_artcounter(Clone)/Window/Buttons/Right")!.Get<ButtonLook>().isOff);
        // Beside the window: this closes it if the guide has been seen; otherwise the window stays
        // and the buttons remain held.
        GameHost.Tap(new(20, 360));
        GameHost.Step(24);
        Assert.Equal(!isGuideSeen, GeneralDialog.windowInCount > 0);
        Assert.Equal(!isGuideSeen, Controls.IsHeld(Held.Buttons));
    }

    /// <summary>
    /// The limits are inclusive: 95 + 4 = 99 batteries fit and 100 do not; 990 + 9 = 999 items fit
    /// and 1000 do not.
    /// </summary>
    [Theory]
    [InlineData(AwardGift.Battery, 95, 4, true)] // the save holds 99
    [InlineData(AwardGift.Battery, 95, 5, false)]
    [InlineData(AwardGift.Item, 990, 9, true)]
    [InlineData(AwardGift.Item, 990, 10, false)]
    [InlineData(AwardGift.CookRate, 0, 1, true)]
    public void OnlyWhatFitsCanBeReceived(AwardGift type, int held, int reward, bool expected)
    {
        save.misc.battery = type == AwardGift.Battery ? held : 0;
        // Set in every case, as is the reward's ID, so only the type decides which amount counts.
        save.itemStorage.UpdateNum(Ingredient.RedCommon, (short)held);
        Assert.Equal(expected, new AchievementData { m_rewardType = type, m_rewardID = (int)Ingredient.RedCommon, m_rewardNum = reward }.HasRoom(save));
    }
}
