/*
 * Checks how TimeManager turns the passing of time into reports, battery charge and visitors. The
 * tests let time go by through GameFixture.Pass and then read the fixture's save or what they
 * subscribed to. TimeManager is one shared instance, so the constructor ties it to the time data
 * of the new fixture before it is made active. Spans are multiples of the battery's interval, so
 * that the sums hold whatever the interval is.
 */
namespace Kelvo;

using Xunit;

public class TimeManagerTests
{
    private readonly GameFixture m_fixture = new();
    private readonly TimeManager m_clock = TimeManager.instance;

    /// <summary>What charges the battery by one.</summary>
    private static int interval => hub.miscData.battery.recoverIntervalMinute;

    public TimeManagerTests()
    {
        m_clock.SetupSaveTime(m_fixture.save.time);
        m_clock.SetActive(true);
    }

    [Fact]
    public void WholeUnitsAreReportedAndTheRestIsDropped()
    {
        var (minutes, seconds) = (new List<double>(), new List<double>());
        m_clock.onDiffMinute.Subscribe(minutes.Add);
        m_clock.onDiffSecond.Subscribe(seconds.Add);

        // These 90 seconds make one minute, and the 30 left over are not carried on: 30.9 more
        // seconds don't bring a second minute. The 0.9 alone is less than a whole second and
        // reports nothing.
        m_fixture.Pass(TimeSpan.FromSeconds(90));
        m_fixture.Pass(TimeSpan.FromSeconds(0.9));
        m_fixture.Pass(TimeSpan.FromSeconds(30));
        Assert.Equal([1], minutes);
        Assert.Equal([90, 30], seconds);
    }

    [Fact]
    public void TheBatteryChargesToItsLimitAndThenCountsAnew()
    {
        m_fixture.save.misc.UpdateBattery(-2);
        // The charge falls from 5 to 3, and 5.3 intervals would give five points, but it stops at
        // 5. The charging time then equals the present, so the surplus can't be spent later.
        m_fixture.Pass(TimeSpan.FromMinutes(interval * 5.3));
        Assert.Equal(5, m_fixture.save.misc.battery);
        Assert.Equal(m_fixture.save.time.GetTime(), m_fixture.save.time.batteryTime.GetTime());

        m_fixture.save.misc.UpdateBattery(-2);
        m_fixture.Pass(TimeSpan.FromMinutes(interval * 1.3));
        Assert.Equal(4, m_fixture.save.misc.battery);
        m_fixture.Pass(TimeSpan.FromMinutes(interval * 0.7)); // what was beyond the first point has counted
        Assert.Equal(5, m_fixture.save.misc.battery);
    }

    [Fact]
    public void OneVisitorComesWhenVisitsAreOpen()
    {
        var visitors = m_fixture.save.visitCharacter;
        m_fixture.Pass(TimeSpan.FromHours(20));
        Assert.Equal(0, visitors.GetDataCount(VisitCharacter.VisitType.Time, 0));

        m_fixture.save.flagWork.SetFlag(Flag.OpenVisitGlimbleTimer);
        // The 20 hours before brought nobody while the flag was unset. Once it is set, a single
        // second is enough.
        m_fixture.Pass(TimeSpan.FromSeconds(1));
        Assert.Equal(1, visitors.GetDataCount(VisitCharacter.VisitType.Time, 0));
        m_fixture.Pass(TimeSpan.FromDays(2));
        Assert.Equal(1, visitors.GetDataCount(VisitCharacter.VisitType.Time, 0));
    }

    [Fact]
    public void AClockSetBackTakesNothingAway()
    {
        m_fixture.save.misc.UpdateBattery(-3);
        m_fixture.Pass(TimeSpan.FromMinutes(interval * 0.7));
        var reports = 0;
        m_clock.onDiffSecond.Subscribe(_ => reports++);

        // One point is 0.7 charged by now. Going back must neither report a negative span nor lose
        // that part, so 0.3 more makes 2 into 3.
        m_fixture.Pass(TimeSpan.FromDays(-3));
        Assert.Equal(0, reports);
        Assert.Equal(Engine.Time.localClock, m_fixture.save.time.GetTime());

        m_fixture.Pass(TimeSpan.FromMinutes(interval * 0.3)); // with what came before
        Assert.Equal(3, m_fixture.save.misc.battery);
    }

    /// <summary>By plane, or when summer time begins or ends.</summary>
    [Theory, InlineData(-9), InlineData(-1), InlineData(1), InlineData(9)]
    public void AnotherTimeZoneChangesNoWait(int hours)
    {
        var time = m_fixture.save.time;
        m_fixture.Pass(TimeSpan.FromSeconds(1));
        time.fsGiftTicketTime.SetTime(time.GetTime());
        m_fixture.save.misc.UpdateBattery(-3);

        // ToOffset keeps the instant and changes only what the local clock shows.
        Engine.Time.clock = Engine.Time.clock.ToOffset(TimeSpan.FromHours(hours));
        m_fixture.Pass(TimeSpan.FromMinutes(interval * 1.3));
        Assert.Equal(3, m_fixture.save.misc.battery);
        // Takes off what has passed already and one minute more, which stops a minute short of the
        // ticket.
        m_fixture.Pass(time.GetFsGiftTicketOneDayInterval() - TimeSpan.FromMinutes(interval * 1.3 + 1));
        Assert.False(time.CanGetFsGiftTicketOneDay());
        m_fixture.Pass(TimeSpan.FromMinutes(1));
        Assert.True(time.CanGetFsGiftTicketOneDay());
    }
}
