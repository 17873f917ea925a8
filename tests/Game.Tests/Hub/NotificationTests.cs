namespace Kelvo.Tests.Core;

using Xunit;

public sealed class NotificationTests
{
    [Fact]
    public void PlayersWhoLookElsewhereHearWhatBecomesReady()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        var waiting = ((MemoryNotifications)Device.notifications).waiting;
        var minutes = hub.miscData.battery.recoverIntervalMinute;

        save.misc.battery = save.misc.batteryMax - 2;
        GameLoop.SetPaused(true);
        Assert.Equal([1, 2, 3, 4], waiting.Keys.Order()); // the day's ticket is there already
        Assert.InRange(waiting[1].delay, TimeSpan.FromMinutes(minutes), TimeSpan.FromMinutes(2 * minutes));
        GameLoop.SetPaused(false);
        Assert.Empty(waiting);

        save.configData.PushNotice = true;
        GameLoop.SetPaused(true);
        Assert.Empty(waiting);

        (save.configData.PushNotice, save.misc.battery) = (false, save.misc.batteryMax);
        save.visitCharacter.Add(VisitCharacter.VisitType.Time, 0, new()); // nobody else comes while somebody waits at the camp
        GameLoop.SetPaused(true);
        Assert.Equal([3, 4], waiting.Keys.Order());
        GameLoop.SetPaused(false);

        save.flagWork.SetWork(Work.TutorialSeq, 0); // no word of a camp that nobody has seen
        GameLoop.SetPaused(true);
        Assert.Equal([3, 4], waiting.Keys.Order());
    }

    [Fact]
    public void SoDoThoseWhoHaveLookedElsewhereSinceTheStart()
    {
        using var game = new GameHost();
        GameLoop.SetPaused(true);
        game.WaitForScene(ScenePath.TITLE_TITLE);
        GameHost.Step(90);
        Assert.NotEmpty(((MemoryNotifications)Device.notifications).waiting);
    }
}
