namespace Gallery;

using static Kelvo.Network.API.ApiBase;
using static Kelvo.UI.GeneralDialogWindow;

/// <summary>What hangs on each page.</summary>
internal static class Pages
{
    /// <summary>What everything else is sewn from.</summary>
    public static void Parts(Exhibition show)
    {
        show.Write("Cushions: normal, pressed, disabled, chosen", 40, 34);
        string[] buttons = ["Button", "ButtonSecond", "ButtonMain", "ButtonOrder", "ButtonClose"];
        for (var row = 0; row < buttons.Length; row++)
            for (var state = 0; state < 4; state++)
            {
                var button = show.Place($"prefabs_parts/{buttons[row]}", 106 + state * 150, 86 + row * 82, buttons[row] == "ButtonClose" ? null : new(132, 61));
                button.FindInChildren<Text>()?.text = Words.CommonDialog_Back.text;
                if (state == 1)
                    button.Get<Animator>().Play(ButtonStates.general[UIAnimation.Press]);
                var look = button.Get<ButtonLook>();
                (look.isOff, look.isChosen) = (state == 2, state == 3);
            }

        show.Write("Signs: felt on light cloth, flat elsewhere", 40, 494);
        show.Paint("cream-pill", 331, 546, 582, 60);
        show.Paint("cream-pill-face", 331, 546, 582, 60);
        show.Paint("plate-pill", 331, 636, 582, 60);
        string[] felt = ["options", "book", "awards", "team", "ticket", "battery", "goods", "life", "attack"];
        string[] flat = ["timer", "star", "bag", "boss", "lock", "check", "right", "back", "close"];
        for (var i = 0; i < felt.Length; i++)
        {
            show.Paint("felt-" + felt[i], 82 + i * 62, 548, 42, 42);
            show.Paint("sign-" + flat[i], 82 + i * 62, 636, 30, 30).color = i < 3 ? new(1, 0.78f, 0.23f) : Color.white;
        }

        show.Write("Window, hollow, gauges", 672, 34);
        show.Paint("panel", 807, 146, 270, 180);
        show.Paint("seam-window", 807, 146, 270, 180).color = new(0.92f, 0.83f, 0.68f);
        show.Paint("well", 748, 112, 100, 60);
        show.Paint("well-white", 864, 112, 100, 60).color = new(0.77f, 0.89f, 0.71f);
        show.Place("prefabs_parts/Gauge", 806, 172, new(216, 16)).Get<Slider>().value = 0.7f;
        show.Place("prefabs_parts/Gauge", 806, 200).Get<Slider>().value = 0.4f;

        show.Write("To be read", 982, 34);
        show.Paint("plate-pill", 1111, 82, 258, 50);
        show.Print("12:34", 1180, 82, 25);
        show.Place("prefabs_parts/Ribbon", 1050, 142).GetInChildren<Text>().text = Words.CommonDialog_GiftTicket.text;
        show.Paint("burst", 1200, 206, 120, 76);
        show.Print("342", 1200, 206, 46, isOverScene: true);
        show.Print("128", 1060, 206, 40, isOverScene: true);

        show.Write("Marks", 672, 282);
        string[] marks = ["badge", "badge-new", "badge-done", "switch-off", "switch-on"];
        for (var i = 0; i < marks.Length; i++)
            show.Paint(marks[i], 692 + i * 48, 326, i < 3 ? 30 : 40, i < 3 ? 30 : 24);
        show.Paint("bubble", 944, 322, 46, 58);
        show.Paint("felt-life", 944, 317, 28, 28);

        show.Write("Skill: ready, charging, off", 982, 282);
        for (var i = 0; i < 3; i++)
        {
            var skill = show.Place("prefabs_parts/SkillButton", 1020 + i * 88, 340);
            skill.transform.FindChild("Face/Picture")!.sceneObject.Get<Image>().sprite = resources.GetAsset<Sprite>("textures_skillicons", "button_skill_cabbage");
            skill.transform.FindChild("Face/Veil")!.sceneObject.Get<Image>().fillAmount = i == 1 ? 0.6f : 0;
            skill.Get<ButtonLook>().isOff = i == 2;
        }

        show.Write("Text sizes", 672, 430);
        var x = 672f;
        foreach (var size in new[] { 34, 30, 25, 21, 18, 16, 14 })
            x = show.Print($"Aa {size}", x, 470, size, isOverScene: true, isLeft: true) + 18;
        show.Print("新しい仲間  Größere Töpfe 1.240", 672, 516, 25, isOverScene: true, isLeft: true);
        show.Place("prefabs_parts/ScreenTitle", 780, 590).GetInChildren<Text>().text = Words.CommonUi_BaseCamp.text;
        show.Place("prefabs_commonui/touch_marker", 940, 600);
        show.Place("prefabs_tutorial/Canvas_guide_marker", 1040, 600).SetActive(true);
        var friend = show.Place("prefabs_parts/MemberButton", 1180, 620);
        friend.GetInChildren<Text>().text = DataPath.MONSNAME.At(7).text;
        friend.transform.FindChild("Face/Portrait/Window/Picture")!.sceneObject.Get<Image>().sprite = resources.GetAsset<Sprite>("textures_glimbleicons", "button_icon_M7");
    }

    /// <summary>Elements, states, skills, ingredients, pots and stones.</summary>
    public static void Signs(Exhibition show)
    {
        show.Place("prefabs_parts/Panel", 640, 360, new(1240, 680));
        var (x, y) = (64f, 60f);
        foreach (var (bundle, size) in new[] { ("textures_common", 44), ("textures_stone", 44), ("textures_skillicons", 34) })
        {
            foreach (var name in Bundle.Open(bundle)!.assetNames.Order())
            {
                if (resources.LoadAssetBundle<Sprite>(bundle, name) is not { } sprite)
                    continue;
                show.Paint(sprite, x, y, size, size);
                x += size + 6;
                if (x > 1220)
                    (x, y) = (64, y + size + 4);
            }
            (x, y) = (64, y + size + 8);
        }
    }

    /// <summary>The game's name in all languages, each below the upper edge of a window.</summary>
    public static void Logos(Exhibition show)
    {
        for (var language = Language.Japanese; language <= Language.ChineseTraditional; language++)
        {
            var (x, y) = (214 + ((int)language - 1) % 3 * 426, ((int)language - 1) / 3 * 240);
            show.Paint("well", x, y + 120, 420, 234);
            show.Paint(LanguageTexture.Load("textures_titlelogo", "TitleLogo", language)!, x, y + 3 + (350 / 2 - 10) * 0.6f, 652 * 0.6f, 350 * 0.6f);
        }
    }

    /// <summary>The cloths that are drawn over the screen between two scenes, and the tip that lies on them.</summary>
    public static void Fades(Exhibition show)
    {
        Hang("Wipe", 400, 650, 1);
        string[] others = ["Wipe_Achievement", "Wipe_Shop", "Wipe_Option", "Wipe_Tokkun", "Wipe_Glimble"];
        for (var i = 0; i < others.Length; i++)
            Hang(others[i], 140 + i * 250, 110, 0.17f);
        var tip = SceneObject.Copy(FadeManager.instance.transform.Child(0).sceneObject, show.wall.transform);
        tip.SetActive(true);
        tip.GetInChildren<CanvasGroup>().alpha = 1;
        var texts = tip.FindAll<Text>();
        texts[0].text = DataPath.TIPS_TEXT.At(3).text;
        texts[1].text = DataPath.TIPS_TITLE.At(3).text;

        void Hang(string name, float x, float y, float scale)
        {
            var fade = show.Place($"prefabs_fade/{name}", x, y, new(1280, 720));
            fade.transform.localScale = new(scale);
            fade.GetInChildren<CanvasGroup>().alpha = 1;
        }
    }

    /// <summary>The dialogs that the player meets most.</summary>
    public static void Dialogs(Exhibition show)
    {
        var full = Open(show, WindowType.OneButtonText, 328, 185, 1);
        full.SetupText(Words.CommonDialog_BatteryIsFull.text);
        Open(show, WindowType.TwoButtonText, 328, 500, 1).SetupText(Words.MiscSystem_ResumeAsk.text);
        var ticket = Open(show, WindowType.GiftTicketCheck, 946, 360, 1);
        ticket.SetupText(Words.CommonDialog_ChargeForTickets.text);
        ticket.SetupTicketText("×30", Words.CommonDialog_YouHave.text, "1240");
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
        award.SetupText(Words.CountSystem_GetReward.text);
        award.SetupImageCount(s_pictures[4], 5, Words.CountSystem_RewardTimes, 3);
    }

    public static void Shop(Exhibition show)
    {
        var offer = Open(show, WindowType.GiftTicketCheckTimer, 230, 360);
        offer.SetupTicketText("×50", Words.CommonDialog_YouHave.text, "1240");
        offer.SetupForGiftTicketCheckTimer("Chances", 3, Words.MiscSystem_BatteryNum, "Time", new(1, 23, 45), Words.MiscSystem_BatteryTimeNum);
        var gift = Open(show, CreateDialogFriendlyShop(FSWindowType.OneButtonTextGiftCard, true), 640, 190, 0.7f);
        gift.SetupTicketText("×30", Words.CommonDialog_GiftTicket.text, "");
        var goods = Open(show, CreateDialogFriendlyShop(FSWindowType.TwoButtonImageTextTicket, true), 640, 540, 0.7f);
        goods.SetupOneImage(s_pictures[5]);
        goods.SetupTicketText("×120", DataPath.BASE_OBJECT_DESC.At(3).text, "1240");
    }

    public static void Support(Exhibition show)
    {
        var backup = Open(show, WindowType.VerifyBackup, 230, 190);
        backup.SetupForVerifyBackup("1234 5678 9012", "KETTLE-LID-7");
        Open(show, WindowType.PreviousSupport, 230, 540).SetupForPreviousSupport();
        Open(show, WindowType.NowConnecting, 640, 150);
        Open(show, WindowType.OneButtonTextL, 760, 480).SetupText(Words.Option_PlaceDidNotOpen.text);
    }

    /// <summary>One of each kind, and what the player reads when there is no room for tickets or a stone.</summary>
    public static void Gifts(Exhibition show)
    {
        (int category, bool isWaiting)[] gifts = [(1, false), (2, false), (3, false), (4, false), (5, false), (6, false), (1, true), (6, true)];
        for (var i = 0; i < gifts.Length; i++)
        {
            var gift = new SupportGift { category = gifts[i].category, item = gifts[i].category == 5 ? 0 : 3, count = 5 };
            var window = Open(show, WindowType.OneButtonImageText, 220 + i % 3 * 420, 122 + i / 3 * 238, 0.55f);
            window.SetupText(gifts[i].isWaiting ? gift.DescribeLackOfRoom()! : gift.Describe());
            window.SetupOneImage(gift.LoadPicture());
        }
    }

    public static void Guide(Exhibition show)
    {
        var guide = Open(show, WindowType.TutorialImageText, 350, 360, 0.8f);
        guide.SetHowToPage(2, 3, DataPath.HOWTOPLAY_TOPIC.At(9).text, DataPath.HOWTOPLAY.At(9).text, LanguageTexture.Load("textures_tutorial", "Tutorial_3_1", messages.language));
        var clear = Open(show, WindowType.LayerClearImageText, 980, 360);
        clear.SetupTitleText(DataPath.TREASURE_GET.At(0).text);
        clear.SetupText(DataPath.TREASURE_GET.At(1).text);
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
            item.itemObj.GetInChildren<Text>(includeInactive: true).text = $"{item.itemIndex + 1}";
            item.itemObj.SetActive(item.itemIndex < 290);
        });
        show.Hang(pages.sceneObject).Get<UIPageScroll>().Run(pages.CreateScrollItemList(cell, 290));
        show.Run(20);
        pages.ActivateButtonWithBroadcast();

        show.Place("prefabs_parts/Panel", 960, 250, new(540, 400));
        var rows = show.Place("prefabs_parts/ScrollList", 960, 250, new(500, 360)).GetInChildren<UIInfinityScroll>();
        var row = show.Place("prefabs_parts/ButtonSecond", 0, 0, new(496, 60));
        row.SetActive(false);
        rows.OnSetupItem.Subscribe(item => item.itemObj.GetInChildren<Text>().text = $"{item.itemIndex + 1}");
        rows.CreateScrollItemList((RectTransform)row.transform, 100, 100);

        var web = show.Place("prefabs_sp_addition/WebviewManager", 960, 580);
        web.Get<WebviewManager>().Setup("https://example.org");
        web.transform.FindChild("Veil")!.sceneObject.SetActive(false);
    }

    /// <summary>The HUD as it stands over a place.</summary>
    public static void Hud(Exhibition show, CommonUIManager.SceneTitleType place)
    {
        show.Wait(static () => hud.IsAlive(), "The HUD");
        hud.Get<Canvas>().sortingOrder = 700;
        hud.Setup(place);
        show.Wait(hud.IsFinishSetup, "The HUD's contents");
        hud.Run(hud.SetupChallengeStage());
        hud.Run(hud.SetupCookingProgress());
        hud.SetupAllCommonUI(CommonUIManager.AnimationType.In);
        if (place == CommonUIManager.SceneTitleType.WorldMap)
            hud.SetupTypeBonus(Element.Dusk, 1.2f, 1.2f);
    }

    /// <summary>A scene as the player comes to it.</summary>
    public static void Visit(Exhibition show, string scene)
    {
        show.wall.SetActive(false);
        hub.titleLogoController.Destroy();
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33); // no guides
        scenes.Next(scene, FadeType.Wipe, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, 1);
        show.Run(30);
        show.Wait(() => Scenes.Find(scene) is { isLoaded: true } && scenes is { isSceneChangeRunning: false }, scene);
        show.Run(200);
    }

    /// <summary>For players who have made a copy of their game before.</summary>
    public static void BackupAgain(Exhibition show)
    {
        Visit(show, ScenePath.OPTION_SP_DATABACKUP);
        foreach (var steps in new[] { server.RequestRegisterBackupID("Brim2026", static _ => ApiCallbackRet.FINISH), server.RequestPostBackupData(static _ => ApiCallbackRet.FINISH) })
        {
            var asking = StepRunner.Start(steps);
            show.Wait(() => asking.isDone, "The server");
        }
        Visit(show, ScenePath.OPTION_SP_DATABACKUP);
    }

    /// <summary>The HUD with everything going on at once.</summary>
    public static void Busy(Exhibition show)
    {
        (save.misc.battery, save.misc.fsGiftTicketNum) = (1, 1240);
        (save.battleData.aroundCount, hub.battleData.challengeStageCount) = (7, -1);
        for (var i = 0; i < 3; i++)
        {
            save.cook.OpenPot(i);
            var pot = save.visitCharacter.GetCookingPot(i);
            pot.SetVisitData(1, 1, i, 3);
            pot.ChangeState(i == 0 ? SaveCookingPot.CookingPotState.Finish : SaveCookingPot.CookingPotState.Cooking);
            pot.PlusProgress();
        }
        Hud(show, CommonUIManager.SceneTitleType.WorldMap);
    }

    /// <summary>What the screens of a menu stand on.</summary>
    public static void Menu(Exhibition show)
    {
        show.Place("prefabs_parts/MenuGround", 640, 360, new(1288, 728));
        var title = (RectTransform)show.Place("prefabs_parts/ScreenTitle", 0, 0).transform;
        (title.anchorMin, title.anchorMax, title.pivot, title.anchoredPosition) = (new(0, 1), new(0, 1), new(0, 1), new(24, 8));
        title.sceneObject.GetInChildren<Text>().text = Words.CommonUi_Team.text;
        show.Place("prefabs_parts/ButtonSign", 1224, 42);
        show.Place("prefabs_parts/Panel", 956, 391, new(600, 598));
        for (var i = 0; i < 20; i++)
        {
            var friend = show.Place("prefabs_parts/CreatureCell", 730 + i % 5 * 113, 158 + i / 5 * 112);
            friend.GetInChildren<Text>().text = $"{40 - i}";
            friend.transform.FindChild("Face/Window/Picture")!.sceneObject.Get<Image>().sprite = resources.LoadAssetBundle<Sprite>("textures_glimbleicons", $"button_icon_M{i + 1}");
            friend.transform.FindChild("New")!.sceneObject.SetActive(i is 4 or 9);
            friend.Get<ButtonLook>().isChosen = i == 6;
        }
    }

    private static Sprite[] s_pictures => [.. new[] { "felt-ticket", "felt-battery", "felt-book", "felt-goods", "felt-awards", "felt-team" }
        .Select(static name => resources.GetAsset<Sprite>("textures_skin", name))];

    private static GeneralDialog Open(Exhibition show, WindowType type, float x, float y, float scale = 0.7f) => Open(show, CreateDialog(type), x, y, scale);

    private static GeneralDialog Open(Exhibition show, GeneralDialog dialog, float x, float y, float scale)
    {
        show.Hang(dialog.sceneObject);
        dialog.SetTapBackGroundForce(true);
        dialog.SetSortingOrder(700);
        var window = (RectTransform)dialog.transform.FindChild("Window")!;
        window.anchoredPosition = new(x - 640, 360 - y);
        window.localScale = new(show.isLifeSize ? 1 : scale);
        dialog.SetupText(Words.CommonDialog_BatteryIsFull.text);
        var hasTwoButtons = dialog.transform.FindChild("Window/Buttons/Left") != null;
        dialog.SetupButtonText(Words.CommonDialog_Yes.text, (hasTwoButtons ? Words.CommonDialog_No : Words.CommonDialog_Ok).text);
        dialog.SetupCloseButtonText(Words.CommonDialog_Close.text);
        dialog.WindowIn(isCancelTapBackground: false);
        return dialog;
    }
}
