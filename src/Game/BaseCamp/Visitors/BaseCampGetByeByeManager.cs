namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampCharacter;
using static Kelvo.BaseCamp.CampStaff;
using static Kelvo.Save.VisitCharacter;

/// <summary>
/// Welcomes a guest: shows who it is and takes it in at once, if there is a bed left. Otherwise the player is led to where room can be
/// made.
/// </summary>
public sealed class BaseCampGetByeByeManager : Component
{
    private const float AFTER_CLOSING = 0.5f;

    /// <summary>Whoever taps on and on while the guests arrive sees who has joined, too.</summary>
    private const float LEAST_SIGHT = 1;

    [Authored] private UIAnimator m_getbyebyeWindow;
    [Authored] private UIAnimator m_exitButton;

    /// <summary>Whoever has read enough can tap anywhere.</summary>
    [Authored] private SceneObject m_beside;
    [Authored] private Text m_haveCountText;
    [Authored] private Text m_storageMaxCountText;
    [Authored] private Color m_overStorageColor = new(1, 0, 1);
    [Authored] private Color m_defaultStorageColor = Color.white;
    [Authored] private Transform m_glimblStatusParent;
    [Authored] private Transform m_charmBoardParent;

    /// <summary>Seen for the first creature of a species.</summary>
    [Authored] private SceneObject m_newGetObj;
    [Authored] private Text m_newGetText;
    [Authored] private Text m_descriptionText;
    [Authored] private Color m_defaultStorageGetColor = Color.white;

    private BaseCampCharacter m_baseCampCharacter;
    private GlimbleStatus m_glimbleStatus;
    private CharmBoard m_charmBoard;
    private bool m_isEmptyExist;
    private bool m_isExit;

    /// <summary>The whole showing. Without a free bed it does not end: the player leaves the camp.</summary>
    public static async Flow ShowGetByeByeWindow(BaseCampCharacter character)
    {
        using var hold = Controls.Hold(field);
        ui.ShowSigns(false);
        character.SetActiveVisitIcon(true);
        var window = await Create();
        await window.SetupGlimbleStatus(character);
        // Without a free bed another window leads out of the camp.
        using (window.m_isEmptyExist ? Controls.Cover(window, ui.uiAnimatorManager, (int)CampLayer.GetByeBye) : null)
        {
            if (window.m_isEmptyExist)
            {
                PointerEvents.Of(window.m_beside).clicked.Subscribe(_ => window.m_isExit = true).AddTo(window);
                await window.AddCharacterStorage();
                window.SetupCharaCount();
            }
            // Whoever has seen enough leaves while the guest still jumps for joy.
            using var joy = window.m_isEmptyExist ? window.Run(field.StartMemberAnimation()) : null;
            await Step.Seconds(LEAST_SIGHT);
            await Step.Until(() => window.m_isExit);
        }
        await window.FinishGetGlimble();
        // What was borrowed must not go with the window; a change of scene brings it back by itself.
        CharmBoardManager.instance.ReturnCharmBoard(window.m_charmBoard);
        GlimbleStatusManager.instance.ReturnGlimbleStatus(window.m_glimbleStatus);
        Destroy(window.sceneObject);
    }

    // ---- Making it

    private static async Flow<BaseCampGetByeByeManager> Create()
    {
        var template = new Asset<Template>("prefabs_basecamp/Canvas_GetByebye");
        await template.Prepare();
        var window = SceneObject.Copy(template.Load()).Get<BaseCampGetByeByeManager>();
        window.InitializeUIAnimator();
        window.SetupCharaCount();
        return window;
    }

    private void InitializeUIAnimator()
    {
        m_getbyebyeWindow.Initialize(ButtonStates.campMenu);
        ui.Regist(CampLayer.GetByeBye, m_getbyebyeWindow);
        ui.uiAnimatorManager.AddExit(m_exitButton, () => m_isExit = true, (int)CampLayer.GetByeBye, ButtonStates.coming);
        ui.uiAnimatorManager.BeginAt((int)CampLayer.GetByeBye, m_exitButton);
    }

    private void SetupCharaCount()
    {
        var (count, most) = (camp.CharacterStorage.GetDataCount(), camp.CharacterStorage.CurrentDataCapacity);
        m_haveCountText.color = count < most ? m_defaultStorageColor : m_overStorageColor;
        m_haveCountText.text = Words.MiscSystem_GlimNum.With(count, 3);
        m_storageMaxCountText.text = Words.MiscSystem_GlimMax.With(most, 3);
    }

    // ---- The guest

    private async Flow SetupGlimbleStatus(BaseCampCharacter character)
    {
        if (TutorialProgress.Equal(TutorialSeq.Seq_3200_Guide_BaseCamp))
            ui.SetActiveGuideMarker(false);
        await hud.SetupAllCommonUICoroutine(CommonUIManager.AnimationType.Out);
        m_baseCampCharacter = character;
        var isNewGet = camp.SaveData.glimbleMemory.GetScoutCount(character.SaveCharacterData.monsterNo) < 1;
        m_isEmptyExist = camp.CharacterStorage.IsEmptyExist();
        await ui.LoadSkillStatus();
        await LoadStatusCharmBoard();
        await SetupGetGlimblWindow(isIn: true, m_isEmptyExist, isNewGet);

        if (!m_isEmptyExist)
            ui.ShowStorageOverDialog(texts.TrainingOrAddStorage, texts.Training, texts.AddStorage, GoToTraining, GoToShop, isCancelTapBackground: false);
    }

    private static void GoToTraining()
    {
        hub.specialTrainingGameData.Clear();
        scenes.Next(ScenePath.SPECIALTRAINING_SPECIALTRAINING, FadeType.Wipe_Tokkun);
    }

    private static void GoToShop()
    {
        hub.friendlyShopGameData.SetDefaultTabID(FriendlyShopManager.TabID.Case);
        scenes.Next(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP, FadeType.Wipe_Shop);
    }

    private async Flow LoadStatusCharmBoard()
    {
        var parameter = new Parameter(new Parameter.Description { characterData = m_baseCampCharacter.SaveCharacterData, glimbleDataManager = camp.GlimbleDataManager });
        parameter.ApplyPotential(camp.PotentialCalculator.Calculate(camp.PotentialStorage, parameter.potentialConnectMap, camp.GlimbleDataManager.GetBingoData(parameter.monsterNo)));

        m_glimbleStatus = GlimbleStatusManager.instance.GetGlimbleStatus();
        m_glimbleStatus.SetupStatus(new() { parent = m_glimblStatusParent, parameter = parameter, nameType = GlimbleStatus.NameType.Static });
        await m_glimbleStatus.UpdateStatus(parameter);

        m_charmBoard = CharmBoardManager.instance.GetCharmBoard();
        await m_charmBoard.SetupCharmBoard(new()
        {
            charmBoardType = CharmBoard.CharmBoardType.CustomMonster,
            parameter = parameter,
            parent = m_charmBoardParent,
            ground = ui.uiAnimatorManager.GetGround((int)CampLayer.GetByeBye),
        }, withSE: false);
        m_charmBoard.SetPossibleDrag(false);
        m_charmBoard.OnPointDownObservable.Subscribe(cell =>
        {
            if (cell.skillID != SkillID.Invalid)
                ui.ShowSkillStatus(parameter.potentialConnectMap, cell.slotIndex, cell.skillID, cell.cellObj.transform.position);
        }).AddTo(this);
    }

    private async Flow SetupGetGlimblWindow(bool isIn, bool isEmptyExist, bool isNewGet)
    {
        if (isIn)
        {
            m_newGetObj.SetActive(isEmptyExist && isNewGet);
            m_newGetText.text = texts.NewStorageText;
            m_descriptionText.text = Words.Basecamp_HasJoinedYou.With(m_baseCampCharacter.Parameter);
            m_descriptionText.color = m_defaultStorageGetColor;
            m_descriptionText.transform.parent!.sceneObject.SetActive(isEmptyExist);
        }
        foreach (var panel in new[] { m_getbyebyeWindow, m_exitButton })
            if (isIn)
                panel.PlayInAnimation();
            else
                panel.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_getbyebyeWindow.IsFinish() && m_exitButton.IsFinish());
        if (isIn)
            return;
        if (TutorialProgress.Equal(TutorialSeq.Seq_3000_Guide_BaseCamp))
            TutorialProgress.Progress();
        else if (!TutorialProgress.Equal(TutorialSeq.Seq_3300_Dialog_BaseCamp))
            return;
        ui.Run(ui.StartTutorial());
    }

    /// <summary>From here on the guest belongs to the player.</summary>
    private async Flow AddCharacterStorage()
    {
        var (guest, save) = (m_baseCampCharacter, camp.SaveData);
        var key = camp.CharacterStorage.Add(guest.SaveCharacterData);
        camp.VisitCharacter.Remove(guest.BaseCampCharaType switch
        {
            BaseCampCharacterType.Cooking => VisitType.Cooking,
            BaseCampCharacterType.Tutorial => VisitType.Tutorial,
            BaseCampCharacterType.DLC => VisitType.DLC,
            _ => VisitType.Time,
        }, guest.CookingPotIndex, guest.PotCharacterIndex);
        var achievements = hub.achievementSaveAccessor;
        achievements.IncrementGlimFriend(guest.Parameter);
        achievements.IncrementParameter(guest.Parameter, isCheckBingo: true);

        var isInLesson = TutorialProgress.Equal(TutorialSeq.Seq_3200_Guide_BaseCamp);
        if (isInLesson ? field.CheckTutorialVisitChara(guest) : field.CheckVisitChara(guest))
            await pots.ChangeStateCookingPot(guest.CookingPotIndex, BaseCampCookingPot.StateType.Blank, isSetup: false);
        if (isInLesson)
            await TutorialProgress.ProgressAndSaveCoroutine();
        hub.customMonsterGameData.SetSelectMonsterID(camp.CharacterStorage, key);
        await save.SaveCoroutine(isForce: false);
    }

    // ---- Leaving

    private async Flow FinishGetGlimble()
    {
        await SetupGetGlimblWindow(isIn: false, isEmptyExist: false, isNewGet: false);
        ui.UnRegist(CampLayer.GetByeBye, m_getbyebyeWindow);
        ui.UnRegist(CampLayer.GetByeBye, m_exitButton);
        if (m_isEmptyExist)
            field.StartWelcomeAnimation();
        await field.CheckBreakPot();
        if (m_isEmptyExist)
            field.TakeIn(m_baseCampCharacter);
        ui.ShowSigns(true);
        using var rest = Controls.Hold(field, isLong: true);
        await hud.SetupAllCommonUICoroutine(CommonUIManager.AnimationType.In);
        hud.SetSceneTitle(CommonUIManager.SceneTitleType.BaseCamp);
        await Step.Seconds(AFTER_CLOSING);
    }
}
