/*
 * Drives animated buttons with pointer and pad and checks which events they raise, in which order.
 * The constructor makes one button on the fixture's canvas and Listen writes its events into
 * m_calls, which most tests compare with an expected sequence. Other tests put managers, covers or
 * a scrolling list around a button. The fixture steps 0.02 seconds a frame, so waiting 20 frames
 * gives an animation 0.4 seconds.
 */
namespace Kelvo.Tests.Ui;

using Xunit;
using static Kelvo.UI.UIAnimator.AnimationType;

public sealed class UIAnimatorTests : ScreenFixture
{
    private static readonly Dictionary<UIAnimation, int> s_states = new() { [Press] = 1, [Release] = 2, [Return] = 3 };
    private readonly List<string> m_calls = [];
    private readonly UIAnimator m_button;

    public UIAnimatorTests()
    {
        m_button = Create<UIAnimator>(canvas.transform);
        m_button.Initialize(s_states);
        Listen(m_button);
    }

    private T Create<T>(Transform parent) where T : UIAnimator, new()
    {
        // Content sets the fields of a button: made as a template here too.
        var template = SceneObject.CreatePrototype("button", new RectTransform(), null);
        ((RectTransform)template.transform).sizeDelta = new(100, 50);
        // Without a touch area the pointer would not find the button.
        template.Add<TouchArea>();
        Author(template.Add<T>(), ("m_animator", template.Add<Animator>()), ("m_isButtonUI", true));
        return SceneObject.Copy(template, parent).Get<T>();
    }

    private void Listen(UIAnimator button)
    {
        button.RegistButtonAnimation();
        button.OnPress.Subscribe(_ => m_calls.Add("press"));
        button.OnReturn.Subscribe(_ => m_calls.Add("return"));
        button.OnSubmit.Subscribe(_ => m_calls.Add("submit"));
        button.OnFinishRelease.Subscribe(_ => m_calls.Add("finish"));
    }

    private Vector2 middle => MiddleOf(m_button.sceneObject);

    /// <summary>
    /// The pointer spends one frame at the new place before it is released, so leaving the button
    /// is noticed before the lift.
    /// </summary>
    private static void LiftAt(Vector2 position)
    {
        Drag(position);
        Lift();
    }

    [Theory]
    [InlineData(false, "down up")]
    [InlineData(true, "")] // one is there already
    public void AButtonLeadsToAnotherSceneOnly(bool isCurrentScene, string expected)
    {
        var button = Author(new SceneObject("Tab").Add<SceneTransitionButton>(), ("m_button", m_button));
        button.OnPointerDownObservable.Subscribe(_ => m_calls.Add("down"));
        button.OnPointerUpObservable.Subscribe(_ => m_calls.Add("up"));
        button.Setup(isCurrentScene);
        PressAt(middle);
        LiftAt(middle);
        // The inner button writes its own press and submit into the same list, so only the words
        // of the outer one are compared.
        Assert.Equal(expected, string.Join(' ', m_calls.Where(static call => call is "down" or "up")));
    }

    [Fact]
    public void ButtonTakesNoNewPressUntilItsReleaseHasPlayed()
    {
        PressAt(middle);
        LiftAt(middle);
        PressAt(middle);
        LiftAt(middle);
        // The second press and lift fall into the release animation and leave no trace; only after
        // finish does a press count again.
        Assert.Equal(["press", "submit"], m_calls);
        Step(20);
        Assert.Equal(["press", "submit", "finish"], m_calls);
        PressAt(middle);
        Assert.Equal("press", m_calls[^1]);
    }

    [Fact] // A window that Escape has closed while the mouse was held on its button is closed by Escape again.
    public void ButtonSwitchedOffUnderThePointerAnswersKeysAfterwards()
    {
        PressAt(middle);
        m_button.sceneObject.SetActive(false);
        Lift();
        m_button.sceneObject.SetActive(true);
        m_button.PressByPad();
        // The one press comes from the pointer. PressByPad adds just the submit, which a press
        // still held from before would have blocked.
        Assert.Equal(["press", "submit"], m_calls);
    }

    [Fact]
    public void LeavingLetsGoAndComingBackReleasesAllTheSame()
    {
        PressAt(middle);
        // The button is 100 wide, so 300 to the side is well outside.
        LiftAt(middle + new Vector2(300, 0));
        Assert.Equal(["press", "return"], m_calls);

        PressAt(middle);
        Drag(middle + new Vector2(300, 0));
        LiftAt(middle);
        // Coming back with the pointer still down submits without a second press, although return
        // was already reported.
        Assert.Equal(["press", "return", "press", "return", "submit"], m_calls);
    }

    [Theory] // a pressed button gets smaller
    [InlineData(0, "submit")]
    [InlineData(300, "return")]
    public void AButtonPressedAtItsEdgeIsPressed(float way, string expected)
    {
        m_button.OnPress.Subscribe(_ => m_button.transform.localScale = new(0.9f));
        // The button is 50 high, so 24 above the middle is 1 inside its edge. At a scale of 0.9
        // the edge moves in to 22.5 and the resting pointer lies outside, which must not count as
        // leaving.
        var edge = middle + new Vector2(0, 24);
        PressAt(edge);
        Step(3);
        LiftAt(edge + new Vector2(way, 0));
        Assert.Equal(["press", expected], m_calls);
    }

    [Fact]
    public void PauseBringsBackWhatWasAndCountsOnce()
    {
        var manager = new UIAnimatorManager(1);
        manager.Regist(0, m_button);
        PressAt(middle);
        LiftAt(middle);
        Assert.Empty(m_calls); // not switched on yet
        manager.ActivateButtonWithBroadcast(0);
        manager.PauseButton();
        // Pauses do not add up: after two of them a single ResumeButton makes the button active
        // again.
        manager.PauseButton();
        PressAt(middle);
        LiftAt(middle);
        Assert.Empty(m_calls);
        manager.ResumeButton();
        PressAt(middle);
        Assert.Equal(["press"], m_calls);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(300)] // lets go elsewhere
    public void AButtonThatIsHeldWhileAWindowOpensComesBackUp(float way)
    {
        var piece = Hang("PageList");
        var button = piece.transform.FindChild("Turn/On")!.sceneObject.Get<UIAnimator>();
        var manager = new UIAnimatorManager(1);
        manager.Add(button, () => m_calls.Add("submit"));
        manager.ActivateButtonWithBroadcast(0);
        PressAt(MiddleOf(button.sceneObject));
        // Lets the press animation reach its state before the cover comes.
        Step(20);
        Assert.True(IsIn(Press));
        using (Controls.Cover(m_button))
        {
            LiftAt(MiddleOf(button.sceneObject) + new Vector2(way, 0));
            Step(2);
            // Under the cover even a lift right on the button must lead to Return and not to a
            // submit.
            Assert.True(IsIn(Return));
        }
        Assert.Empty(m_calls);

        bool IsIn(UIAnimation type) => button.Animator!.IsMatchState(0, ButtonStates.general[type]);
    }

    [Theory] // the list moves either way
    [InlineData(40, "submit")]
    [InlineData(41, "return")]
    public void LongDragInAListLetsGoOfTheButton(float way, string expected)
    {
        var content = Hang("ScrollList").GetInChildren<UIInfinityScroll>().Rect;
        // Makes the content long enough to be scrolled.
        content.height = 2000;
        var button = Create<UIAnimatorInScrollRect>(content);
        button.Initialize(s_states);
        Listen(button);
        button.transform.position = new(640, 300, 0);
        Step();
        ScreenFixture.PressAt(new(640, 300));
        // The way is split into ten frames, 4 units each for 40. A total of 40 still keeps the
        // press and 41 loses it.
        for (var i = 1; i <= 10; i++)
            Drag(new(640, 300 + way * i / 10));
        Lift();
        Assert.Equal(["press", expected], m_calls);
        // Holds in both cases, so the list also moves under a button that still submits.
        Assert.True(content.anchoredPosition.Y > 15);
    }
}
