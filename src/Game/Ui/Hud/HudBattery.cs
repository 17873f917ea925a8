namespace Kelvo.UI;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Save;
using Kelvo.Sound;
using R3;
using static GeneralDialogWindow;

/// <summary>The charge that expeditions cost, the time until it grows, and a full charge for gift tickets.</summary>
internal sealed class HudBattery
{
    private const float SLIDE_SECONDS = 0.2f;

    private readonly CommonUIManager m_hud;
    private readonly BatteryParam m_shown;
    private readonly GeneralDialog m_giftTicketCheckDialog;
    private readonly GeneralDialog m_oneButtonTextGeneralDialog;
    private int m_maxBattery = 1;
    private bool m_isShortageTicket;
    private bool m_isFullBattery;

    public HudBattery(CommonUIManager hud, BatteryParam shown)
    {
        (m_hud, m_shown) = (hud, shown);
        m_oneButtonTextGeneralDialog = Create(WindowType.OneButtonText);
        m_giftTicketCheckDialog = Create(WindowType.GiftTicketCheck);
        m_giftTicketCheckDialog.OnLeftButtonUpObservable.Subscribe(_ => TryUpdateBattery()).AddTo(hud);
        m_giftTicketCheckDialog.OnFinishOut.Subscribe(_ => ShowResult()).AddTo(hud);
    }

    private static Misc misc => GameData.instance.savedata.misc;
    private static int price => GameData.instance.miscData.battery.giftTicketNum;

    private static GeneralDialog Create(WindowType type)
    {
        var dialog = CreateDialog(type);
        dialog.SetSortingOrder(GeneralDialog.DEFAULT_SORT_ORDER);
        Scenes.Keep(dialog.sceneObject);
        return dialog;
    }

    // ---- What is seen

    public void SetupText()
    {
        m_shown.batteryMaxTitleText.text = Words.MiscSystem_BatteryMaxTitle.text;
        m_shown.batteryTimeTitleText.text = Words.MiscSystem_BatteryTimeTitle.text;
        m_maxBattery = misc.batteryMax;
        m_shown.batteryMaxCountText.text = Words.MiscSystem_BatteryMaxNum.With(m_maxBattery, 2);
    }

    /// <summary>The gauge may run ahead of the number, which always tells what is stored.</summary>
    public void SetupBatteryUI(int currentBattery, bool isPlaySlider, Action? callback = null)
    {
        m_shown.batteryMaxObj.SetActive(misc.isBatteryFull);
        m_shown.batteryTimeObj.SetActive(!misc.isBatteryFull);
        m_shown.batteryCurrentCountText.text = Words.MiscSystem_BatteryNum.With(misc.battery, 2);
        var progress = (float)currentBattery / m_maxBattery;
        if (isPlaySlider)
            Tweens.Value(m_hud, m_shown.batterySlider.value, progress, SLIDE_SECONDS, SetProgress, completed: callback);
        else
            SetProgress(progress);
    }

    private void SetProgress(float progress) => m_shown.batterySlider.value = progress;

    public void SetupBatteryTimeUI()
    {
        var time = GameData.instance.savedata.time.GetTimeSpanBattery();
        MessageManager.instance.RegisterTime(time.Minutes, time.Seconds);
        m_shown.batteryTimeCountText.text = Words.MiscSystem_BatteryTimeNum.text;
    }

    // ---- Charging for tickets

    public void TryShowCheckUseTicket()
    {
        m_isShortageTicket = m_isFullBattery = false;
        if (misc.isBatteryFull)
        {
            ShowFullBatteryDialog();
            return;
        }
        m_giftTicketCheckDialog.SetupText(Words.CommonDialog_007.text);
        m_giftTicketCheckDialog.SetupTicketText($"{price}", Words.CommonDialog_008.text, $"{misc.fsGiftTicketNum}");
        Open(m_giftTicketCheckDialog, Words.CommonDialog_004.text, Words.CommonDialog_005.text);
    }

    private void TryUpdateBattery()
    {
        // It may have filled up while the question stood there.
        if (misc.isBatteryFull)
        {
            m_isFullBattery = true;
            return;
        }
        if (misc.UpdateFsGiftTicket(-price) != Misc.ResultFsGiftTicket.Success)
        {
            m_isShortageTicket = true;
            return;
        }
        SoundManager.instance.PostEvent(EventID.Play_SE_SYS_BUTTERY_CHARGE);
        SoundManager.instance.PostEvent(EventID.Play_SE_BASE_BUY);
        misc.UpdateBattery(misc.batteryMax);
        m_hud.SetupBatteryUI(isPlaySlider: true);
        m_hud.SetupGiftTicketUI();
        GameData.instance.savedata.StartSave(isForce: false);
    }

    private void ShowResult()
    {
        if (m_isShortageTicket)
            Tell(Words.FriendlyShop_FS_GiftTicketEmpty.text);
        if (m_isFullBattery)
            ShowFullBatteryDialog();
    }

    private void ShowFullBatteryDialog() => Tell(Words.CommonDialog_010.text);

    private void Tell(string text)
    {
        m_oneButtonTextGeneralDialog.SetupText(text);
        Open(m_oneButtonTextGeneralDialog, "", Words.CommonDialog_003.text);
    }

    private static void Open(GeneralDialog dialog, string leftText, string rightText)
    {
        dialog.SetupButtonText(leftText, rightText);
        dialog.SetupButtonSound();
        dialog.WindowIn();
    }
}
