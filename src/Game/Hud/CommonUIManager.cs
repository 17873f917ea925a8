namespace Kelvo.UI;

/// <summary>
/// What stands on the screen at the camp and on the map: menus, the team, the way to the other place, battery and tickets, the
/// place's name, and how near the next bonus stage is. It outlives scenes; each fills it anew and has its parts come and go.
/// </summary>
public sealed class CommonUIManager : SingletonMonoBehaviourBase<CommonUIManager>
{
    /// <summary>Until this lesson nothing calls for attention.</summary>
    private const TutorialSeq FIRST_BADGES = TutorialSeq.Seq_4100_Event_Battle;

    public enum UIType { UnderLeft, UnderCenter, UnderRight, BatteryGift, SceneTitle, ChallengeStage }
    public enum AnimationType { In, Out, SpecialIn, SpecialOut, StartBattle }
    public enum ButtonUIType { Option, Library, Achievement, CustomTeam, TeamMember1, TeamMember2, TeamMember3, MainScene, GiftTicket, Battery }
    public enum SceneTitleType { BaseCamp, WorldMap, Cooking, GoodsMenu, Library }
    public enum UILayer { Default, NotPress, Length }
    public enum PrefabMenuType { Option, Zukan, Achievement }

    private static readonly UIType[] s_allParts = Enum.GetValues<UIType>();

    /// <summary>Their ends are waited for. The gauge of the bonus stage may take its time.</summary>
    private static readonly UIType[] s_awaitedParts = [UIType.UnderLeft, UIType.UnderCenter, UIType.UnderRight, UIType.BatteryGift, UIType.SceneTitle];

    private static readonly Dictionary<UIAnimation, int> s_badgeStates = new()
    {
        [UIAnimation.In] = Crc32.Of("badge_in"),
        [UIAnimation.Out] = 0,
    };

    [Authored] private UnderButton m_underButton;
    [Authored] private BatteryGiftTicket m_batteryGiftTicket;
    [Authored] private SceneTitle m_sceneTitle;
    [Authored] private ChallengeStage m_challengeStage;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length, UIAnimatorManagerAccessor.RegistType.Static);
    private readonly Subject<Unit> m_startPrefabMenu = new();
    private readonly Subject<Unit> m_endPrefabMenu = new();
    private HudBattery m_battery;
    private HudChallengeGauge m_challengeGauge;
    private SceneTitleType m_sceneTitleType;
    private bool m_isFinishSetup;
    private bool m_isKeepNext;
    private bool m_isPrefabMenuRunning;
    private bool m_isTimeSubscribed;

    public Observable<Unit> OnStartPrefabMenu => m_startPrefabMenu;
    public Observable<Unit> OnEndPrefabMenu => m_endPrefabMenu;
    public UIAnimatorManager uiAnimatorManager => m_uiAnimatorManager;

    private LeftButtonParam left => m_underButton.leftButtonParam;
    private CenterButtonParam center => m_underButton.centerButtonParam;
    private RightButtonParam right => m_underButton.rightButtonParam;
    private GiftTicketParam ticket => m_batteryGiftTicket.batteryGiftTicketParam.giftTicketParam;
    private ButtonParam[] memberButtons => [center.teamMemberButton_1, center.teamMemberButton_2, center.teamMemberButton_3];

    /// <summary>The parts in the order of their values.</summary>
    private UIAnimator[] windows =>
    [
        left.mainWindow, center.mainWindow, right.mainWindow, m_batteryGiftTicket.batteryGiftTicketParam.mainWindow,
        m_sceneTitle.sceneTitleParam.mainWindow, m_challengeStage.challengeStageParam.mainWindow,
    ];

    // ---- Once

    public void Initialize()
    {
        m_battery = new(this, m_batteryGiftTicket.batteryGiftTicketParam.batteryParam);
        m_challengeGauge = new(this, m_challengeStage.challengeStageParam);
        foreach (var window in windows)
            Add(window, ButtonStates.hud);
        foreach (var badge in new[] { left.unlockAchieveBadge, ticket.giftTicketBadge })
            Add(badge, s_badgeStates);
        foreach (var button in Enum.GetValues<ButtonUIType>())
        {
            Add(GetButton(button), ButtonStates.general);
            GetButton(button).RegistButtonAnimation();
            GetButton(button).OnSubmit.Subscribe(_ => Submit(button)).AddTo(this);
        }
        m_uiAnimatorManager.BeginAt((int)UILayer.Default, GetButton(ButtonUIType.MainScene));
        m_startPrefabMenu.Subscribe(_ => m_isPrefabMenuRunning = true).AddTo(this);
        SceneChanger.leaving.Subscribe(_ => OnSceneChange()).AddTo(this);
        m_endPrefabMenu.Subscribe(_ => m_isPrefabMenuRunning = false).AddTo(this);
        sceneObject.SetActive(false);
        Scenes.Keep(sceneObject);
    }

    private void Add(UIAnimator element, Dictionary<UIAnimation, int> states)
    {
        element.Initialize(states);
        m_uiAnimatorManager.Regist((int)UILayer.Default, element);
    }

    private UIAnimator GetButton(ButtonUIType type) => type switch
    {
        ButtonUIType.Option => left.optionButton.button,
        ButtonUIType.Library => left.libraryButton.button,
        ButtonUIType.Achievement => left.achievementButton.button,
        ButtonUIType.CustomTeam => center.customTeamButton.button,
        ButtonUIType.MainScene => right.mainSceneButton.button,
        ButtonUIType.GiftTicket => ticket.giftTicketButton,
        ButtonUIType.Battery => m_batteryGiftTicket.batteryGiftTicketParam.batteryParam.batteryButton,
        _ => memberButtons[type - ButtonUIType.TeamMember1].button,
    };

    /// <summary>The change of scene hides it, unless its own button has asked for the change between camp and map.</summary>
    public void OnSceneChange()
    {
        if (!m_isKeepNext)
            sceneObject.SetActive(false);
        m_isKeepNext = false;
        m_isPrefabMenuRunning = false; // a menu that was open goes with its scene
    }

    // ---- Buttons

    private void Submit(ButtonUIType button)
    {
        switch (button)
        {
            case ButtonUIType.Option:
                StartPrefabMenu(PrefabMenuType.Option);
                break;
            case ButtonUIType.Library:
                StartPrefabMenu(PrefabMenuType.Zukan);
                break;
            case ButtonUIType.Achievement:
                scenes.Next(ScenePath.ACHIEVEMENT_ACHIEVEMENT, FadeType.Wipe_Achievement);
                break;
            case ButtonUIType.CustomTeam:
                scenes.Next(ScenePath.CUSTOMTEAM_CUSTOMTEAM, FadeType.Wipe_Glimble);
                break;
            case ButtonUIType.MainScene:
                m_uiAnimatorManager.DeactivateButtonAll(); // it still moves: a story at the other end sends it away
                m_isKeepNext = true;
                scenes.Next(m_sceneTitleType == SceneTitleType.BaseCamp ? ScenePath.WORLDMAP_WORLDMAP : ScenePath.BASECAMP_BASECAMP, FadeType.Wipe);
                break;
            case ButtonUIType.GiftTicket:
                scenes.Next(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP, FadeType.Wipe_Shop);
                break;
            case ButtonUIType.Battery:
                m_battery.TryShowCheckUseTicket();
                break;
            default:
                ChangeSceneCustomGlimble(save.battleData.selectFormationData.memberDatas[button - ButtonUIType.TeamMember1]);
                break;
        }
    }

    public void ChangeSceneCustomGlimble(TeamMember member)
    {
        if (member.isEmpty)
            return;
        hub.customMonsterGameData.SetSelectMonsterID(save.characterStorage, member.storageIndex);
        scenes.Next(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER, FadeType.Wipe_Glimble);
    }

    public void StartPrefabMenu(PrefabMenuType type)
    {
        if (m_isPrefabMenuRunning)
            return;
        if (type == PrefabMenuType.Option)
            scenes.Next(ScenePath.OPTION_OPTION, FadeType.Wipe_Option);
        if (type != PrefabMenuType.Zukan)
            return;
        m_startPrefabMenu.OnNext(Unit.Default);
        Run(ZukanMenuComponent.StartZukanMenuCoroutine(m_endPrefabMenu));
    }

    public void ActivateWithBroadcast() => m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Default);
    public void ActivateButtonWithBroadcast() => m_uiAnimatorManager.ActivateButtonWithBroadcast((int)UILayer.Default);
    public void DeactivateButtonAll() => m_uiAnimatorManager.DeactivateButtonAll();

    // ---- Lessons

    /// <summary>The lessons have come to another step.</summary>
    public void ChangeButtonInterruptBroadcast() => m_uiAnimatorManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());

    public void InitializeTutorial(ButtonUIType type, UIAnimator.ButtonInterrupt.UseData useData) => GetButton(type).SetupButtonInterrupt(useData);

    public void SetTarget(TutorialGuideMarker marker, ButtonUIType type) => marker.SetTarget(type switch
    {
        ButtonUIType.CustomTeam => center.tutorialGuideMarker_Team,
        ButtonUIType.TeamMember2 => center.tutorialGuideMarker_2,
        ButtonUIType.MainScene => right.tutorialGuideMarker,
        ButtonUIType.GiftTicket => ticket.tutorialGuideMarker,
        _ => null,
    });

    public void SetActiveTarget(TutorialGuideMarker marker, bool isActive) => marker.SetActive(isActive);

    // ---- Contents

    /// <summary>Shows the HUD object and fills it for a scene; its parts appear when they are asked to come in.</summary>
    public void Setup(SceneTitleType sceneTitleType)
    {
        m_isFinishSetup = false;
        sceneObject.SetActive(true);
        Run(SetupCoroutine(sceneTitleType));
    }

    /// <summary>It has come, or is coming, and nobody has sent it away since. The scene's name comes and goes by itself.</summary>
    public bool isShown { get; private set; }

    public bool IsFinishSetup() => m_isFinishSetup;

    private async Flow SetupCoroutine(SceneTitleType sceneTitleType)
    {
        // Spread over some frames, since the scene has much else to do in the first one.
        await Step.nextFrame;
        SetupText(sceneTitleType);
        await Step.nextFrame;
        SetupFormation();
        if (!m_isTimeSubscribed)
        {
            m_isTimeSubscribed = true;
            TimeManager.instance.onDiffSecond.Subscribe(_ =>
            {
                m_battery.Refresh();
                SetupGiftTicketUI();
                SetupBatteryTimeUI();
            }).AddTo(this);
        }
        m_isFinishSetup = true;
    }

    private void SetupText(SceneTitleType sceneTitleType)
    {
        Write(left.optionButton, Words.CommonUi_Options);
        Write(left.libraryButton, Words.CommonUi_Book);
        Write(left.achievementButton, Words.CommonUi_Awards);
        Write(center.customTeamButton, Words.CommonUi_Team);
        center.teamPowerParam.titleText.text = Words.GlimStatus_TeamPowerTitle.text;
        center.teamPowerParam.valueText.text = Words.GlimStatus_TeamPower.With(Calculator.CalculateGlimblePower(HudTeam.Load(), hub.achievementSaveAccessor), 5);

        Write(right.mainSceneButton, sceneTitleType == SceneTitleType.BaseCamp ? Words.CommonUi_ToWorldMap : Words.CommonUi_ToBaseCamp);
        HideTypeBonus();
        right.basecampImage.sceneObject.SetActive(sceneTitleType == SceneTitleType.BaseCamp);
        right.worldmapImage.sceneObject.SetActive(sceneTitleType == SceneTitleType.WorldMap);

        if (ticket.giftTicketTitleText is { } title)
            title.text = Words.MiscSystem_GiftTicketTitle.text;
        SetupBatteryUI(isPlaySlider: false);
        SetupGiftTicketUI();
        SetupBatteryTimeUI();
        SetSceneTitle(sceneTitleType);
    }

    private void SetupFormation()
    {
        var members = save.battleData.selectFormationData.memberDatas;
        foreach (var (button, member) in memberButtons.Zip(members))
        {
            var creature = member.isEmpty ? null : save.characterStorage.GetData(member.storageIndex);
            if (creature != null)
            {
                button.buttonText.text = creature.GetName();
                button.buttonImage?.sprite = GlimbleDataManager.LoadIconSprite((MonsterNo)creature.monsterNo);
            }
            button.buttonText.sceneObject.SetActive(creature != null);
            button.buttonImage?.sceneObject.SetActive(creature != null);
        }
    }

    public void SetSceneTitle(SceneTitleType sceneTitleType)
    {
        m_sceneTitleType = sceneTitleType;
        var title = m_sceneTitle.sceneTitleParam;
        title.sceneName.text = sceneTitleType switch
        {
            SceneTitleType.BaseCamp => Words.CommonUi_BaseCamp.text,
            SceneTitleType.WorldMap => Words.CommonUi_WorldMap.text,
            SceneTitleType.Cooking => Words.Cook_Cooking.text,
            SceneTitleType.GoodsMenu => Words.Basecamp_Goods.text,
            SceneTitleType.Library => Words.Zukan_Title.text,
            _ => "",
        };
        Image[] icons = [title.basecampIcon, title.worldmapIcon, title.cookingIcon, title.goodsMenuIcon, title.libraryIcon];
        for (var i = 0; i < icons.Length; i++)
            icons[i].sceneObject.SetActive(i == (int)sceneTitleType);
    }

    private static bool hasBadges => TutorialProgress.GetSeq() >= FIRST_BADGES;

    public void SetupCommonBadge()
    {
        left.unlockAchieveBadge.sceneObject.SetActive(hasBadges && hub.achievementDataSet.CanReceiveAny(save.flagWork));
        SetupTicketBadge();
    }

    private void SetupTicketBadge() => ticket.giftTicketBadge.sceneObject.SetActive(hasBadges && hub.dlcManager.CanGetOneDay());

    /// <summary>The pots that cook meanwhile, on the way back to the camp.</summary>
    public async Flow SetupCookingProgress()
    {
        right.potPlate?.SetActive(m_sceneTitleType == SceneTitleType.WorldMap);
        for (var i = 0; i < right.cookingProgressParams.Length; i++)
        {
            var shown = right.cookingProgressParams[i];
            if (m_sceneTitleType != SceneTitleType.WorldMap)
            {
                shown.potObj.SetActive(false);
                continue;
            }
            var pot = save.visitCharacter.GetCookingPot(i);
            var isEmpty = pot.state == SaveCookingPot.CookingPotState.None;
            var isDone = pot.state is SaveCookingPot.CookingPotState.Finish or SaveCookingPot.CookingPotState.Idle || pot.GetProgress(isSaveProgress: false) >= pot.cookTime;
            shown.potObj.SetActive(save.cook.IsOpenPot(i));
            shown.potEffectObj.SetActive(!isEmpty);
            shown.potEffectProgressObj.sceneObject.SetActive(!isDone);
            shown.potEffectProgressObj.fillAmount = pot.cookTime > 0 ? (float)pot.GetProgress(isSaveProgress: false) / pot.cookTime : 0;
            shown.potEffectFinishObj.sceneObject.SetActive(isDone);
            if (!save.cook.IsOpenPot(i))
                continue;
            var picture = isEmpty ? "Item_Pot_blank" : hub.cookVolumeDataSet.GetData(pot.rankID)?.uiPath ?? "";
            var request = resources.LoadAssetBundleAsync<Sprite>("textures_common", picture);
            await Step.Until(() => request.isDone);
            shown.potIconImage.sprite = request.asset as Sprite;
        }
    }

    /// <summary>Shows what a place adds to the power of those it favours.</summary>
    public void SetupTypeBonus(Element type, float atkRatio, float hpRatio)
    {
        var bonus = HudTeam.CalculateTypeBonus(HudTeam.Load(), type, atkRatio, hpRatio);
        var shown = center.teamPowerParam;
        shown.typeBonusObj.SetActive(bonus > 0);
        shown.typeBonusTitleText.text = Words.Worldmap_ElementBonus.text;
        shown.typeBonusValueText.text = Words.GlimStatus_Plus.With(bonus, 5);
    }

    /// <summary>Until a place is chosen.</summary>
    public void HideTypeBonus() => center.teamPowerParam.typeBonusObj.SetActive(false);

    // ---- Battery, tickets, bonus stage

    public void SetupBatteryUI(bool isPlaySlider) => m_battery.SetupBatteryUI(save.misc.battery, isPlaySlider);

    /// <summary>Shows a charge that is not stored yet, such as the one that an expedition leaves.</summary>
    public void SetupBatteryUI(int currentBattery, bool isPlaySlider, Action? callback = null) => m_battery.SetupBatteryUI(currentBattery, isPlaySlider, callback);

    public void SetupBatteryTimeUI() => m_battery.SetupBatteryTimeUI();

    /// <summary>Offers a full charge for gift tickets, as a tap on the battery does.</summary>
    public void OfferBattery() => m_battery.TryShowCheckUseTicket();

    public void SetupGiftTicketUI()
    {
        SetupTicketBadge();
        ticket.giftTicketCountText.text = Words.MiscSystem_GiftTicketNum.With(save.misc.fsGiftTicketNum, 5);
    }

    public Flow SetupChallengeStage() => m_challengeGauge.Setup();
    public Flow PlayChallengeStage() => m_challengeGauge.Play();

    // ---- Coming and going

    public void PlayInAnimation(UIType type) => Play(type, AnimationType.In);
    public void PlayOutAnimation(UIType type) => Play(type, AnimationType.Out);
    public void PlaySpecialInAnimation(UIType type) => Play(type, AnimationType.SpecialIn);
    public void PlaySpecialOutAnimation(UIType type) => Play(type, AnimationType.SpecialOut);
    public void PlayStartBattleAnimation(UIType type) => Play(type, AnimationType.StartBattle);
    public bool IsFinish(UIType type) => windows[(int)type].IsFinish();

    private void Play(UIType part, AnimationType type)
    {
        var window = windows[(int)part];
        if (type is AnimationType.In or AnimationType.SpecialIn)
            window.sceneObject.SetActive(true);
        switch (type)
        {
            case AnimationType.In: window.ComeIn(); break;
            case AnimationType.Out: window.GoOut(); break;
            case AnimationType.SpecialIn: window.PlaySpecialInAnimation(); break;
            case AnimationType.SpecialOut: window.PlaySpecialOutAnimation(); break;
            case AnimationType.StartBattle: window.PlayStartBattleAnimation(); break;
        }
    }

    public void SetupCommonUI(IReadOnlyCollection<UIType> uiTypeList, AnimationType type, Action? callback = null) =>
        Run(SetupCommonUICoroutine(uiTypeList, type, callback));

    /// <summary>Moves some parts and waits until all have come to rest.</summary>
    public async Flow SetupCommonUICoroutine(IReadOnlyCollection<UIType>? uiTypeList, AnimationType type, Action? callback = null)
    {
        SetupCommonBadge();
        if (uiTypeList == null)
            return;
        if (uiTypeList.Contains(UIType.UnderCenter))
            isShown = type is AnimationType.In or AnimationType.SpecialIn;
        foreach (var part in s_allParts)
            if (uiTypeList.Contains(part))
                Play(part, type);
        await Step.UntilNextFrame(() => Array.TrueForAll(s_awaitedParts, IsFinish));
        callback?.Invoke();
    }

    /// <summary>Only the name of the screen stays: a menu of the camp takes the place of the rest.</summary>
    public Flow MakeRoom() => SetupCommonUICoroutine([.. s_allParts.Where(static part => part != UIType.SceneTitle)], AnimationType.Out);

    /// <summary>Moves everything without waiting; at the camp its own button goes along.</summary>
    public void SetupAllCommonUI(AnimationType type, Action? callback = null)
    {
        if (m_sceneTitleType == SceneTitleType.BaseCamp)
            Run(MoveGoodsButton(type));
        SetupCommonUI(s_allParts, type, callback);
    }

    /// <summary>The same for a sequence that goes on when everything has come to rest.</summary>
    public async Flow SetupAllCommonUICoroutine(AnimationType type, Action? callback = null)
    {
        if (m_sceneTitleType != SceneTitleType.WorldMap)
            await MoveGoodsButton(type);
        await SetupCommonUICoroutine(s_allParts, type, callback);
    }

    private static async Flow MoveGoodsButton(AnimationType type)
    {
        if (type is AnimationType.In or AnimationType.Out && BaseCampGoodsManager.instance is { } goods)
            await goods.PlayGoodsMenuButton(type == AnimationType.In);
    }

    private static void Write(ButtonParam button, Words words) => button.buttonText.text = words.text;
}
