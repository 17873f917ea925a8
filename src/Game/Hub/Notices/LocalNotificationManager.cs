namespace Kelvo.LocalNotification;

/// <summary>
/// Tells players who look elsewhere what has become ready in their game. All of it follows from the game's clock, so it is worked out
/// when they leave, and nothing disturbs them while they play.
/// </summary>
public sealed class LocalNotificationManager : SingletonMonoBehaviourBase<LocalNotificationManager>
{
    public enum NotificationId { OnGiftTicketCanGet, OnBatteryFull, OnGlimbleFull, OnNotPlay3Days, OnNotPlay7Days }

    public static bool isNotificationEnable => !save.configData.PushNotice;

    public void Initialize()
    {
        Scenes.Keep(sceneObject);
        // Whoever has looked elsewhere while the game started is told as well, once the clock of the save has caught up.
        TimeManager.instance.onDiffSecond.Take(1).Where(static _ => GameLoop.isPaused).Subscribe(static _ => OnSuspendOrQuite()).AddTo(this);
    }

    /// <summary>Whether the system lets the game speak up.</summary>
    public static bool GetOSSetting() => Device.notifications.isAllowed;

    protected override void OnApplicationPaused(bool isPaused)
    {
        if (isPaused)
            OnSuspendOrQuite();
        else
            UnregisterAll();
    }

    protected override void OnApplicationQuitting() => OnSuspendOrQuite();

    private static void OnSuspendOrQuite()
    {
        if (!isNotificationEnable)
            return;
        // Who still learns knows neither shop nor visitors.
        if (TutorialProgress.IsFinished())
        {
            Register(NotificationId.OnGiftTicketCanGet, Words.Option_NoticeTickets, save.time.GetTimeSpanOneDayFsGiftTicket());
            Register(NotificationId.OnBatteryFull, Words.Option_NoticeBattery, GetTimeUntilBatteryIsFull(save.misc.batteryMax - save.misc.battery));
            if (TimeManager.isVisitorAwaited)
                Register(NotificationId.OnGlimbleFull, Words.Option_NoticeVisitor, save.time.GetTimeSpanVisit());
        }
        Register(NotificationId.OnNotPlay3Days, Words.Option_NoticePot, TimeSpan.FromDays(3));
        Register(NotificationId.OnNotPlay7Days, Words.Option_NoticeSeat, TimeSpan.FromDays(7));
    }

    private static TimeSpan GetTimeUntilBatteryIsFull(int missing) => missing < 1
        ? TimeSpan.Zero
        : save.time.GetTimeSpanBattery() + TimeSpan.FromMinutes(hub.miscData.battery.recoverIntervalMinute * (missing - 1));

    /// <param name="delay">What is ready already has been seen.</param>
    private static void Register(NotificationId id, Words text, TimeSpan delay)
    {
        if (delay >= TimeSpan.FromSeconds(1))
            Device.notifications.Register((int)id, text.text, text.text, delay);
    }

    private static void UnregisterAll()
    {
        foreach (var id in Enum.GetValues<NotificationId>())
            Device.notifications.Unregister((int)id);
    }
}
