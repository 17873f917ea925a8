namespace Kelvo.UI;

using static GeneralDialogWindow;
using static UIAnimator;

/// <summary>
/// A window above everything else. While it is open, no other button answers; it ends by one of its buttons, by a tap beside
/// it, or by its screen. It can be opened again and again.
/// </summary>
public sealed class GeneralDialog : Component, IButtonGround
{
    /// <summary>Of their templates; the veil lies one below.</summary>
    public const int DEFAULT_SORT_ORDER = 100;

    private const int GUIDE_MARKER_SORT_ORDER = 150;

    /// <summary>Where a dialog comes from.</summary>
    public enum Type { Commmon, FriendlyShop }

    public enum ButtonType { Right, Left, Goods, Close }

    private static readonly Dictionary<UIAnimation, int> s_buttonStates = ButtonStates.general;

    /// <summary>The parts that a layout may have. A window sets those that it has.</summary>
    public sealed class Parts
    {
        // Buttons; a single one is the right one.
        public UIAnimator? rightButtonAnim;
        public UIAnimator? leftButtonAnim;
        public UIAnimator? closeButtonAnim;
        public UIAnimator? copyButtonAnim;
        public Text? rightButtonText;
        public Text? leftButtonText;
        public Text? closeButtonText;
        public Text? copyButtonText;
        public Transform? tutorialGuideMarker_Left;
        public Transform? tutorialGuideMarker_Right;

        // Pictures.
        public Image? descImage;
        public Transform? listParent;
        public GeneralDialogImageCountCell? imageCountCell;
        public ContentSet[] m_contentSets = [];

        // Texts besides the main one.
        public Text? titleText;
        public Text? contentText;
        public Text? useCountText;
        public Text? hasCountText;
        public Text? hasText;
        public Text? chanceCountDescText;
        public Text? chanceCountText;
        public Text? timerDescText;
        public Text? timerCountText;
        public Text? pageText;

        // Two lines with a name and a value each, such as an id and its key.
        public Text? firstNameText;
        public Text? firstValueText;
        public Text? secondNameText;
        public Text? secondValueText;
    }

    /// <summary>Places for a number of rewards side by side.</summary>
    public sealed class ContentSet
    {
        public required SceneObject root;
        public Content[] contents = [];
    }

    public sealed class Content
    {
        public required Image image;
        public required Text countText;
    }

    [Authored] private UIAnimator m_generalDialogAnim;
    [Authored] private Text m_descriptionText;
    [Authored] private WindowType m_windowType;
    [Authored] private Parts m_parts = new();

    private readonly Subject<Unit> m_rightDown = new();
    private readonly Subject<Unit> m_rightUp = new();
    private readonly Subject<Unit> m_leftDown = new();
    private readonly Subject<Unit> m_leftUp = new();
    private readonly Subject<Unit> m_closeUp = new();
    private readonly Subject<Unit> m_finishIn = new();
    private readonly Subject<UIAnimator.ButtonType> m_finishOut = new();
    private UIAnimator.ButtonType m_keepBackGroundType;
    private UIAnimator.ButtonType m_outButtonType;
    private Type m_dialogType;
    private bool m_isEnableButtonDecide = true;
    private bool m_isIgnoreTapBackGroundForce;
    private bool m_isPauseButtonByWindowIn = true;
    private bool m_isFinished;
    private bool m_isFinishedTapbackGround;
    private bool m_isIning;
    private bool m_isWaiting;
    private bool m_isOuting;

    /// <summary>The open ones, the uppermost last.</summary>
    private static List<GeneralDialog> opened => Session.Get<List<GeneralDialog>>();

    /// <summary>From the opening until it is closed: all other buttons keep quiet.</summary>
    private Hold? m_hold;

    private int m_openings;

    /// <summary>The uppermost window, once it can be answered.</summary>
    internal static IButtonGround? answering => opened is [.., { m_isIning: false, m_isOuting: false, hasButtons: true } top] ? top : null;

    private int order => Get<Canvas>().sortingOrder;

    private bool hasButtons => m_parts is not { rightButtonAnim: null, leftButtonAnim: null, closeButtonAnim: null };

    /// <summary>Only another window can lie over this one.</summary>
    bool IButtonGround.isCovered => opened is [.., var top] && top != this && opened.Contains(this);

    int IButtonGround.opening => m_isOuting || !opened.Contains(this) ? 0 : m_openings;

    /// <summary>Even where the key answers by itself: elsewhere the hand would cover the words.</summary>
    SceneObject? IButtonGround.first => FindLeading()?.sceneObject;

    /// <summary>A tap beside the window closes it.</summary>
    private bool m_isCancelTapBackground;

    private AnimatorUpdateMode m_veilMode;

    /// <summary>Yes costs something or can't be taken back: it never comes where the pointer rests, and the hand of pad and keys lies on no.</summary>
    public bool leadsToNo { get; set; }

    /// <summary>How many dialogs are open anywhere.</summary>
    public static int windowInCount => opened.Count;

    public WindowType windowType => m_windowType;
    public Parts parts => m_parts;
    public Observable<Unit> OnRightButtonDownObservable => m_rightDown;
    public Observable<Unit> OnRightButtonUpObservable => m_rightUp;
    public Observable<Unit> OnLeftButtonDownObservable => m_leftDown;
    public Observable<Unit> OnLeftButtonUpObservable => m_leftUp;
    public Observable<Unit> OnCloseButtonUpObservable => m_closeUp;
    public Observable<Unit> OnFinishIn => m_finishIn;

    /// <summary>Tells what <see cref="WindowOut"/> was given.</summary>
    public Observable<UIAnimator.ButtonType> OnFinishOut => m_finishOut;

    private Layout layout => LayoutOf(m_windowType);

    private bool isIgnoreTapBackground =>
        m_isIgnoreTapBackGroundForce || !layout.hasBackground || m_dialogType == Type.FriendlyShop && !layout.hasBackgroundInShop || !TapBackgroundManager.instance.IsAlive();

    private IEnumerable<(UIAnimator button, ButtonType place)> buttons
    {
        get
        {
            if (m_parts.rightButtonAnim != null)
                yield return (m_parts.rightButtonAnim, ButtonType.Right);
            if (m_parts.leftButtonAnim != null)
                yield return (m_parts.leftButtonAnim, ButtonType.Left);
            if (m_parts.closeButtonAnim != null)
                yield return (m_parts.closeButtonAnim, ButtonType.Close);
        }
    }

    // ---- Life

    /// <summary>Once, by whoever has made the window.</summary>
    public void Initialize(AnimatorUpdateMode updateMode, bool isEnableButtonDecide, Type dialogType)
    {
        m_isEnableButtonDecide = isEnableButtonDecide;
        m_dialogType = dialogType;
        m_generalDialogAnim.Initialize(new Dictionary<UIAnimation, int> { [UIAnimation.In] = layout.stateIn, [UIAnimation.Out] = layout.stateOut });
        m_generalDialogAnim.SetUpdateMode(updateMode);
        m_generalDialogAnim.OnFinishIn.Subscribe(_ => FinishIn()).AddTo(this);
        m_generalDialogAnim.OnFinishOut.Subscribe(_ => FinishOut()).AddTo(this);

        foreach (var (button, place) in buttons)
        {
            button.Initialize(s_buttonStates, false, GetButtonType(m_windowType, place));
            button.SetUpdateMode(updateMode);
            button.RegistButtonAnimation();
            button.ground = this;
            button.OnSubmit.Subscribe(_ => Submit(place)).AddTo(this);
        }
        m_parts.rightButtonAnim?.OnPress.Subscribe(_ => m_rightDown.OnNext(Unit.Default)).AddTo(this);
        m_parts.leftButtonAnim?.OnPress.Subscribe(_ => m_leftDown.OnNext(Unit.Default)).AddTo(this);
        SwitchButtons(false);

        if (!isIgnoreTapBackground)
            WireVeil();
    }

    private void WireVeil()
    {
        TapBackgroundManager.instance.Initialize();
        TapBackgroundManager.instance.OnPointerUpObservable.Subscribe(_ =>
        {
            // The veil is shared: only the uppermost window answers, and only while its buttons do. The second click of a double
            // click on whatever has opened it must not take it away unread.
            if (m_isCancelTapBackground && opened is [.., var top] && top == this && sceneObject.isActiveInHierarchy && layout.closesByBackground && buttons.Any(static one => one.button.IsActiveButton))
                WindowOut(UIAnimator.ButtonType.Cancel);
        }).AddTo(this);
        TapBackgroundManager.instance.OnFinishOutObservable.Subscribe(_ => m_isFinishedTapbackGround = true).AddTo(this);
    }

    /// <param name="keepBackGroundType">Closed by one of these, the window leaves the veil for the next one.</param>
    /// <param name="isCancelTapBackground">A tap beside the window closes it.</param>
    public void WindowIn(AnimatorUpdateMode updateMode = AnimatorUpdateMode.Normal, UIAnimator.ButtonType keepBackGroundType = UIAnimator.ButtonType.None,
        EventID soundEventID = EventID.Play_SE_SYS_DIALOG_OPEN, bool isCancelTapBackground = true)
    {
        if (m_isIning && !m_isOuting)
            return;
        m_isIning = true;
        m_isOuting = false; // opened again while it closes, it stays
        m_isFinished = m_isFinishedTapbackGround = false;
        m_isCancelTapBackground = isCancelTapBackground;
        m_openings++;
        m_veilMode = updateMode;
        // Below one that is drawn above it, such as the question about a failed save, it waits for its turn.
        opened.Remove(this);
        opened.Insert(opened.FindLastIndex(other => other.order <= order) + 1, this);
        if (opened[^1] == this)
            TakeVeil();
        sceneObject.SetActive(true);
        MakeWay();
        m_keepBackGroundType = keepBackGroundType;
        m_generalDialogAnim.SetUpdateMode(updateMode);
        m_generalDialogAnim.PlayInAnimation();
        soundEventID.Post();
        if (m_isPauseButtonByWindowIn)
            m_hold ??= Controls.Cover(this);
    }

    /// <summary>Whoever clicks on and on clicks on the words, not on a yes that can't be taken back: the window opens a little lower, or else higher.</summary>
    private void MakeWay()
    {
        const float WAY = 2 * Sight.REST; // a hand that clicks on and on wanders, too
        var (window, pointer) = ((RectTransform)m_generalDialogAnim.transform, EngineInput.pointerPosition);
        (window.localScale, window.shift) = (Vector3.One, default); // as it will stand
        if (!leadsToNo || m_parts.leftButtonAnim is not { sceneObject.isActiveInHierarchy: true, transform: RectTransform { screenRect: var yes } })
            return;
        var far = Vector2.Abs(pointer - yes.center) - yes.size / 2;
        if (MathF.Max(far.X, far.Y) > WAY)
            return;
        var down = pointer.Y - WAY - yes.yMax;
        window.shift = new(0, window.screenRect.y + down > 0 ? down : pointer.Y + WAY - yes.y);
    }

    private void TakeVeil()
    {
        if (!isIgnoreTapBackground)
            TapBackgroundManager.instance.OnScreenIn(m_isCancelTapBackground ? TapType.Release : TapType.None, m_veilMode, order - 1,
                m_isCancelTapBackground ? EventID.Play_SE_SYS_TOUCH_1 : EventID.None);
    }

    private void FinishIn()
    {
        if (!m_isIning)
            return;
        m_isIning = false;
        // Closed before it was open: its buttons must not answer any more.
        if (m_isOuting)
            return;
        SwitchButtons(true);
        // What was pressed before does not mean this window. Taps of the keys are a frame on their way.
        InputManager.instance?.DropTap();
        if (!isIgnoreTapBackground)
            TapBackgroundManager.instance.ResetDown();
        m_finishIn.OnNext(Unit.Default);
    }

    public void WindowOut(UIAnimator.ButtonType buttonType)
    {
        if (m_isOuting)
            return;
        m_isOuting = true;
        if (!isIgnoreTapBackground && (buttonType & m_keepBackGroundType) == 0)
            TapBackgroundManager.instance.OnScreenOut();
        m_outButtonType = buttonType;
        m_generalDialogAnim.PlayOutAnimation();
        SwitchButtons(false);
    }

    private void FinishOut()
    {
        if (!m_isOuting)
            return;
        LetGo();
        m_finishOut.OnNext(m_outButtonType);
        // Whoever has heard of it may have opened the window again.
        if (!m_isOuting)
            return;
        sceneObject.SetActive(false);
        m_isOuting = false;
        m_isFinished = true;
    }

    /// <summary>A window that goes with its screen while it is open gives the buttons back, too, and nothing of its veil stays.</summary>
    protected override void OnDestroyed()
    {
        if (opened.Contains(this) && !m_isOuting && !isIgnoreTapBackground)
            TapBackgroundManager.instance.OnScreenOut();
        LetGo();
    }

    private void LetGo()
    {
        if (!opened.Remove(this))
            return;
        m_hold?.Dispose();
        m_hold = null;
        // A window that lay below this one is read next.
        if (opened is [.., { m_isOuting: false, sceneObject.isActiveInHierarchy: true } below])
            below.TakeVeil();
    }

    /// <summary>Opens the window and waits until it has closed.</summary>
    public async Flow InAndFinishCoroutine()
    {
        WindowIn();
        await Step.UntilNextFrame(IsFinishDialog);
    }

    public bool IsFinishAnim() => m_generalDialogAnim.IsFinish();

    /// <summary>The window has closed and its veil is gone.</summary>
    public bool IsFinishDialog() => m_isFinished && (isIgnoreTapBackground || m_isFinishedTapbackGround);

    // ---- Buttons

    /// <summary>The button that goes on. Left is yes, or the page before; a guide is closed on its last page.</summary>
    private UIAnimator? FindLeading()
    {
        ButtonType[] order = layout.left == UIAnimator.ButtonType.Left ? [ButtonType.Close, ButtonType.Right]
            : leadsToNo ? [ButtonType.Right] : [ButtonType.Left, ButtonType.Right, ButtonType.Close];
        foreach (var wanted in order)
            foreach (var (button, place) in buttons)
                if (place == wanted && button.sceneObject.isActiveInHierarchy)
                    return button;
        return null;
    }

    private void Submit(ButtonType place)
    {
        if (place == ButtonType.Close)
        {
            WindowOut(UIAnimator.ButtonType.Cancel);
            m_closeUp.OnNext(Unit.Default);
            return;
        }
        if (layout.closesByButtons)
            WindowOut(GetButtonType(m_windowType, place));
        (place == ButtonType.Right ? m_rightUp : m_leftUp).OnNext(Unit.Default);
    }

    /// <summary>The keys that press a button of a layout.</summary>
    public static UIAnimator.ButtonType GetButtonTypeCore(WindowType windowType, ButtonType buttonType) => windowType >= WindowType.Length ? UIAnimator.ButtonType.None : buttonType switch
    {
        ButtonType.Right => LayoutOf(windowType).right ?? UIAnimator.ButtonType.None,
        ButtonType.Left => LayoutOf(windowType).left ?? UIAnimator.ButtonType.None,
        ButtonType.Close => LayoutOf(windowType).close ?? UIAnimator.ButtonType.None,
        _ => UIAnimator.ButtonType.None,
    };

    public UIAnimator.ButtonType GetButtonType(WindowType windowType, ButtonType buttonType) =>
        GetButtonTypeCore(windowType, buttonType) & (m_isEnableButtonDecide ? ~UIAnimator.ButtonType.None : ~UIAnimator.ButtonType.Decide);

    protected override void OnUpdate()
    {
        foreach (var (button, _) in buttons)
            if (button.Find<ButtonLook>() is { } look)
            {
                var area = ((RectTransform)button.transform).screenRect;
                look.isOff = m_isWaiting || button.ExecuteButtonInterrupt();
                // Yes is coral wherever the hand of pad and keys lies, so a ring tells what they would press.
                look.isChosen = answering == this && InputManager.instance is { isMouseUsed: false } pad && area.Contains(pad.screenPosition);
            }
    }

    /// <summary>For an open window that something else comes before: until then its buttons are grey.</summary>
    public void SetButtonActive(bool isActive)
    {
        m_isWaiting = !isActive;
        SwitchButtons(isActive);
    }

    private void SwitchButtons(bool isActive)
    {
        foreach (var (button, _) in buttons)
            button.IsActiveButton = isActive;
    }

    public void SetCloseButtonActive(bool isActive)
    {
        if (m_parts.closeButtonAnim != null)
            m_parts.closeButtonAnim.IsActiveButton = isActive;
    }

    /// <summary>Shows or hides the buttons.</summary>
    public void SetupButtonActive(bool leftActive, bool rightActive, bool closeActive)
    {
        m_parts.leftButtonAnim?.sceneObject.SetActive(leftActive);
        m_parts.rightButtonAnim?.sceneObject.SetActive(rightActive);
        m_parts.closeButtonAnim?.sceneObject.SetActive(closeActive);
    }

    public void SetPauseButtonByWindowIn(bool isEnable) => m_isPauseButtonByWindowIn = isEnable;
    public void SetTapBackGroundForce(bool isForce) => m_isIgnoreTapBackGroundForce = isForce;
    public void SetSortingOrder(int order) => Get<Canvas>().sortingOrder = order;

    // ---- Lessons

    public void ResistUIAnimator(int layer, UIAnimatorManager uiAnimatorManager)
    {
        foreach (var (button, _) in buttons)
            uiAnimatorManager.RegistInterruptOnly(layer, button);
    }

    public void SetupButtonInterrupt(ButtonInterrupt.UseData? userDataLeft, ButtonInterrupt.UseData? userDataRight, ButtonInterrupt.UseData? userDataClose)
    {
        foreach (var (button, place) in buttons)
            if ((place == ButtonType.Left ? userDataLeft : place == ButtonType.Right ? userDataRight : userDataClose) is { } data)
                button.SetupButtonInterrupt(data);
    }

    /// <summary>Where a guide marker points to one of two buttons; it lies above the window.</summary>
    public (Transform? target, int sortingOrder) GetGuideTarget(bool isLeft) =>
        (m_windowType is WindowType.GiftTicketCheck or WindowType.TwoButtonText ? isLeft ? m_parts.tutorialGuideMarker_Left : m_parts.tutorialGuideMarker_Right : null, GUIDE_MARKER_SORT_ORDER);

    // ---- Contents

    public void SetupText(string text) => m_descriptionText.text = text;
    public void SetupTitleText(string text) => Write(m_parts.titleText, text);
    public void SetupCloseButtonText(string closeText) => Write(m_parts.closeButtonText, closeText);

    /// <summary>A layout with one button shows the right text.</summary>
    public void SetupButtonText(string leftText, string rightText)
    {
        if (m_windowType == WindowType.TutorialImageText)
            return;
        Write(m_parts.leftButtonText, leftText);
        Write(m_parts.rightButtonText, rightText);
    }

    /// <param name="rightSound">Left out, it says no beside another button, and yes where it stands alone.</param>
    public void SetupButtonSound(EventID leftSound = EventID.Play_SE_SYS_DECIDE, EventID? rightSound = null, EventID closeSound = EventID.Play_SE_SYS_TOUCH_1)
    {
        m_parts.leftButtonAnim?.SetSoundEventID(leftSound);
        m_parts.rightButtonAnim?.SetSoundEventID(rightSound ?? (m_parts.leftButtonAnim == null ? EventID.Play_SE_SYS_DECIDE : EventID.Play_SE_SYS_CANCEL));
        m_parts.closeButtonAnim?.SetSoundEventID(closeSound);
    }

    /// <summary>What is paid, what it is for, and what one has.</summary>
    public void SetupTicketText(string ticketNum1, string desc, string ticketNum2)
    {
        Write(m_parts.useCountText, ticketNum1);
        Write(m_parts.hasText, desc);
        Write(m_parts.contentText, desc);
        Write(m_parts.hasCountText, ticketNum2);
    }

    public void SetupOneImage(Sprite? sprite)
    {
        if (m_parts.descImage is not { } image)
            return;
        image.sprite = sprite;
        image.sceneObject.SetActive(sprite != null);
    }

    public void SetupImage(IReadOnlyList<Sprite> spriteList)
    {
        if (m_parts.listParent == null || m_parts.descImage == null)
            return;
        Empty(m_parts.listParent);
        m_parts.descImage.sceneObject.SetActive(false);
        foreach (var sprite in spriteList)
        {
            var image = SceneObject.Copy(m_parts.descImage, m_parts.listParent);
            image.sceneObject.SetActive(true);
            image.sprite = sprite;
        }
    }

    public void SetupImageCount(IReadOnlyList<(Sprite sprite, int count)> images)
    {
        if (m_windowType != WindowType.OneButtonImageCountText || m_parts.listParent == null || m_parts.imageCountCell == null)
            return;
        Empty(m_parts.listParent);
        foreach (var (sprite, count) in images)
        {
            var cell = SceneObject.Copy(m_parts.imageCountCell.CellObj, m_parts.listParent);
            cell.SetActive(true);
            cell.Get<GeneralDialogImageCountCell>().Setup(sprite, count);
        }
    }

    public void SetupImageCount(Sprite? sprite, int count, Words words, uint keta,
        NumberDispType dispType = NumberDispType.NUM_DISP_LEFT, NumberCodeType codeType = NumberCodeType.NUM_CODE_HANKAKU, bool isCountOff = false)
    {
        if (m_windowType != WindowType.AchievementOneButtonImageCountText || m_parts.imageCountCell == null)
            return;
        m_parts.imageCountCell.CellObj.SetActive(true);
        m_parts.imageCountCell.Setup(sprite, count, words, keta, dispType, codeType, isCountOff);
    }

    /// <summary>A page of a guide. The last one closes, the others lead on.</summary>
    public void SetHowToPage(int pageNow, int pageMax, string descriptionText, string contentText, Sprite? contentImage)
    {
        if (m_windowType != WindowType.TutorialImageText)
            return;
        var isLast = pageNow == pageMax;
        var hasPrevious = pageNow > 1 && pageMax > 1;
        SetupButtonActive(hasPrevious, !isLast, isLast);
        foreach (var (button, place) in buttons)
            button.IsActiveButton = place switch { ButtonType.Left => hasPrevious, ButtonType.Right => !isLast, _ => isLast };
        SetupText(descriptionText);
        Write(m_parts.contentText, contentText);
        Write(m_parts.pageText, isLast ? "" : $"{pageNow} / {pageMax}");
        SetupOneImage(contentImage);
    }

    public void SetupForGiftTicketCheckTimer(string chanceCountDesc, int chanceCount, Words countWords, string timerDesc, TimeSpan time, Words timeWords)
    {
        Write(m_parts.chanceCountDescText, chanceCountDesc);
        Write(m_parts.timerDescText, timerDesc);
        SetupForGiftTicketCheckTimer(chanceCount, countWords, time, timeWords);
    }

    public void SetupForGiftTicketCheckTimer(int chanceCount, Words countWords, TimeSpan time, Words timeWords)
    {
        if (m_windowType != WindowType.GiftTicketCheckTimer)
            return;
        Write(m_parts.chanceCountText, countWords.With(chanceCount, 2));
        Write(m_parts.timerCountText, timeWords.WithTime(time.Hours, time.Minutes, time.Seconds));
    }

    /// <summary>The rewards of a first clear, each with its number.</summary>
    public void SetupForFirstClearReward(IReadOnlyList<StageRewardDataSet.Result> results)
    {
        if (results.Count == 0 || results.Count > m_parts.m_contentSets.Length)
            return;
        var places = m_parts.m_contentSets[results.Count - 1];
        places.root.SetActive(true);
        for (var i = 0; i < results.Count; i++)
        {
            places.contents[i].image.sprite = results[i].sprite;
            places.contents[i].countText.text = results[i].type switch
            {
                StageReward.SpecialStone or StageReward.SkillStone => Words.MiscSystem_PStoneNum.With(results[i].num, 3),
                StageReward.Item => Words.MiscSystem_ItemNum.With(results[i].num, 3),
                StageReward.Battery => Words.MiscSystem_BatteryNum.With(results[i].num, 2),
                _ => "",
            };
        }
    }

    public void SetupForVerifyBackup(string id, string key)
    {
        if (m_windowType != WindowType.VerifyBackup)
            return;
        Write(m_parts.firstValueText, id);
        Write(m_parts.secondValueText, key);
        Write(m_parts.firstNameText, Words.Option_BackupId.text);
        Write(m_parts.secondNameText, Words.Option_BackupKey.text);
        SetupText(Words.Option_WriteDownIdAndKey.text);
        SetupButtonText("", Words.CommonDialog_Ok.text);
    }

    public void SetupForPreviousSupport()
    {
        if (m_windowType != WindowType.PreviousSupport)
            return;
        SetupText(Words.Option_OpenSupportAsk.text);
        Write(m_parts.contentText, Words.Option_Version.With(Device.info.version));
        Write(m_parts.firstNameText, Words.Option_SupportId.text);
        var supportId = save.playerData.GetSupportID();
        Write(m_parts.firstValueText, supportId == "" ? "–" : supportId); // players whom no server knows have none
        Write(m_parts.copyButtonText, Words.Option_CopySupportId.text);
        SetupButtonText(Words.CommonDialog_Yes.text, Words.CommonDialog_No.text);
        if (m_parts.copyButtonAnim is not { } copy)
            return;
        copy.sceneObject.SetActive(supportId != "");
        copy.Initialize(s_buttonStates);
        copy.RegistButtonAnimation();
        copy.OnSubmit.Subscribe(_ =>
        {
            Device.clipboard.text = supportId;
            WindowOut(UIAnimator.ButtonType.Decide);
        }).AddTo(this);
    }

    /// <summary>Gives all texts of the window the font of a language.</summary>
    public async Flow UpdateFont(Kelvo.Config.Language language)
    {
        foreach (var setting in sceneObject.FindAll<UITextSetting>())
            await setting.UpdateFont(language);
    }

    private static void Write(Text? element, string text)
    {
        if (element != null)
            element.text = text;
    }

    private static void Empty(Transform parent)
    {
        foreach (var child in parent.children)
        {
            // Gone at the end of the frame: until then it must not take a place in the layout.
            child.sceneObject.SetActive(false);
            Destroy(child.sceneObject);
        }
    }
}
