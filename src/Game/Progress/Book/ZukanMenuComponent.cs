namespace Kelvo.Zukan;

using static Kelvo.UI.CommonUIManager;

/// <summary>The book of all creatures, laid over the camp or the map. The game's time stands still while it is open.</summary>
public sealed class ZukanMenuComponent : Component
{
    private const int FIELD = 0;
    private const float VEIL = 0.66f, VEIL_SECONDS = 0.1f;

    /// <summary>Between two taps on the creature.</summary>
    private const float TAP_SECONDS = 1;

    [Authored] private UIPageScroll m_pageScroll;
    [Authored] private ZukanButton m_baseItem;
    [Authored] private StaticText m_staticText;
    [Authored] private ContentParam m_contentParam;
    [Authored] private Image m_background;
    [Authored] private UIAnimator m_canvasAnimator;
    [Authored] private UIAnimator m_exitButton;
    [Authored] private UIAnimator m_renderTextureButton;

    /// <summary>The mark of those who have come in their rare colour, too: it shows the other clothes like the creature itself.</summary>
    [Authored] private UIAnimator m_rareButton;

    [Authored] private RawImage m_renterTextureTarget_0;

    /// <summary>Stands where a creature would that the player has not met.</summary>
    [Authored] private SceneObject m_unknown;

    /// <summary>All that only those know who have met the creature.</summary>
    [Authored] private SceneObject m_known;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);
    private readonly List<ZukanButton> m_entries = [];
    private Subject<Unit> m_onEndPrefabMenuSubject;
    private SceneObject? m_currentGlimbleModel;
    private GlimbleAnimationComponent? m_currentGlimbleAnimationComponent;
    private int m_currentMonsterNo;
    private bool m_currentViewRareFlag;
    private double m_lastTap = double.NegativeInfinity;

    private enum UILayer { Default, NotPress, Length }

    public sealed class StaticText
    {
        public required Text no;
        public required Text scoutCountDesc;
    }

    public sealed class ContentParam
    {
        public required Image icon;
        public required Text glimbleNoText;
        public required Text glimbleName;
        public required Text glimbleZukanType;
        public required Image typeAImage;
        public required Text typeAText;
        public required Image typeBImage;
        public required Text typeBText;
        public required Image attackTypeImage;
        public required Text scoutGlimbleNum;
        public required Text totalGlimbleNum;
        public required Slider scoutGlimbleSlider;
        public required Text scoutCount;
        public required Image rareColorImage;
    }

    private static GlimbleDataManager species => hub.glimbleDataManager;
    private static GlimbleMemory memory => save.glimbleMemory;

    /// <summary>Creatures in the book. One is a secret until it has come along.</summary>
    internal static int total => (int)MonsterNo.Max - (memory.GetScoutCount((int)MonsterNo.Pipkember) > 0 ? 1 : 2);

    /// <summary>Opens the book in place of the HUD.</summary>
    /// <param name="onEndPrefabMenuSubject">Told when it has closed again.</param>
    public static async Flow StartZukanMenuCoroutine(Subject<Unit> onEndPrefabMenuSubject)
    {
        using var hold = Controls.Hold(hud);
        hud.SetupAllCommonUI(AnimationType.Out);
        var template = new Asset<Template>("prefabs_zukan/Zukan_Menu");
        await template.Prepare();
        var book = SceneObject.Copy(template.Load()).Get<ZukanMenuComponent>();
        EventID.Play_SE_ZUKAN_OPEN.Post();
        await book.Initialize(onEndPrefabMenuSubject);
        hud.SetSceneTitle(SceneTitleType.Library);
        hud.SetupCommonUI([UIType.SceneTitle], AnimationType.In, book.Open);
    }

    private async Flow Initialize(Subject<Unit> onEndPrefabMenuSubject)
    {
        m_onEndPrefabMenuSubject = onEndPrefabMenuSubject;
        FadeBackground(0, VEIL);
        m_canvasAnimator.Initialize(ButtonStates.window);
        m_canvasAnimator.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);

        m_staticText.scoutCountDesc.text = Words.Zukan_HaveJoined.text;
        m_staticText.no.text = Words.Zukan_Number.text;
        m_contentParam.totalGlimbleNum.text = Number(total);
        m_contentParam.scoutGlimbleNum.text = Number(memory.GetScoutCount());
        m_contentParam.scoutGlimbleSlider.value = (float)memory.GetScoutCount() / total;

        m_uiAnimatorManager.AddExit(m_exitButton, Close);
        m_uiAnimatorManager.BeginAt((int)UILayer.Default, m_pageScroll);
        foreach (var button in new[] { m_renderTextureButton, m_rareButton })
        {
            m_uiAnimatorManager.Add(button, TapModel);
            button.SetSoundEventID(EventID.None);
        }
        foreach (var button in new[] { m_exitButton, m_renderTextureButton, m_rareButton })
            button.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);

        m_pageScroll.OnSetupItem.Subscribe(item => item.itemObj.Get<ZukanButton>().Setup(item.itemIndex + 1, species, m_currentMonsterNo)).AddTo(this);
        await m_pageScroll.CreateScrollItemList(m_baseItem.sceneObject, total, item =>
        {
            var entry = item.itemObj.Get<ZukanButton>();
            m_entries.Add(entry);
            entry.Initialize(ButtonStates.general, Select);
            entry.Setup(item.itemIndex + 1, species, m_currentMonsterNo); // the list has switched it on
        });
        UpdateContent(1, viewRareFlag: false);
        m_canvasAnimator.PlayInAnimation();
        await Step.UntilNextFrame(() => m_canvasAnimator.IsFinish(UIAnimation.In));
    }

    private Hold? m_time;

    /// <summary>Only now can the player close it: otherwise the game's time could stop after the book has gone.</summary>
    private void Open()
    {
        if (!this.IsAlive())
            return;
        m_time = Controls.Cover(this, m_uiAnimatorManager, (int)UILayer.Default, Held.Time);
        m_pageScroll.ActivateButtonWithBroadcast();
    }

    private void Select(int monsterNo)
    {
        if (monsterNo == m_currentMonsterNo)
            return;
        m_currentViewRareFlag = false;
        UpdateContent(monsterNo, viewRareFlag: false);
    }

    // ---- The creature on the open page

    private void UpdateContent(int monsterNo, bool viewRareFlag)
    {
        RemoveModel();
        m_currentMonsterNo = monsterNo;
        m_entries.ForEach(entry => entry.ShowChoice(monsterNo));
        var (shown, count) = (m_contentParam, memory.GetScoutCount(monsterNo));
        var isKnown = count > 0;
        shown.glimbleNoText.text = Number(monsterNo);
        m_unknown.SetActive(!isKnown);
        m_known.SetActive(isKnown);
        m_renterTextureTarget_0.sceneObject.SetActive(isKnown);
        if (!isKnown)
        {
            shown.glimbleName.text = Words.Zukan_Unknown.text;
            return;
        }

        var data = species.GetSpecies((MonsterNo)monsterNo);
        shown.icon.sprite = GlimbleDataManager.LoadIconSprite(data.monsterNo);
        shown.glimbleName.text = species.GetMonsterName(data.monsterNo);
        shown.glimbleZukanType.text = DataPath.ZKN_TYPE.At((int)monsterNo).text;
        (shown.typeAImage.sprite, shown.typeAText.text) = (GlimbleDataManager.LoadTypeSprite(data.type1), species.GetTypeName(data.type1));
        (shown.typeBImage.sprite, shown.typeBText.text) = (GlimbleDataManager.LoadTypeSprite(data.type2), species.GetTypeName(data.type2));
        shown.typeBImage.sceneObject.SetActive(data.hasType2);
        shown.rareColorImage.sceneObject.SetActive(memory.GetScoutRareFlag(monsterNo));
        shown.scoutCount.text = Words.Zukan_NumberValue.With(count, 3);

        // Species whose members differ have no reach of their own.
        shown.attackTypeImage.sceneObject.SetActive(data.meleePercent is 0 or 100);
        shown.attackTypeImage.sprite = SkillUtility.GetNormalSkillIcon(data.meleePercent == 0 ? SkillRangeType.Range : SkillRangeType.Melee);
        ShowModel(data.monsterNo, viewRareFlag);
    }

    private void ShowModel(MonsterNo monsterNo, bool isRare)
    {
        pictures.Initialize(species);
        pictures.SetRenderTargetTexuture(FIELD, m_renterTextureTarget_0);
        m_currentGlimbleModel = pictures.CreateModel(FIELD, monsterNo, 0, isRare, addShadow: false, GlimbleObjectFactory.RingType.None);
        pictures.SetupInFrame(FIELD, monsterNo);
        pictures.SetActive(FIELD, true);
        m_currentGlimbleAnimationComponent = m_currentGlimbleModel.Find<GlimbleAnimationComponent>();
        m_currentGlimbleAnimationComponent?.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
    }

    private void RemoveModel()
    {
        if (m_currentGlimbleModel is { } model)
            Destroy(model);
        m_currentGlimbleModel = null;
        m_currentGlimbleAnimationComponent = null;
    }

    /// <summary>It says hello and turns round; one that has come in its rare colour changes its clothes.</summary>
    private void TapModel()
    {
        if (memory.GetScoutCount(m_currentMonsterNo) == 0 || Engine.Time.unscaledNow - m_lastTap < TAP_SECONDS)
            return;
        m_lastTap = Engine.Time.unscaledNow;
        if (memory.GetScoutRareFlag(m_currentMonsterNo))
        {
            m_currentViewRareFlag = !m_currentViewRareFlag;
            UpdateContent(m_currentMonsterNo, m_currentViewRareFlag);
        }
        EventID.Stop_All_SE.Post();
        SoundManager.instance.PlayGlimbleVoice2D(m_currentMonsterNo, 0, 0);
        m_currentGlimbleAnimationComponent?.Change(Motion.RotateChange);
    }

    // ---- The end

    private void Close() => Run(EndZukanMenuCoroutine());

    private async Flow EndZukanMenuCoroutine()
    {
        using var hold = Controls.Hold(this);
        hud.SetupCommonUI([UIType.SceneTitle], AnimationType.Out);
        EventID.Play_SE_ZUKAN_CLOSE.Post();
        m_canvasAnimator.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_canvasAnimator.IsFinish(UIAnimation.Out));
        m_time?.Dispose();
        FadeBackground(VEIL, 0);
        await Step.RealSeconds(VEIL_SECONDS);

        if (hub.exitSceneGameData.Peek() is var path && path == ScenePath.BASECAMP_BASECAMP)
            hud.SetSceneTitle(SceneTitleType.BaseCamp);
        else if (path == ScenePath.WORLDMAP_WORLDMAP)
            hud.SetSceneTitle(SceneTitleType.WorldMap);
        m_onEndPrefabMenuSubject.OnNext(Unit.Default);
        Destroy(sceneObject);
    }

    /// <summary>Whatever ends the book, time goes on and nothing of it is left.</summary>
    protected override void OnDestroyed()
    {
        RemoveModel();
        if (pictures.IsAlive())
            pictures.SetActive(FIELD, false);
        m_time?.Dispose();
    }

    private void FadeBackground(float from, float to) => Tweens.Value(this, from, to, VEIL_SECONDS,
        alpha => m_background.color = m_background.color with { a = alpha }, EasingType.easeInOutSine, isUnscaled: true);

    /// <summary>Numbers of the book have three digits.</summary>
    internal static string Number(int number)
    {
        messages.RegisterNumber(0, number, 3, NumberDispType.NUM_DISP_ZERO, NumberCodeType.NUM_CODE_HANKAKU);
        return Words.Zukan_NumberValue.text;
    }
}
