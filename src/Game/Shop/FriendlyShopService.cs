namespace Kelvo.FriendlyShop;

using Engine;
using Kelvo.DLC;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Save;
using Kelvo.UI;
using R3;
using static FriendlyShopManager;
using ID = Kelvo.Achievement.ID;

/// <summary>The page on which the player collects the tickets of the day.</summary>
public sealed class FriendlyShopService : Component
{
    private const float UI_UPDATE_MS = 500;

    [Authored] private UIAnimator m_dairyTicketButton = null!;
    [Authored] private ButtonLook m_dairyTicketButtonOff = null!;
    [Authored] private Text m_dairyTicketNumText = null!;
    [Authored] private SceneObject m_dairyTicketRemainTimeRoot = null!;
    [Authored] private Text m_dairyTicketRemainTimeText = null!;

    private FriendlyShopManager m_shop = null!;

    private static SaveData save => GameData.instance.savedata;
    private static DLCManager packs => GameData.instance.dlcManager;

    public void Initialize(FriendlyShopManager shop)
    {
        m_shop = shop;
        m_dairyTicketButton.Initialize(ButtonStates.general);
        m_dairyTicketButton.RegistButtonAnimation();
        m_dairyTicketButton.OnSubmit.Where(static _ => packs.CanGetOneDay()).Subscribe(_ => GetDailyGiftTicket()).AddTo(this);
        shop.uiAnimationManager.Regist((int)UILayer.Main, m_dairyTicketButton);
        Observable.Interval(TimeSpan.FromMilliseconds(UI_UPDATE_MS)).Where(_ => m_shop.currentTabID == TabID.Service).Subscribe(_ => UpdateUI()).AddTo(this);
        shop.onDailyTicketUpdate.Subscribe(_ => UpdateDailyTicketUI()).AddTo(this);
        UpdateUI();
    }

    public void UpdateUI()
    {
        var canGet = packs.CanGetOneDay();
        m_dairyTicketButton.IsActiveButton = canGet;
        m_dairyTicketButtonOff.isOff = !canGet;
        // With a full purse no time is right.
        m_dairyTicketRemainTimeRoot.SetActive(!canGet && save.misc.CanUpdateFsGiftTicket(packs.GetOneDay()));
        MessageManager.instance.RegisterTime(save.time.GetTimeSpanOneDayFsGiftTicket());
        m_dairyTicketRemainTimeText.text = Words.FriendlyShop_FS_002.text;
        UpdateDailyTicketUI();
    }

    public void UpdateDailyTicketUI() => m_dairyTicketNumText.text = Tickets(packs.CanGetOneDay() ? packs.GetOneDay() : 0);

    /// <summary>Pays the tickets of the day and shows them.</summary>
    public void GetDailyGiftTicket()
    {
        var amount = packs.GetOneDay();
        if (packs.UpdateOneDay(amount) != Misc.ResultFsGiftTicket.Success)
            return;
        GameData.instance.achievementSaveAccessor.Increment(ID.Key_FSGiftTicket);
        GameData.instance.achievementSaveAccessor.Increment(ID.FSGiftTicket);
        save.flagWork.SetWork(Work.GiftTicketGetCount, save.flagWork.GetWork(Work.GiftTicketGetCount) + 1);
        if (ShopGuide.IsTutorialEnable())
            m_shop.guide.OnReceived();
        save.StartSave(isForce: false);
        m_shop.UpdateTickets(isDailyToo: false);
        UpdateUI();

        Run(ShowReceived(amount));
    }

    private IEnumerator<Step?> ShowReceived(int amount)
    {
        m_shop.giftBox.BGScreenIn();
        yield return Step.Run(Dialog.Show(GeneralDialogWindow.FSWindowType.OneButtonTextGiftCard, dialog =>
        {
            dialog.SetupText(Words.FriendlyShop_FS_024.text);
            dialog.SetupTicketText(Tickets(amount), Words.FriendlyShop_FS_025.text, "");
            dialog.SetupButtonText("", Words.CommonDialog_003.text);
        }));
        if (ShopGuide.IsTutorialEnable())
            yield return Step.Run(m_shop.guide.ShowTutorialExit());
        else
            m_shop.Return();
    }
}
