namespace Kelvo.Save;

/// <summary>
/// The clock of the save and the timers that run against it. Whatever asks how much time has passed asks here and never
/// the device, so a clock that was set back is put right in one place.
/// </summary>
public sealed class Time : ISaveDataCore
{
    [Key(0)] public TimeParameter time { get; set; } = new();
    [Key(1)] public TimeParameter fsGiftTicketTime { get; set; } = new(); // when the last daily ticket was granted
    [Key(2)] public TimeParameter batteryTime { get; set; } = new();
    [Key(3)] public TimeParameter visitTime { get; set; } = new();
    [Key(4)] public byte[]? timePoint { get; set; } // not used, carried as read
    [Key(5)] public long lastFsGiftTicketServerTime { get; set; } // Unix milliseconds
    [Key(6)] public int zone { get; set; } // by how many minutes the clock is ahead of UTC, and a day; 0 in saves that do not know it

    private static TimeSpan batteryInterval => TimeSpan.FromMinutes(Surroundings.misc.battery.recoverIntervalMinute);
    private static TimeSpan visitInterval => TimeSpan.FromHours(Surroundings.visitHourInterval());

    public void Format()
    {
        var now = Surroundings.localTime();
        time = new() { ticks = now.Ticks };
        fsGiftTicketTime = new() { ticks = (now - GetFsGiftTicketOneDayInterval()).Ticks }; // the first daily ticket is there at once
        batteryTime = new() { ticks = now.Ticks };
        visitTime = new() { ticks = now.Ticks };
        lastFsGiftTicketServerTime = 0;
    }

    public void ChangeVersion(int version) { }

    public DateTime GetTime() => time.GetTime();
    public void SetTime(DateTime time) => this.time.SetTime(time);

    /// <summary>The time for something new. It comes after all that is there, even if the clock has been set back since.</summary>
    public DateTime GetTimeAfter(IEnumerable<DateTime> earlier)
    {
        var last = earlier.DefaultIfEmpty().Max();
        return last <= GetTime() ? GetTime() : last < DateTime.MaxValue ? last.AddTicks(1) : last;
    }

    /// <summary>How long ago that was. Negative if it lies ahead.</summary>
    public TimeSpan CalculateTimeDiff(DateTime t) => GetTime() - t;

    public TimeSpan GetFsGiftTicketOneDayInterval() => TimeSpan.FromHours(Surroundings.misc.fsGiftTicket.oneDayIntervalHour);

    public bool IsRemainingTimeZero(TimeSpan diff, TimeSpan interval) => interval - diff <= TimeSpan.Zero;

    /// <summary>What has passed of the interval that runs now. A span that is negative stays as it is.</summary>
    public TimeSpan CalculateIntervalTime(TimeSpan baseTime, TimeSpan interval) =>
        interval <= TimeSpan.Zero || baseTime < interval ? baseTime : new(baseTime.Ticks % interval.Ticks);

    public TimeSpan CalculateRemainingTime(TimeSpan diff, TimeSpan interval)
    {
        var remaining = interval - CalculateIntervalTime(diff, interval);
        return remaining > TimeSpan.Zero ? remaining : TimeSpan.Zero;
    }

    public bool CanGetFsGiftTicketOneDay() => IsRemainingTimeZero(Elapsed(fsGiftTicketTime), GetFsGiftTicketOneDayInterval());

    public TimeSpan GetTimeSpanOneDayFsGiftTicket() => CanGetFsGiftTicketOneDay()
        ? TimeSpan.Zero
        : CalculateRemainingTime(Elapsed(fsGiftTicketTime), GetFsGiftTicketOneDayInterval());

    /// <summary>Claims the daily tickets by the server's clock. Zero if they are due, else the time until they are.</summary>
    public TimeSpan ClaimFsGiftTicket(long serverTime)
    {
        // A last claim in the future comes from a clock that was wrong: the shop must not stay closed until then.
        var last = Math.Min(lastFsGiftTicketServerTime, serverTime);
        var left = GetFsGiftTicketOneDayInterval() - TimeSpan.FromMilliseconds(serverTime - last);
        lastFsGiftTicketServerTime = left > TimeSpan.Zero ? last : serverTime;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    public bool ShouldRecoveryBattery() => IsRemainingTimeZero(Elapsed(batteryTime), batteryInterval);
    public int GetRecoveryBatteryValue() => WholeIntervals(batteryTime, batteryInterval);
    public void UpdateBatteryTime() => PassWholeIntervals(batteryTime, batteryInterval);
    public TimeSpan GetTimeSpanBattery() => CalculateRemainingTime(Elapsed(batteryTime), batteryInterval);

    public bool ShouldVisitLottery() => IsRemainingTimeZero(Elapsed(visitTime), visitInterval);
    public int GetVisitLotteryNum() => WholeIntervals(visitTime, visitInterval);
    public void UpdateVisitTime() => PassWholeIntervals(visitTime, visitInterval);
    public TimeSpan GetTimeSpanVisit() => CalculateRemainingTime(Elapsed(visitTime), visitInterval);

    /// <summary>
    /// Whoever travels, or goes over to summer time, waits as long as anybody else: the stored clock and the timers go along. True if they had to.
    /// </summary>
    public bool EnterZone(TimeSpan aheadOfUtc)
    {
        var (last, next) = (zone, (int)(aheadOfUtc + TimeSpan.FromDays(1)).TotalMinutes);
        zone = next;
        if (last == 0 || last == next)
            return false;
        ResetErrorTime(new(Math.Clamp(GetTime().Ticks + (next - last) * TimeSpan.TicksPerMinute, 0, DateTime.MaxValue.Ticks)));
        return true;
    }

    /// <summary>Takes over another time than that of the stored clock. The timers keep what has passed of them.</summary>
    public void ResetErrorTime(DateTime next)
    {
        var now = GetTime();
        VerifyAndUpdate(next, now, fsGiftTicketTime);
        VerifyAndUpdate(next, now, batteryTime);
        VerifyAndUpdate(next, now, visitTime);
        SetTime(next);
    }

    public static void VerifyAndUpdate(DateTime next, DateTime now, TimeParameter target)
    {
        var passed = now - target.GetTime();
        target.SetTime(passed < TimeSpan.Zero ? now : next - new TimeSpan(Math.Min(passed.Ticks, next.Ticks)));
    }

    private TimeSpan Elapsed(TimeParameter timer) => CalculateTimeDiff(timer.GetTime());

    private int WholeIntervals(TimeParameter timer, TimeSpan interval) =>
        interval == TimeSpan.Zero ? 0 : (int)(Elapsed(timer).Ticks / interval.Ticks);

    // The part of an interval that has passed is kept.
    private void PassWholeIntervals(TimeParameter timer, TimeSpan interval) =>
        timer.SetTime(GetTime() - CalculateIntervalTime(Elapsed(timer), interval));
}
