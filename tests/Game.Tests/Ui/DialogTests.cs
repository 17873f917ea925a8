namespace Kelvo.Tests.Ui;

using Xunit;
using static Kelvo.UI.GeneralDialogWindow;
using Keys = Kelvo.UI.UIAnimator.ButtonType;

/// <summary>One running game for all cases: each opens a window over the title and closes it again.</summary>
public sealed class TitleFixture : IDisposable
{
    public readonly GameHost game = new();

    public TitleFixture()
    {
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => Kelvo.Fade.FadeManager.instance.sceneObject.FindInChildren<Kelvo.Fade.AlphaFade>() == null, "The end of the fade");
        // The title goes on loading what play needs: its canvases would come up in the middle of a tap.
        game.Wait(static () => hud.IsAlive() && GlimbleStatusManager.instance.IsAlive(), "What every scene of play needs");
    }

    /// <summary>Each test calls this first.</summary>
    public TitleFixture Enter()
    {
        game.Enter();
        return this;
    }

    public void Dispose() => game.Dispose();
}

public sealed class DialogTests(TitleFixture title) : IClassFixture<TitleFixture>, IDisposable
{
    private readonly TitleFixture m_title = title.Enter();
    private const string QUESTION = "Canvas_windowgeneral_2button(Clone)";

    private readonly List<string> m_answers = [];
    private GeneralDialog m_dialog = null!;

    public void Dispose() => EngineObject.Destroy(m_dialog.sceneObject);

    private void Open(GeneralDialog dialog, bool isCancelTapBackground = true)
    {
        Listen(dialog);
        dialog.WindowIn(isCancelTapBackground: isCancelTapBackground);
        GameHost.Step(30);
    }

    private void Listen(GeneralDialog dialog)
    {
        m_dialog = dialog;
        Kelvo.Input.InputManager.instance!.LayAside(); // the last test may just have used it
        Kelvo.Input.InputManager.instance!.FollowMouse(Screen.size / 2);
        dialog.SetSortingOrder(600);
        dialog.OnLeftButtonUpObservable.Subscribe(_ => m_answers.Add("left"));
        dialog.OnRightButtonUpObservable.Subscribe(_ => m_answers.Add("right"));
        dialog.OnCloseButtonUpObservable.Subscribe(_ => m_answers.Add("close"));
        dialog.OnFinishOut.Subscribe(keys => m_answers.Add($"out {keys}"));
    }

    private void Act(string how)
    {
        switch (how)
        {
            case "tap left": GameHost.Tap(MiddleOf(m_dialog.parts.leftButtonAnim!)); break;
            case "tap right": GameHost.Tap(MiddleOf(m_dialog.parts.rightButtonAnim!)); break;
            case "finger left": Touch(MiddleOf(m_dialog.parts.leftButtonAnim!)); break;
            case "tap beside": GameHost.Tap(new(20, 360)); break;
            case "keys beside":
                Kelvo.Input.InputManager.instance!.screenPosition = new(20, 360);
                Type(Key.Enter);
                Type(Key.Enter);
                break;
            case "pad A": Pad(PadButton.South); break;
            case "pad B": Pad(PadButton.East); break;
            default:
                foreach (var key in how.Split(' '))
                    Type(Enum.Parse<Key>(key));
                break;
        }
        GameHost.Step(40);

        static System.Numerics.Vector2 MiddleOf(UIAnimator button) => ((RectTransform)button.transform).screenRect.center;

        static void Touch(System.Numerics.Vector2 position)
        {
            EngineInput.feed.TouchBegan(1, position);
            GameHost.Step(3);
            EngineInput.feed.TouchEnded(1, position);
        }

        static void Type(Key key)
        {
            EngineInput.feed.KeyDown(key);
            GameHost.Step(3);
            EngineInput.feed.KeyUp(key);
            GameHost.Step(25); // or the next one would mean what this one has pressed
        }

        static void Pad(PadButton button)
        {
            EngineInput.feed.SetButton(button, true);
            GameHost.Step(3);
            EngineInput.feed.SetButton(button, false);
            GameHost.Step(3);
        }
    }

    [Theory] // whatever lies under the hand, and in whichever frame the key goes down
    [InlineData(WindowType.OneButtonText, Key.Enter)]
    [InlineData(WindowType.OneButtonText, Key.Backspace)]
    [InlineData(WindowType.OneButtonText, Key.Escape)]
    [InlineData(WindowType.TwoButtonText, Key.Enter)]
    [InlineData(WindowType.TwoButtonText, Key.Backspace)]
    [InlineData(WindowType.TwoButtonText, Key.Space)]
    [InlineData(WindowType.TwoButtonText, Key.None)] // the mouse
    [InlineData(WindowType.TutorialImageText, Key.Right)]
    public void PressFromBeforeTheWindowAnswersNothing(WindowType type, Key key)
    {
        const int FIRST = 3, LAST = 8; // it opens in 6 frames
        for (var frame = FIRST; frame <= LAST; frame++)
            foreach (var isHandOnButton in (bool[])[true, false])
            {
                Listen(CreateDialog(type));
                m_dialog.WindowIn();
                GameHost.Step(frame);
                var button = m_dialog.parts.rightButtonAnim!;
                var hand = isHandOnButton ? ((RectTransform)button.transform).screenRect.center : new(20, 360);
                Kelvo.Input.InputManager.instance!.screenPosition = hand;
                if (button.IsActiveButton)
                {
                    Assert.True(frame > FIRST, "The window opens sooner than this test thinks");
                    EngineObject.Destroy(m_dialog.sceneObject);
                    return;
                }
                if (key == Key.None)
                {
                    EngineInput.feed.MovePointer(hand);
                    EngineInput.feed.PressPointer();
                }
                EngineInput.feed.KeyDown(key);
                GameHost.Step(10);
                EngineInput.feed.KeyUp(key);
                EngineInput.feed.ReleasePointer();
                GameHost.Step(40);
                Assert.True(m_answers.Count == 0, $"Pressed in frame {frame}, hand {(isHandOnButton ? "on the button" : "beside")}: {string.Join(", ", m_answers)}");
                EngineObject.Destroy(m_dialog.sceneObject);
                GameHost.Step();
            }
        Assert.Fail("The window opens later than this test thinks");
    }

    [Fact]
    public void HandThatLayWhereNoHasComeUpDoesNotMeanIt()
    {
        Open(CreateDialog(WindowType.TwoButtonText));
        var no = ((RectTransform)m_dialog.parts.rightButtonAnim!.transform).screenRect.center;
        m_dialog.WindowOut(Keys.None);
        GameHost.Step(40);
        m_answers.Clear();
        Kelvo.Input.InputManager.instance!.LayAside();
        Kelvo.Input.InputManager.instance!.FollowMouse(no);
        m_dialog.WindowIn();
        GameHost.Step(30);
        Act("Enter");
        Assert.Empty(m_answers);
        Act("Enter");
        Assert.Contains("left", m_answers);
    }

    [Theory]
    [InlineData(false, "left")]
    [InlineData(true, "right")] // yes can't be taken back
    public void WhoGoesOnByKeysAnswersWithOnePressAndIsBackWhereTheyWere(bool leadsToNo, string expected)
    {
        Listen(CreateDialog(WindowType.TwoButtonText));
        m_dialog.leadsToNo = leadsToNo;
        Act("Down");
        var before = Kelvo.Input.InputManager.instance!.screenPosition;
        m_dialog.WindowIn();
        GameHost.Step(30);
        Assert.NotEqual(before, Kelvo.Input.InputManager.instance.screenPosition);
        Assert.Equal((!leadsToNo, leadsToNo), (m_dialog.parts.leftButtonAnim!.Get<ButtonLook>().isChosen, m_dialog.parts.rightButtonAnim!.Get<ButtonLook>().isChosen));
        Act("Enter");
        Assert.Contains(expected, m_answers);
        Assert.Equal(before, Kelvo.Input.InputManager.instance.screenPosition);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // yes can't be taken back
    public void YesThatCostsSomethingNeverComesWhereThePointerRests(bool leadsToNo)
    {
        Open(CreateDialog(WindowType.TwoButtonText));
        m_dialog.leadsToNo = leadsToNo;
        var yes = (RectTransform)m_dialog.parts.leftButtonAnim!.transform;
        var place = yes.screenRect.center;
        m_dialog.WindowOut(Keys.None);
        GameHost.Step(40);
        m_answers.Clear();
        EngineInput.feed.MovePointer(place);
        GameHost.Step();
        m_dialog.WindowIn();
        GameHost.Step(3);
        for (var click = 0; click < 12 && m_answers.Count == 0; click++, GameHost.Step(4 * click))
            GameHost.Tap(place);
        Assert.Equal(leadsToNo, m_answers.Count == 0);
        if (!leadsToNo)
            return;
        Assert.True(yes.screenRect.y > 0);
        GameHost.Tap(yes.screenRect.center); // whoever goes there means it
        Assert.Contains("left", m_answers);
        GameHost.Step(40);
    }

    [Theory]
    [InlineData(0, 0)] // a double click
    [InlineData(200, 1)] // on the way to the next button, which a quick hand reaches before the window has gone
    public void WhoeverGoesOnWhileTheWindowClosesMeansWhatTheyClick(float way, int expected)
    {
        var behind = new SceneObject("Behind", new RectTransform(), null);
        behind.Add<Canvas>().sortingOrder = 500;
        behind.Add<Image>().rectTransform.size = 2 * Screen.size;
        var pressed = 0;
        PointerEvents.Of(behind).pressed.Subscribe(_ => pressed++);
        Open(CreateDialog(WindowType.OneButtonText));
        var place = ((RectTransform)m_dialog.parts.rightButtonAnim!.transform).screenRect.center;
        GameHost.Tap(place);
        place.X += way;
        EngineInput.feed.MovePointer(place);
        m_title.game.Wait(() => EventSystem.current!.RaycastAll(place)[0].sceneObject == behind, "The end of the window");
        GameHost.Step(4);
        GameHost.Tap(place);
        EngineObject.Destroy(behind);
        Assert.Equal(expected, pressed);
    }

    [Fact]
    public void DoubleClickBesideAWindowThatIsComingLeavesItToBeRead()
    {
        Listen(CreateDialog(WindowType.OneButtonText));
        m_dialog.WindowIn();
        GameHost.Step(3);
        for (var isOver = false; !isOver; GameHost.Step(4))
        {
            isOver = m_dialog.parts.rightButtonAnim!.IsActiveButton;
            GameHost.Tap(new(20, 360));
        }
        GameHost.Step(40);
        Assert.Empty(m_answers);
        Act("tap beside");
        Assert.Equal(["out Cancel"], m_answers);
    }

    [Fact] // there it covers no words, and the key that answers by itself taps as well
    public void HandLiesOnOkAndAnswersOnce()
    {
        Listen(CreateDialog(WindowType.OneButtonText));
        Act("Down");
        m_dialog.WindowIn();
        GameHost.Step(30);
        Assert.Equal(((RectTransform)m_dialog.parts.rightButtonAnim!.transform).screenRect.center, Kelvo.Input.InputManager.instance!.screenPosition);
        Act("Enter");
        Assert.Single(m_answers, "right");
    }

    [Theory]
    [InlineData(true)] // the veil of the first one is still on its way out
    [InlineData(false)] // the first one stays
    public void AWindowThatFollowsAtOnceHasItsVeilWithoutAFlash(bool isFirstClosed)
    {
        var veil = TapBackgroundManager.instance.sceneObject.GetInChildren<CanvasGroup>(includeInactive: true);
        Open(CreateDialog(WindowType.OneButtonText));
        var first = m_dialog;
        Assert.Equal(1, veil.alpha);
        if (isFirstClosed)
            first.WindowOut(Keys.Cancel);
        GameHost.Step(4);
        var left = veil.alpha;
        Listen(CreateDialog(WindowType.OneButtonText));
        m_dialog.WindowIn();
        GameHost.Step();
        Assert.InRange(veil.alpha, left, 1);
        GameHost.Step(30);
        m_answers.Clear();
        Act("tap beside");
        Assert.Equal(["out Cancel"], m_answers);
        EngineObject.Destroy(first.sceneObject);
    }

    [Fact] // Two have opened at once, or something has gone wrong while the first one was read.
    public void WindowsOnTopOfEachOtherAreReadOneByOne()
    {
        Open(CreateDialog(WindowType.OneButtonText));
        var lower = m_dialog;
        Open(CreateDialog(WindowType.OneButtonText));
        Act("tap beside");
        Assert.Equal((1, true, true), (GeneralDialog.windowInCount, lower.sceneObject.isActive, m_dialog.IsFinishDialog()));
        Act("tap beside");
        Assert.Equal((0, "out Cancel, out Cancel"), (GeneralDialog.windowInCount, string.Join(", ", m_answers)));
        Assert.True(lower.IsFinishDialog());
        EngineObject.Destroy(lower.sceneObject);
    }

    [Fact]
    public void WindowThatOpensBelowAnotherIsReadAfterIt()
    {
        Open(CreateDialog(WindowType.TwoButtonText));
        var lower = CreateDialog(WindowType.OneButtonText);
        lower.WindowIn();
        GameHost.Step(30);
        Act("tap left");
        Assert.Equal((true, false), (m_dialog.IsFinishDialog(), lower.IsFinishDialog()));
        Act("tap beside");
        Assert.True(lower.IsFinishDialog());
        EngineObject.Destroy(lower.sceneObject);
    }

    [Theory]
    [InlineData(WindowType.OneButtonText, "tap right", "right", "out Decide, Cancel")]
    [InlineData(WindowType.OneButtonText, "Enter", "right", "out Decide, Cancel")]
    [InlineData(WindowType.OneButtonText, "pad B", "right", "out Decide, Cancel")]
    [InlineData(WindowType.OneButtonText, "tap beside", "out Cancel")]
    [InlineData(WindowType.OneButtonImageCountText, "Escape", "right", "out Decide, Cancel")]
    [InlineData(WindowType.TwoButtonText, "tap left", "left", "out None")]
    [InlineData(WindowType.TwoButtonText, "finger left", "left", "out None")]
    [InlineData(WindowType.TwoButtonText, "Escape", "right", "out Cancel")]
    [InlineData(WindowType.TwoButtonText, "pad A")] // nothing says yes by itself
    [InlineData(WindowType.TwoButtonText, "Enter Enter", "left", "out None")] // the first leads the hand to yes
    [InlineData(WindowType.TwoButtonText, "keys beside", "left", "out None")] // and closes nothing on the way
    [InlineData(WindowType.TutorialImageText, "Enter Enter", "close", "out Cancel")]
    [InlineData(WindowType.TwoButtonText, "Down Left Enter", "left", "out None")] // but the arrows lead there
    [InlineData(WindowType.TwoButtonText, "Down Right Enter", "right", "out Cancel")]
    [InlineData(WindowType.GiftTicketCheck, "tap beside", "out Cancel")]
    [InlineData(WindowType.StorageOver, "Escape")] // has to be answered
    [InlineData(WindowType.PreviousSupport, "Escape", "right", "out Cancel")]
    [InlineData(WindowType.Training, "tap beside")]
    [InlineData(WindowType.NoButtonText, "Escape")]
    public void WindowAnswersToWhatItsLayoutKnows(WindowType type, string how, params string[] answers)
    {
        Open(CreateDialog(type));
        Act(how);
        Assert.Equal(answers, m_answers.OrderBy(static answer => answer.StartsWith("out", StringComparison.Ordinal)));
        Assert.Equal(answers.Length > 0 ? 0 : 1, GeneralDialog.windowInCount);
        if (answers.Length > 0)
            return;
        m_dialog.WindowOut(Keys.None);
        GameHost.Step(40);
        Assert.Equal(0, GeneralDialog.windowInCount);
    }

    [Fact] // the hand lies on the veil, which takes no taps
    public void KeySaysOkBesideAWindowThatHasToBeAnswered()
    {
        Open(CreateDialog(WindowType.OneButtonText), isCancelTapBackground: false);
        Kelvo.Input.InputManager.instance!.screenPosition = new(20, 360);
        Act("Enter");
        Assert.Contains("right", m_answers);
    }

    [Fact] // the hand of the keys has left the veil, the mouse has lain on it all the time
    public void MouseThatHasNotMovedStillTaps()
    {
        foreach (var how in (string[])["tap beside", "Down Right Enter", "keys beside", "tap beside"])
        {
            Open(CreateDialog(WindowType.TwoButtonText));
            m_answers.Clear();
            Act(how);
            EngineObject.Destroy(m_dialog.sceneObject);
        }
        Assert.Equal(["out Cancel"], m_answers);
    }

    [Theory]
    [InlineData(WindowType.OneButtonText, "decide")] // it says OK
    [InlineData(WindowType.TwoButtonText, "cancel")]
    public void TheRightButtonSoundsLikeItsAnswer(WindowType type, string sound)
    {
        Open(CreateDialog(type));
        m_dialog.SetupButtonSound();
        GameHost.Tap(((RectTransform)m_dialog.parts.rightButtonAnim!.transform).screenRect.center);
        GameHost.Step(5);
        Assert.Contains(sound, Engine.Sound.Sounds.playing);
        GameHost.Step(40);
    }

    [Fact]
    public void EveryLayoutHasItsWindow()
    {
        foreach (var type in Enum.GetValues<WindowType>().Where(static type => type != WindowType.Length))
        {
            Open(CreateDialog(type));
            // The ticket shop has templates of its own for these.
            var expected = type is WindowType.OneButtonTextGiftCard or WindowType.TwoButtonImageTextTicket or WindowType.Shop ? WindowType.OneButtonText : type;
            Assert.Equal(expected, m_dialog.windowType);
            Assert.True(m_dialog.Find<Canvas>() != null && m_dialog.IsFinishAnim(), $"{type} does not open.");
            m_dialog.WindowOut(Keys.None);
            GameHost.Step(40);
            Assert.False(m_dialog.sceneObject.isActive, $"{type} does not close.");
            EngineObject.Destroy(m_dialog.sceneObject);
        }
        foreach (var type in Enum.GetValues<FSWindowType>())
        {
            Open(CreateDialogFriendlyShop(type, isEnableButtonDecide: true));
            m_dialog.WindowOut(Keys.None);
            GameHost.Step(40);
            Assert.False(m_dialog.sceneObject.isActive, $"{type} does not close.");
            EngineObject.Destroy(m_dialog.sceneObject);
        }
        Assert.Empty(m_title.game.errors);
    }

    [Fact]
    public void RewardsStandSideBySideWithTheirNumbers()
    {
        Open(CreateDialog(WindowType.FirstClearReward));
        m_dialog.SetupForFirstClearReward([new() { type = StageReward.Item, num = 12 }, new() { type = StageReward.Battery, num = 3 }]);
        Assert.Equal(["12", "3"], m_dialog.parts.m_contentSets[1].contents.Select(static content => content.countText.text));
        Assert.Equal([false, true, false], m_dialog.parts.m_contentSets.Select(static set => set.root.isActive));
    }

    [Fact]
    public void GuideTurnsItsPagesAndClosesOnTheLast()
    {
        Open(CreateDialog(WindowType.TutorialImageText));
        m_dialog.SetHowToPage(1, 2, "", "", null);
        Act("Right");
        m_dialog.SetHowToPage(2, 2, "", "", null);
        Act("Left");
        Assert.Equal(["right", "left"], m_answers);
        Act("Escape");
        Assert.Equal(["right", "left", "close", "out Cancel"], m_answers);
    }

    [Fact] // the arrow under the hand is not on the last page
    public void GuideIsReadWithOneKey()
    {
        Open(CreateDialog(WindowType.TutorialImageText));
        m_dialog.SetHowToPage(1, 2, "", "", null);
        m_dialog.OnRightButtonUpObservable.Subscribe(_ => m_dialog.SetHowToPage(2, 2, "", "", null));
        Act("Enter Enter Enter"); // the first leads the hand to the arrow
        Assert.Equal(["right", "close", "out Cancel"], m_answers);
    }

    [Fact]
    public void WindowClosedWhileItOpensTakesNoAnswer()
    {
        Open(CreateDialog(WindowType.TwoButtonText));
        m_dialog.WindowOut(Keys.None);
        GameHost.Step(40);
        m_answers.Clear();

        m_dialog.WindowIn();
        GameHost.Step(3);
        m_dialog.WindowOut(Keys.Cancel);
        GameHost.Step(2);
        Act("tap left");
        Assert.Equal(["out Cancel"], m_answers);
        Assert.Equal(0, GeneralDialog.windowInCount);
    }

    [Theory] // in frames after it began to close
    [InlineData(30, 0)]
    [InlineData(30, 5)]
    [InlineData(3, 2)] // it had not opened yet
    [InlineData(30, -1)] // by whoever hears that it has closed
    public void WindowOpenedAgainWhileItClosesStays(int open, int closing)
    {
        Listen(CreateDialog(WindowType.TwoButtonText));
        m_dialog.WindowIn();
        GameHost.Step(open);
        using var again = closing < 0 ? m_dialog.OnFinishOut.Take(1).Subscribe(_ => m_dialog.WindowIn()) : null;
        m_dialog.WindowOut(Keys.Cancel);
        GameHost.Step(closing < 0 ? 40 : closing);
        if (closing >= 0)
            m_dialog.WindowIn();
        GameHost.Step(40);
        Assert.Equal((true, 1, false), (m_dialog.sceneObject.isActive, GeneralDialog.windowInCount, m_dialog.IsFinishDialog()));

        m_answers.Clear();
        Act("tap left");
        Assert.Equal(["out None", "left"], m_answers.OrderByDescending(static answer => answer));
        Assert.Equal((0, true), (GeneralDialog.windowInCount, m_dialog.IsFinishDialog()));
    }

    [Theory] // a screen that closes by itself
    [InlineData(false)]
    [InlineData(true)] // over a window that stays
    public void QuestionThatGoesWithItsScreenLeavesNoVeil(bool isOverAnother)
    {
        m_dialog = CreateDialog(WindowType.OneButtonText);
        if (isOverAnother)
            Open(m_dialog);
        var screen = new SceneObject("Screen").Add<LanguageSelectButton>();
        screen.Run(Dialog.Ask("?"));
        m_title.game.Wait(static () => GameHost.Find(QUESTION) != null, "The question");
        GameHost.Step(30);
        EngineObject.Destroy(screen.sceneObject);
        GameHost.Step(30);
        Assert.Equal(isOverAnother, TapBackgroundManager.instance.IsRunning());
        m_answers.Clear();
        Act("tap beside");
        Assert.Equal(isOverAnother ? ["out Cancel"] : [], m_answers);
    }

    [Theory]
    [InlineData("tap left", true)]
    [InlineData("Escape", false)]
    [InlineData("tap beside", false)]
    public void QuestionHandsOutItsAnswerAndGoes(string how, bool expected)
    {
        object? answer = null;
        var question = StepRunner.Start(Ask());
        m_title.game.Wait(static () => GameHost.Find(QUESTION) != null, "The question");
        m_dialog = GameHost.Find(QUESTION)!.Get<GeneralDialog>();
        GameHost.Step(30);
        Act(how);
        Assert.Equal((true, expected, false), (question.isDone, answer, m_dialog.IsAlive()));

        async Flow Ask()
        {
            answer = await Dialog.Ask(Kelvo.Message.Words.Option_QuitAsk);
        }
    }
}
