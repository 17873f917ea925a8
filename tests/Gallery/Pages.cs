namespace Gallery;

using System.Numerics;
using Engine;
using Kelvo;
using Kelvo.Message;
using Kelvo.UI;
using R3;
using static Kelvo.UI.GeneralDialogWindow;

/// <summary>What hangs on each page.</summary>
internal static class Pages
{
    public static void Parts(Exhibition show)
    {
        show.Write("Normal, pressed, disabled, chosen", 40, 34);
        string[] buttons = ["Button", "ButtonSecond", "ButtonMain"];
        for (var row = 0; row < buttons.Length; row++)
            for (var state = 0; state < 4; state++)
            {
                var button = show.Place($"prefabs_parts/{buttons[row]}", 106 + state * 150, 90 + row * 82, new(132, 61));
                button.FindInChildren<Text>()!.text = Exhibition.Text(DataPath.COMMON_DIALOG, Label.MsgCommonDialog_CommonDialog_002);
                if (state == 1)
                    button.Get<Animator>().Play(ButtonStates.general[UIAnimator.AnimationType.Press]);
                var look = button.Get<ButtonLook>();
                (look.isOff, look.isChosen) = (state == 2, state == 3);
            }
    }

    /// <summary>The dialogs that the player meets most.</summary>
    public static void Dialogs(Exhibition show)
    {
        var full = Open(show, WindowType.OneButtonText, 328, 185, 1);
        full.SetupText(Common(Label.MsgCommonDialog_CommonDialog_010));
        Open(show, WindowType.TwoButtonText, 328, 500, 1).SetupText(Exhibition.Text(DataPath.MISC_SYSTEM, Label.MsgMiscSystem_MiscSystem_Resume_000));
        var ticket = Open(show, WindowType.GiftTicketCheck, 946, 360, 1);
        ticket.SetupText(Common(Label.MsgCommonDialog_CommonDialog_007));
        ticket.SetupTicketText("×30", Common(Label.MsgCommonDialog_CommonDialog_008), "1240");
    }

    public static void Pictures(Exhibition show)
    {
        var one = Open(show, WindowType.OneButtonImageText, 230, 190);
        one.SetupOneImage(s_pictures[0]);
        var some = Open(show, WindowType.TwoButtonImageText, 640, 190);
        some.SetupImage(s_pictures[..3]);
        var counted = Open(show, WindowType.OneButtonImageCountText, 1050, 360);
        counted.SetupImageCount([.. s_pictures.Select((picture, i) => (picture, i * i + 1))]);
        var award = Open(show, WindowType.AchievementOneButtonImageCountText, 230, 540);
        award.SetupText(Exhibition.Text(DataPath.COUNT_SYSTEM, Label.MsgCountSystem_GetReward));
        award.SetupImageCount(s_pictures[4], 5, DataPath.COUNT_SYSTEM, Label.MsgCountSystem_Reward_Num, 3);
    }

    public static void Shop(Exhibition show)
    {
        var offer = Open(show, WindowType.GiftTicketCheckTimer, 230, 360);
        offer.SetupTicketText("×50", Common(Label.MsgCommonDialog_CommonDialog_008), "1240");
        offer.SetupForGiftTicketCheckTimer(DataPath.MISC_SYSTEM, "Chances", 3, Label.MsgMiscSystem_MiscSystem_BatteryNum, "Time", new(1, 23, 45), Label.MsgMiscSystem_MiscSystem_BatteryTimeNum);
        var gift = Open(show, CreateDialogFriendlyShop(FSWindowType.OneButtonTextGiftCard, true), 640, 190, 0.7f);
        gift.SetupTicketText("×30", Common(Label.MsgCommonDialog_CommonDialog_009), "");
        var goods = Open(show, CreateDialogFriendlyShop(FSWindowType.TwoButtonImageTextTicket, true), 640, 540, 0.7f);
        goods.SetupOneImage(s_pictures[5]);
        goods.SetupTicketText("×120", Common(Label.MsgCommonDialog_CommonDialog_008), "1240");
    }

    public static void Support(Exhibition show)
    {
        var backup = Open(show, WindowType.VerifyBackup, 230, 190);
        backup.SetupForVerifyBackup("1234 5678 9012", "KETTLE-LID-7");
        Open(show, WindowType.PreviousSupport, 230, 540).SetupForPreviousSupport(static _ => { });
        Open(show, WindowType.NowConnecting, 640, 150);
        Open(show, WindowType.OneButtonTextL, 760, 480).SetupText(Exhibition.Text(DataPath.OPTION, Label.MsgOption_Option_Title_001));
    }

    public static void Guide(Exhibition show)
    {
        var guide = Open(show, WindowType.TutorialImageText, 350, 360, 0.8f);
        guide.SetHowToPage(2, 3, Common(Label.MsgCommonDialog_CommonDialog_009), Common(Label.MsgCommonDialog_CommonDialog_007), s_pictures[2]);
        var clear = Open(show, WindowType.LayerClearImageText, 980, 360);
        clear.SetupOneImage(s_pictures[1]);
        clear.SetupTitleText(Exhibition.Text(DataPath.DUNGEON_NAME, (Label)3));
    }

    /// <summary>A list by pages, one that scrolls, and the panel of a web page.</summary>
    public static void Lists(Exhibition show)
    {
        show.Place("prefabs_parts/Panel", 320, 300, new(598, 540));
        var pages = show.Place("prefabs_parts/PageList", 320, 300).Get<UIPageScroll>();
        var cell = show.Place("prefabs_parts/MemberButton", 0, 0);
        cell.SetActive(false);
        pages.OnSetupItem.Subscribe(item =>
        {
            item.itemObj.FindInChildren<Text>(includeInactive: true)!.text = $"{item.itemIndex + 1}";
            item.itemObj.SetActive(item.itemIndex < 290);
        });
        show.Hang(pages.sceneObject).Get<UIPageScroll>().Run(pages.CreateScrollItemList(cell, 290));
        show.Run(20);
        pages.ActivateButtonWithBroadcast();

        show.Place("prefabs_parts/Panel", 960, 250, new(540, 400));
        var rows = show.Place("prefabs_parts/ScrollList", 960, 250, new(500, 360)).FindInChildren<UIInfinityScroll>()!;
        var row = show.Place("prefabs_parts/ButtonSecond", 0, 0, new(496, 60));
        row.SetActive(false);
        rows.OnSetupItem.Subscribe(item => item.itemObj.FindInChildren<Text>()!.text = $"{item.itemIndex + 1}");
        rows.CreateScrollItemList((RectTransform)row.transform, 100, 100);

        var web = show.Place("prefabs_sp_addition/WebviewManager", 960, 580);
        web.Get<WebviewManager>().Setup("https://example.org");
        web.transform.FindChild("Veil")!.sceneObject.SetActive(false);
    }

    /// <summary>The HUD as it stands over a place.</summary>
    public static void Hud(Exhibition show, CommonUIManager.SceneTitleType place)
    {
        show.Wait(static () => CommonUIManager.instance.IsAlive(), "The HUD");
        var hud = CommonUIManager.instance;
        hud.Get<Canvas>().sortingOrder = 700;
        hud.Setup(place);
        show.Wait(hud.IsFinishSetup, "The HUD's contents");
        hud.Run(hud.SetupChallengeStage());
        hud.Run(hud.SetupCookingProgress());
        hud.SetupAllCommonUI(CommonUIManager.AnimationType.In);
        if (place == CommonUIManager.SceneTitleType.WorldMap)
            hud.SetupTypeBonus(Kelvo.Glimble.Type.Dusk, 1.2f, 1.2f);
    }

    private static Sprite[] s_pictures => [.. new[] { "felt-ticket", "felt-battery", "felt-book", "felt-goods", "felt-awards", "felt-team" }
        .Select(static name => ResourceManager.instance.LoadAssetBundle<Sprite>("textures_skin", name)!)];

    private static string Common(Label label) => Exhibition.Text(DataPath.COMMON_DIALOG, label);

    private static GeneralDialog Open(Exhibition show, WindowType type, float x, float y, float scale = 0.7f) => Open(show, CreateDialog(type), x, y, scale);

    private static GeneralDialog Open(Exhibition show, GeneralDialog dialog, float x, float y, float scale)
    {
        show.Hang(dialog.sceneObject);
        dialog.SetTapBackGroundForce(true);
        dialog.SetSortingOrder(700);
        var window = (RectTransform)dialog.transform.FindChild("Window")!;
        window.anchoredPosition = new(x - 640, 360 - y);
        window.localScale = new(scale);
        dialog.SetupText(Common(Label.MsgCommonDialog_CommonDialog_010));
        var hasTwoButtons = dialog.transform.FindChild("Window/Buttons/Left") != null;
        dialog.SetupButtonText(Common(Label.MsgCommonDialog_CommonDialog_004), Common(hasTwoButtons ? Label.MsgCommonDialog_CommonDialog_005 : Label.MsgCommonDialog_CommonDialog_003));
        dialog.SetupCloseButtonText(Common(Label.MsgCommonDialog_CommonDialog_006));
        dialog.WindowIn(isCancelTapBackground: false);
        return dialog;
    }
}
