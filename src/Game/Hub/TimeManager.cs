namespace Kelvo;

/// <summary>
/// The wall clock. It writes the device's time into the save, never lets it run backwards, and reports the whole days, hours,
/// minutes and seconds that have passed; what is left over at a report is dropped. Each second it charges the battery and looks
/// for visitors.
/// </summary>
public sealed class TimeManager : SingletonMonoBehaviourBase<TimeManager>
{
    private readonly Unit[] m_units =
        [new(TimeSpan.FromDays(1)), new(TimeSpan.FromHours(1)), new(TimeSpan.FromMinutes(1)), new(TimeSpan.FromSeconds(1))];
    private bool m_isActive;

    public Observable<double> onDiffDay => m_units[0].passed;
    public Observable<double> onDiffHour => m_units[1].passed;
    public Observable<double> onDiffMinute => m_units[2].passed;
    public Observable<double> onDiffSecond => m_units[3].passed;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (isInstance)
            Scenes.Keep(sceneObject);
    }

    public void Initialize(SavedTime saveTime)
    {
        SetupSaveTime(saveTime);
        InitializeResidentSubscribe();
        m_isActive = false;
    }

    public void SetupSaveTime(SavedTime saveTime) => SetEventTime(saveTime.GetTime());
    public void SetActive(bool isActive) => m_isActive = isActive;

    public void SetEventTime(DateTime datetime)
    {
        foreach (var unit in m_units)
            unit.eventTime = datetime;
    }

    /// <summary>Takes over a clock that was set back.</summary>
    public void ResetTimeNow(SavedTime saveTime)
    {
        saveTime.ResetErrorTime(Time.localClock);
        SetEventTime(Time.localClock);
        save.StartSave(isForce: false);
    }

    protected override void OnUpdate()
    {
        if (!m_isActive)
            return;
        if (save.time.EnterZone(Time.clock.Offset))
            SetupSaveTime(save.time);
        var now = Time.localClock;
        if (now < save.time.GetTime())
        {
            Log.Info("Failed : Rewiding");
            ResetTimeNow(save.time);
            return;
        }
        save.time.SetTime(now);
        foreach (var unit in m_units)
            unit.Report(now);
    }

    private void InitializeResidentSubscribe()
    {
        onDiffSecond.Subscribe(_ => RecoverBattery()).AddTo(this);
        onDiffSecond.Subscribe(_ => HoldBatteryTime()).AddTo(this);
        onDiffSecond.Subscribe(_ => InviteVisitor()).AddTo(this);
        onDiffSecond.Subscribe(_ => HoldVisitTime()).AddTo(this);
    }

    private static void RecoverBattery()
    {
        var (misc, time) = (save.misc, save.time);
        if (misc.isBatteryFull || !time.ShouldRecoveryBattery())
            return;
        var value = Math.Clamp(time.GetRecoveryBatteryValue(), 0, misc.batteryMax - misc.battery);
        misc.UpdateBattery(value);
        time.UpdateBatteryTime();
        Log.Info($"Recover Battery : {value}");
    }

    // Charging counts from the moment at which the battery stops being full.
    private static void HoldBatteryTime()
    {
        if (save.misc.isBatteryFull)
            save.time.batteryTime.SetTime(save.time.GetTime());
    }

    private static void InviteVisitor()
    {
        if (!isVisitorAwaited || !save.time.ShouldVisitLottery())
            return;
        Visit.Visit.LotteryTime(save.time.GetVisitLotteryNum(), 0, hub.visitTables, save);
        save.time.UpdateVisitTime();
    }

    private static void HoldVisitTime()
    {
        if (!IsVisitorPlaceFree())
            save.time.visitTime.SetTime(save.time.GetTime());
    }

    /// <summary>Somebody comes by once the time is up. Whoever waits at the camp already keeps the next one away.</summary>
    internal static bool isVisitorAwaited => save.flagWork.CheckFlag(Flag.OpenVisitGlimbleTimer) && IsVisitorPlaceFree();

    private static bool IsVisitorPlaceFree() => save.visitCharacter.IsEmptyExist(VisitCharacter.VisitType.Time, 0);

    /// <summary>Counts whole days, hours and so on, from one report to the next.</summary>
    private sealed class Unit(TimeSpan length)
    {
        public readonly Subject<double> passed = new();
        public DateTime eventTime;

        public void Report(DateTime now)
        {
            var number = Math.Truncate((now - eventTime) / length);
            if (number < 1)
                return;
            passed.OnNext(number);
            eventTime = now;
        }
    }
}
