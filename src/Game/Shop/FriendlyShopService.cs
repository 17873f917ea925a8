/*
 * Lets the player claim the day's tickets and otherwise shows the time left until the next ones. A
 * timer redraws the page while its tab is open. A press fetches the server's time and lets the
 * save judge the claim; then the tickets are either paid by GetDailyGiftTicket or the player is
 * told when they come. The payment is entered before its dialog opens, and afterwards CheckBackup
 * may suggest a backup.
 */
namespace Kelvo.FriendlyShop;

using static FriendlyShopManager;

/// <summary>The page on which the player collects the tickets of the day.</summary>
public sealed class FriendlyShopService : Component
{
    private const float UI_UPDATE_MS = 500;
    private const int CLAIMS_BETWEEN_REMINDERS = 5;

    [Authored] private UIAnimator m_dairyTicketButton;
    [Authored] private ButtonLook m_dairyTicketButtonOff;
    [Authored] private Text m_dairyTicketNumText;

    private FriendlyShopManager m_shop;

    private static DLCManager packs => hub.dlcManager;

    public void Initialize(FriendlyShopManager shop)
    {
        m_shop = shop;
        shop.uiAnimationManager.Add(m_dairyTicketButton, () =>
        {
            // Asked again on the press, because what the button shows can be as old as the timer's
            // interval.
            if (packs.CanGetOneDay())
                Run(GetDailyGiftTicketCoroutine());
        });
        Observable.Interval(TimeSpan.FromMilliseconds(UI_UPDATE_MS)).Where(_ => m_shop.currentTabID == TabID.Service).Subscribe(_ => UpdateUI()).AddTo(this);
        shop.onDailyTicketUpdate.Subscribe(_ => UpdateDailyTicketUI()).AddTo(this);
        UpdateUI();
    }

    public void UpdateUI()
    {
        var canGet = packs.CanGetOneDay();
        m_dairyTicketButton.IsActiveButton = canGet;
        m_dairyTicketButtonOff.isOff = !canGet;
        // Time alone decides whether the button is seen, CanGetOneDay whether it can be used. If
        // the tickets are due by time but CanGetOneDay says no, the button is seen in its off
        // look.
        m_dairyTicketButton.sceneObject.SetActive(DLCManager.CanGetOneDayByTime());
        UpdateDailyTicketUI();
    }

    /// <summary>What there is to collect, or how long until then.</summary>
    public void UpdateDailyTicketUI()
    {
        var left = save.time.GetTimeSpanOneDayFsGiftTicket();
        m_dairyTicketNumText.text = DLCManager.CanGetOneDayByTime() ? Tickets(packs.GetOneDay()) : Words.FriendlyShop_TimeToNextTickets.WithTime(left.Hours, left.Minutes, left.Seconds);
    }

    /// <summary>The server's clock has to agree, too: the one of the device can be set.</summary>
    private async Flow GetDailyGiftTicketCoroutine()
    {
        using var hold = Controls.Hold(this);
        // The first tickets are always due, and nobody gets out of the lesson without them.
        var isLesson = ShopGuide.IsTutorialEnable();
        var time = await server.Fetch<GetCurrentServerTimeApi.Response>(server.GetCurrentServerTime, isOptional: isLesson);
        // Without the server's time only the lesson goes on. The second question applies to the
        // lesson, too, and is repeated because the answer may have changed during the fetch.
        if (time == null && !isLesson || !packs.CanGetOneDay())
            return;
        // A missing time gets here only in the lesson and counts as no wait. Otherwise the save
        // returns the wait that is left: zero pays, while two hours lead to the notice, except in
        // the lesson, which pays regardless.
        var left = time == null ? TimeSpan.Zero : save.time.ClaimFsGiftTicket(time.m_ServerTime);
        if (left == TimeSpan.Zero || isLesson)
            GetDailyGiftTicket();
        else
            await TellWhenTheyCome(Engine.Time.localClock + left);
    }

    /// <summary>
    /// The moment is the device's clock plus the wait, so the message fits the clock the player
    /// sees. At 22:30 with three hours left it is 01:30 on the next day, and the date moves along.
    /// </summary>
    private static async Flow TellWhenTheyCome(DateTime next)
    {
        await Dialog.Tell(Words.Option_TicketsNotArrived);
        messages.RegisterTime(0, next.Month, next.Day, next.Hour, next.Minute, next.Second);
        await Dialog.Tell(Words.Option_TicketsArriveOn.With(next.Year, digits: 4));
    }

    /// <summary>After every fifth claim.</summary>
    private static async Flow CheckBackup()
    {
        if (save.flagWork.GetWork(Work.GiftTicketGetCount) < CLAIMS_BETWEEN_REMINDERS)
            return;
        // Set back before the question, so a refusal also starts the count anew: counts 1 to 4
        // return above, 5 asks, and the next claim makes it 1 again.
        save.flagWork.SetWork(Work.GiftTicketGetCount, 0);
        if (await Dialog.Ask(Words.Option_BackUpNowAsk.text, Words.Option_Backup.text, mustAnswer: true))
            scenes.Next(ScenePath.OPTION_SP_DATABACKUP, FadeType.Wipe_S);
    }

    /// <summary>Pays the tickets of the day and shows them.</summary>
    public void GetDailyGiftTicket()
    {
        // Kept in a variable so that the dialog names the very sum that was paid.
        var amount = packs.GetOneDay();
        if (packs.UpdateOneDay(amount) != SavedMisc.ResultFsGiftTicket.Success)
            return;
        hub.achievementSaveAccessor.Increment(AwardID.Key_FSGiftTicket);
        hub.achievementSaveAccessor.Increment(AwardID.FSGiftTicket);
        save.flagWork.SetWork(Work.GiftTicketGetCount, save.flagWork.GetWork(Work.GiftTicketGetCount) + 1);
        if (ShopGuide.IsTutorialEnable())
            m_shop.guide.OnReceived();
        save.StartSave(isForce: false);
        // The daily subscribers can be left out, since UpdateUI redraws that text on the next
        // line.
        m_shop.UpdateTickets(isDailyToo: false);
        UpdateUI();

        Run(ShowReceived(amount));
    }

    private async Flow ShowReceived(int amount)
    {
        m_shop.giftBox.BGScreenIn();
        await Dialog.Show(GeneralDialogWindow.FSWindowType.OneButtonTextGiftCard, dialog =>
        {
            dialog.SetupText(Words.FriendlyShop_TicketsOfToday.text);
            dialog.SetupTicketText(Tickets(amount), Words.FriendlyShop_ForYou.text, "");
            dialog.SetupButtonText("", Words.CommonDialog_Ok.text);
        });
        // In the lesson the guide takes over with the stage still up; otherwise it is lowered
        // before the question about a backup, which can lead to another scene.
        if (ShopGuide.IsTutorialEnable())
            await m_shop.guide.ShowTutorialExit();
        else
        {
            m_shop.Return();
            await CheckBackup();
        }
    }
}
