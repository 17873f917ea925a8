namespace Kelvo.UI;

using static GeneralDialogWindow;

/// <summary>The charge that expeditions cost, the time until it grows, and a full charge for gift tickets.</summary>
internal sealed class HudBattery
{
    private const float SLIDE_SECONDS = 0.2f;

    private readonly CommonUIManager m_hud;
    private readonly BatteryParam m_shown;

    /// <summary>What the save held when it was shown last.</summary>
    private (int charge, int most) m_told;

    public HudBattery(CommonUIManager hud, BatteryParam shown) => (m_hud, m_shown) = (hud, shown);

    private static SavedMisc misc => save.misc;
    private static int price => hub.miscData.battery.giftTicketNum;

    // ---- What is seen

    /// <summary>Follows the save. The gauge keeps what it runs ahead of, such as an expedition that is setting out, until something changes.</summary>
    public void Refresh()
    {
        if (m_told != (misc.battery, misc.batteryMax))
            SetupBatteryUI(misc.battery, isPlaySlider: false);
    }

    /// <summary>The gauge may run ahead of the number, which always tells what is stored.</summary>
    public void SetupBatteryUI(int currentBattery, bool isPlaySlider, Action? callback = null)
    {
        m_told = (misc.battery, misc.batteryMax);
        m_shown.WriteCharge(misc);
        var progress = (float)currentBattery / misc.batteryMax;
        if (isPlaySlider)
            Tweens.Value(m_hud, m_shown.batterySlider.value, progress, SLIDE_SECONDS, SetProgress, completed: callback);
        else
            SetProgress(progress);
    }

    private void SetProgress(float progress) => m_shown.batterySlider.value = progress;

    public void SetupBatteryTimeUI() => m_shown.WriteTime(save.time.GetTimeSpanBattery());

    // ---- Charging for tickets

    public void TryShowCheckUseTicket() => m_hud.Run(OfferCharge());

    private async Flow OfferCharge()
    {
        using var hold = Controls.Hold(m_hud); // a second tap could come while the window is still loaded
        Words? refusal = misc.isBatteryFull ? Words.CommonDialog_BatteryIsFull : null;
        if (refusal == null)
            await Dialog.Show(WindowType.GiftTicketCheck, dialog =>
            {
                dialog.leadsToNo = true;
                dialog.SetupText(Words.CommonDialog_ChargeForTickets.text);
                dialog.SetupTicketText($"×{FriendlyShopManager.Tickets(price)}", Words.CommonDialog_YouHave.text, FriendlyShopManager.Tickets(misc.fsGiftTicketNum));
                dialog.SetupButtonText(Words.CommonDialog_Yes.text, Words.CommonDialog_No.text);
                dialog.SetupButtonSound();
                dialog.OnLeftButtonUpObservable.Subscribe(_ => refusal = TryCharge()).AddTo(dialog); // paid while the window still closes
            });
        if (refusal is { } words)
            await Dialog.Tell(words);
    }

    /// <summary>Says why not, if it can't be done.</summary>
    private Words? TryCharge()
    {
        // It may have filled up while the question stood there.
        if (misc.isBatteryFull)
            return Words.CommonDialog_BatteryIsFull;
        if (misc.UpdateFsGiftTicket(-price) != SavedMisc.ResultFsGiftTicket.Success)
            return Words.FriendlyShop_TooFewTickets;
        KPIManager.SendGiftTicketSpendByBattery(price);
        EventID.Play_SE_SYS_BUTTERY_CHARGE.Post();
        EventID.Play_SE_BASE_BUY.Post();
        misc.UpdateBattery(misc.batteryMax);
        m_hud.SetupBatteryUI(isPlaySlider: true);
        m_hud.SetupGiftTicketUI();
        save.StartSave(isForce: false);
        return null;
    }
}
