namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>
/// What a tap on a pot does: fills an empty one, finishes a dish at once for tickets, or serves one that is done and brings its guests
/// to the camp.
/// </summary>
public sealed class BaseCampCookingManager : SingletonMonoBehaviourBase<BaseCampCookingManager>
{
    /// <summary>Then one sees who stands in it.</summary>
    private const float STEAM_THINS_SECONDS = 0.5f;

    [Authored] private float m_zoomDistance = 50;
    [Authored] private float m_cookingPotFocusTime = 0.3f;
    [Authored] private float m_glimbleFocusTime = 0.6f;
    [Authored] private Vector3 m_cookingPotFocusOffset = new(0, 2, 0);

    /// <summary>There from <see cref="CreateMenu"/> on.</summary>
    public BaseCampCookingMenu cookingMenu { get; private set; }

    public async Flow Initialize()
    {
        scenes.OnSceneChange.Subscribe(_ =>
        {
            if (cookingMenu.IsAlive())
                Destroy(cookingMenu.sceneObject);
        }).AddTo(this);
        await Step.nextFrame;
    }

    public async Flow CreateMenu()
    {
        if (!cookingMenu.IsAlive())
            cookingMenu = await BaseCampCookingMenu.Create();
    }

    /// <returns>Whether the pot answers.</returns>
    public bool OnTapPot(BaseCampCookingPot pot)
    {
        Flow? answer = pot.CurrentStateType switch
        {
            BaseCampCookingPot.StateType.Blank => StartCookingUI(pot),
            BaseCampCookingPot.StateType.Cooking => ShowCheckShortCutCooking(pot),
            BaseCampCookingPot.StateType.FinishCooking => PlayVisitState(pot),
            _ => null,
        };
        if (answer != null)
            Run(answer);
        return answer != null;
    }

    public async Flow StartCookingUI(BaseCampCookingPot selectPot)
    {
        using var hold = Controls.Hold(this);
        await CreateMenu();
        cookingMenu.Setup(selectPot);
        await cookingMenu.PlayInCookingUI(true);
    }

    // ---- A dish at once, for tickets

    public async Flow ShowCheckShortCutCooking(BaseCampCookingPot pot)
    {
        var record = pot.dish;
        var remaining = record.GetProgressMax() - record.GetProgress(isSaveProgress: false);
        var tickets = (int)(remaining * camp.MiscData.cooking.ticketCoef);
        if (TutorialProgress.Equal(TutorialSeq.Seq_2700_Guide_BaseCamp))
        {
            camp.Misc.UpdateFsGiftTicket(tickets); // the first one is a present
            TutorialProgress.Progress();
            await ui.StartTutorial();
        }
        using var hold = Controls.Hold(this);
        var pays = false;
        var question = Words.Basecamp_FinishForTickets.With(remaining, 1);
        await ui.ShowCheckUseTicket(question, texts.YesText, texts.NoText, tickets, () => pays = true, () => pays = false, isCancelTapBackground: false);
        if (pays && UseTicket(tickets))
        {
            KPIManager.SendGiftTicketSpendByCook(tickets);
            await FinishAtOnce(pot);
        }
        else if (pays)
            await ui.ShowOneButtonDialog(texts.GiftTicketEmpty, texts.CloseText, null, isCancelTapBackground: true);
    }

    private async Flow FinishAtOnce(BaseCampCookingPot pot)
    {
        hud.SetupGiftTicketUI();
        if (TutorialProgress.GetNow() is TutorialSeq.Seq_2900_Guide_BaseCamp or TutorialSeq.Seq_3650_Guide_BaseCamp)
        {
            TutorialProgress.Progress();
            ui.Run(ui.StartTutorial());
        }
        EventID.Play_SE_BASE_BUY.Post();
        await pot.ChangeState(BaseCampCookingPot.StateType.FinishCooking, isSetup: true);
    }

    public bool UseTicket(int useTicketCount) => camp.Misc.UpdateFsGiftTicket(-useTicketCount) == SavedMisc.ResultFsGiftTicket.Success;

    // ---- A dish is served

    public async Flow PlayVisitState(BaseCampCookingPot pot)
    {
        using var hold = Controls.Hold(this);
        pots.SetActiveCookingPotUI(false);
        var record = pot.dish;
        Invite(pot.CookingPotGroupIndex, record);

        var cook = camp.SaveData.cook;
        var isNewRecipe = !cook.IsOpenRecipe(record.recipeID);
        cook.OpenRecipe(record.recipeID);
        hub.achievementSaveAccessor.IncrementCook(record.rankID);
        KPIManager.SendCookEvent(record.rankID);
        KPIManager.SendPotCount(cook.GetOpenCount());
        await pot.ChangeState(BaseCampCookingPot.StateType.Idle, isSetup: false); // stores all of it
        await hud.SetupAllCommonUICoroutine(CommonUIManager.AnimationType.Out);

        field.ClearViewOf(pot);
        await Step.Callback(done => field.ZoomCamera(pot.transform.position + m_cookingPotFocusOffset, done, m_zoomDistance));
        await Step.Seconds(m_cookingPotFocusTime);
        EventID.Play_SE_BASE_COOK_OPEN.Post();
        EventID.Play_ME_COOKING.Post();
        Run(pot.ChangeState(BaseCampCookingPot.StateType.OpenPot, isSetup: true));
        await BaseCampCookingFinishManager.ShowFinishCookingUI(pot, isNewRecipe);
    }

    private static void Invite(int group, SaveCookingPot dish)
    {
        if (TutorialProgress.IsFinished())
        {
            var (recipe, volume) = (camp.CookRecipeDataSet.GetRecipe(dish.recipeID), camp.CookVolumeDataSet.GetVolume(dish.rankID));
            Visit.Visit.LotteryCook(group, recipe, volume, dish.rarityID, dish.rankID, hub.visitTables, camp.SaveData);
            return;
        }
        var firstGuests = new Asset<SelectGlimbleParameterSet>("prefabs_intro/VisitGlimbleParameterSet").Load();
        foreach (var guest in firstGuests.Create(camp.GlimbleDataManager))
            camp.VisitCharacter.Add(VisitCharacter.VisitType.Tutorial, 0, guest);
        ui.SetActiveGuideMarker(false);
    }

    /// <summary>The guests arrive in a cloud of steam; the first of them is welcomed.</summary>
    public async Flow PlayVisitStateLatter(BaseCampCookingPot pot)
    {
        var (steam, come) = (new Asset<Template>("prefabs_basecamp/CanvasFade_cook"), new Asset<Template>("prefabs_basecamp/CanvasFade_glimble_come"));
        await Step.All(steam.Prepare(), come.Prepare());
        SceneObject[] curtains = [SceneObject.Copy(steam.Load()), SceneObject.Copy(come.Load())];
        var smoke = Prepare(curtains[0], Crc32.Of("steam_in"), Crc32.Of("steam_out"));
        var arrival = Prepare(curtains[1], Crc32.Of("arrival_in"), Crc32.Of("arrival_out"));

        await Arrive(pot, smoke, arrival);
        await SetTheCamp(pot);
        var guests = TutorialProgress.IsFinished() ? field.GetVisitCharacter(pot.CookingPotGroupIndex) : field.GetVisitTutorialCharacter();
        smoke.PlayOutAnimation();
        arrival.sceneObject.SetActive(false);
        if (guests is [var first, ..])
        {
            first.ChangeFocus(true);
            EventID.Play_SE_BASE_GLIM_ICON_POPUP.Post(STEAM_THINS_SECONDS);
            await Step.Callback(done => field.ZoomCameraCharacter(first, done));
        }
        await Step.Seconds(m_glimbleFocusTime);
        await Step.nextFrame;
        await Step.Until(() => smoke.IsFinish());
        foreach (var curtain in curtains)
            Destroy(curtain);
        if (guests is [var guest, ..])
            await Welcome(guest);
        else
            await SendNobodyHome(pot);
    }

    /// <summary>Steam fills the camp, and shadows come through it. It stays until the camp is ready.</summary>
    private static async Flow Arrive(BaseCampCookingPot pot, UIAnimator smoke, UIAnimator arrival)
    {
        EventID.Play_SE_BASE_COOK_SMOKE.Post();
        smoke.sceneObject.SetActive(true);
        smoke.PlayInAnimation();
        await Step.UntilNextFrame(() => smoke.IsFinish());
        field.DestroyAllGlimble();
        field.ResetCamera(null);
        await pots.PlayOutAnimation();

        field.SetActiveEffect(true);
        arrival.sceneObject.SetActive(true);
        arrival.PlayInAnimation();
        smoke.PlayOutAnimation();
        await field.StartVisitEffect(pot.CookingPotGroupIndex);
        arrival.PlayOutAnimation();
        smoke.PlayInAnimation();
        await Step.UntilNextFrame(() => arrival.IsFinish() && smoke.IsFinish());
    }

    /// <summary>The pot is empty again, and everybody has a place.</summary>
    private static async Flow SetTheCamp(BaseCampCookingPot pot)
    {
        await pot.ChangeState(BaseCampCookingPot.StateType.Idle, isSetup: true);
        // Nothing waits behind the steam that can just as well be seen while it thins.
        hud.SetupAllCommonUI(CommonUIManager.AnimationType.In);
        pots.PlayInAnimation();
        await Step.nextFrame;
        field.SetActiveEffect(false);
        await field.InitializeCharacter();
        field.SetActiveCookingVisitIcon(false, pot.CookingPotGroupIndex);
        await field.InitializeGroupAction();
    }

    private static UIAnimator Prepare(SceneObject curtain, int stateIn, int stateOut)
    {
        var panel = curtain.GetInChildren<UIAnimator>(includeInactive: true);
        panel.Initialize(new Dictionary<UIAnimation, int> { [UIAnimation.In] = stateIn, [UIAnimation.Out] = stateOut });
        panel.sceneObject.SetActive(false);
        return panel;
    }

    /// <summary>The camera goes to a guest, and its window opens.</summary>
    internal static async Flow Welcome(BaseCampCharacter guest)
    {
        using var hold = Controls.Hold(field);
        await Step.Callback(done => field.ZoomCameraCharacter(guest, done));
        await BaseCampGetByeByeManager.ShowGetByeByeWindow(guest);
    }

    /// <summary>Nobody has come: the pot must not stay occupied for ever.</summary>
    private static async Flow SendNobodyHome(BaseCampCookingPot pot)
    {
        await pots.ChangeStateCookingPot(pot.CookingPotGroupIndex, BaseCampCookingPot.StateType.ClosePot, isSetup: true);
        field.SetActiveGlimbleVisitIcon(true);
    }
}
