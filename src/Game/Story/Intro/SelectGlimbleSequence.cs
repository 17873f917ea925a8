/*
 * Sets up the meadow, runs the steps of the choice and clears up after them. IntroManager awaits
 * Initialize, Execute and Terminate in that order. Initialize gathers camera, dialogs, status
 * display and creatures in one SelectGlimbleData and puts it into the ControlData, from which the
 * steps read it. The executor then runs the steps, and Terminate destroys the candidates that
 * Initialize kept in m_selectGlimbles.
 */
namespace Kelvo.Intro;

/// <summary>The meadow on which the player chooses a first friend, with everybody who is there.</summary>
public sealed class SelectGlimbleSequence : KvMonoBehaviour
{
    /// <summary>So far they turn to Brim without hiding their faces.</summary>
    private const float MOST_ASIDE = 50;

    [Authored] private SceneObject m_target;

    /// <summary>Where each candidate stands at first.</summary>
    [Authored] private Transform[] m_glimblePoint = [];
    [Authored] private SequenceExecutor m_executor;
    [Authored] private IntroMobPoint[] m_mobPoints = [];
    [Authored] private IntroCharacter.RandomMoveData m_randomMoveData = new();
    [Authored] private Animator m_droneAnimator;
    [Authored] private SceneObject m_selectGlimbleMessageWindow;
    [Authored] private SceneObject m_nameQuestion;
    [Authored] private TouchScreenKeyboardController m_touchScreenKeyboardController;
    [Authored] private UIAnimator m_glimbleStatusParent;

    /// <summary>
    /// The same array as in SelectGlimbleData, kept so that Terminate can reach the candidates
    /// without the shared data.
    /// </summary>
    private IntroCharacter[] m_selectGlimbles = [];

    public async Flow Initialize(BattleCamera camera, ControlData controlData)
    {
        SceneObject.Copy(new Asset<Template>("prefabs_intro/SelectGlimbleTerrain").Load());
        await Step.nextFrame;

        camera.Initialize(new() { distanceLimit = 100, limitInMoveUpdateTime = 0.1f, limitOutMoveUpdateTime = 0.1f });
        // Zero seconds here and in the zoom set the view at once instead of leading the camera
        // there.
        camera.ChangeTarget(m_target, 0, EasingType.linear, isIgnoreOffset: false);
        camera.Zoom(camera.defaultDistance, camera.defaultDistance, 0, EasingType.linear);

        m_glimbleStatusParent.Initialize(ButtonStates.status);
        var status = GlimbleStatusManager.instance.GetGlimbleStatus();
        status.SetupStatus(new() { parent = m_glimbleStatusParent.transform, nameType = GlimbleStatus.NameType.Static });
        m_touchScreenKeyboardController.Initialize(MiscData.InputSettingDataSet.Type.PlayerName);

        var data = new SelectGlimbleData
        {
            camera = camera,
            defaultTarget = m_target,
            selectGlimbleDialog = CreateDialog(GeneralDialogWindow.WindowType.TwoButtonTextOpening, Words.DemoOpening_ComeAlong, Words.DemoOpening_LookAgain),
            nameInputDialog = CreateDialog(GeneralDialogWindow.WindowType.TwoButtonText, Words.CommonDialog_Yes, Words.CommonDialog_No),
            droneAnimator = m_droneAnimator,
            selectGlimbleMessageWindow = m_selectGlimbleMessageWindow,
            nameQuestion = m_nameQuestion,
            touchScreenKeyboardController = m_touchScreenKeyboardController,
            glimbleStatusParent = m_glimbleStatusParent,
            glimbleStatus = status,
        };
        data.selectGlimbles = m_selectGlimbles = CreateCreatures();
        new Listeners([.. m_selectGlimbles.Select(static candidate => candidate.sceneObject)], MOST_ASIDE).Follow(controlData.textWindow, m_droneAnimator.sceneObject.GetInChildren<ModelRenderer>(includeInactive: true).transform);
        // The steps get this through ControlData.Get, which throws while nothing or another type
        // is stored, so it has to be in place before any step runs.
        controlData.userData = data;
        m_executor.Initialize(controlData);
    }

    /// <summary>
    /// Builds a dialog with its buttons but without a question. The steps set that text just before
    /// they open it, since it depends on the creature or is asked anew for each name.
    /// </summary>
    private static GeneralDialog CreateDialog(GeneralDialogWindow.WindowType type, Words left, Words right)
    {
        var dialog = GeneralDialogWindow.CreateDialog(type);
        dialog.SetupButtonSound();
        dialog.SetupButtonText(left.text, right.text);
        dialog.leadsToNo = true; // neither the first friend nor the name can be changed later
        return dialog;
    }

    private IntroCharacter[] CreateCreatures()
    {
        var manager = hub.glimbleDataManager;
        var walk = new Asset<CharacterSettingParameter>("datas_charactersetting/SelfSettingParameter").Load().navMeshAgent;
        var candidates = new Asset<SelectGlimbleParameterSet>("prefabs_intro/SelectGlimbleParameterSet").Load().Create(manager);
        var factory = new GlimbleObjectFactory();
        factory.Initialize(manager);
        // These only live in the meadow: they get no IntroCharacter, so they cannot be tapped or
        // chosen.
        foreach (var point in m_mobPoints)
            point.CreateCharacter(factory, walk);

        // Candidates keep the order of the templates, and that order matters twice: it decides who
        // stands where, and the hand first points at the one in the middle, which is index 1 of
        // three.
        return [.. candidates.Select((record, i) =>
        {
            // Template and point share an index, so there must be at least as many points as
            // templates, or this throws.
            var place = m_glimblePoint[i];
            var model = factory.CreateWithNavMesh((MonsterNo)record.monsterNo, (byte)record.formNo, isRare: false, place.position, place.rotation,
                Side.Default, walk, addShadow: true, GlimbleObjectFactory.RingType.None);
            var candidate = model.Add<IntroCharacter>();
            // The candidate carries the very record that is stored in the save if it is chosen.
            candidate.Initialize(record, m_randomMoveData);
            return candidate;
        })];
    }

    public Flow Execute() => m_executor.Execute();

    public async Flow Terminate()
    {
        // Camera steps may start a move of this target without waiting for its end, so one can
        // still be under way here.
        Tweens.CancelAll(m_target);
        await Step.nextFrame;
        // The chosen friend's model goes too; its record was added to the storage when the choice
        // was made.
        foreach (var candidate in m_selectGlimbles)
            Destroy(candidate.sceneObject);
    }
}
