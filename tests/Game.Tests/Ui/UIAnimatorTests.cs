namespace Kelvo.Tests.Ui;

using System.Numerics;
using Engine;
using Kelvo.UI;
using R3;
using Xunit;
using static Kelvo.UI.UIAnimator.AnimationType;

public sealed class UIAnimatorTests
{
    private static readonly Dictionary<UIAnimator.AnimationType, int> s_states = new() { [Press] = 1, [Release] = 2, [Return] = 3 };
    private readonly List<string> m_calls = [];
    private readonly UIAnimator m_button;

    public UIAnimatorTests()
    {
        GameLoop.Reset();
        var events = new SceneObject("events");
        events.Add<EventSystem>();
        events.Add<PointerModule>();
        var canvas = new SceneObject("canvas", new RectTransform(), null);
        canvas.Add<Canvas>();
        // Content sets the fields of a button: made as a template here too.
        var template = SceneObject.CreatePrototype("button", new RectTransform(), null);
        template.Add<TouchArea>();
        var (animator, button) = (template.Add<Animator>(), template.Add<UIAnimator>());
        Set("m_animator", animator);
        Set("m_isButtonUI", true);
        m_button = SceneObject.Copy(template, canvas.transform).Get<UIAnimator>();
        ((RectTransform)m_button.transform).sizeDelta = new(100, 50);
        m_button.Initialize(s_states);
        m_button.RegistButtonAnimation();
        m_button.OnPress.Subscribe(_ => m_calls.Add("press"));
        m_button.OnReturn.Subscribe(_ => m_calls.Add("return"));
        m_button.OnSubmit.Subscribe(_ => m_calls.Add("submit"));
        m_button.OnFinishRelease.Subscribe(_ => m_calls.Add("finish"));

        void Set(string field, object value) =>
            typeof(UIAnimator).GetField(field, System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!.SetValue(button, value);
    }

    private static void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            GameLoop.Step(0.02f);
    }

    private Vector2 middle => new(m_button.transform.position.X, m_button.transform.position.Y);

    private void PressAt(Vector2 position)
    {
        Engine.Input.feed.MovePointer(position);
        Engine.Input.feed.PressPointer();
        Step();
    }

    private static void LiftAt(Vector2 position)
    {
        Engine.Input.feed.MovePointer(position);
        Step();
        Engine.Input.feed.ReleasePointer();
        Step();
    }

    [Fact]
    public void ButtonTakesNoNewPressUntilItsReleaseHasPlayed()
    {
        PressAt(middle);
        LiftAt(middle);
        PressAt(middle);
        LiftAt(middle);
        Assert.Equal(["press", "submit"], m_calls);
        Step(20);
        Assert.Equal(["press", "submit", "finish"], m_calls);
        PressAt(middle);
        Assert.Equal("press", m_calls[^1]);
    }

    [Fact]
    public void LeavingLetsGoAndComingBackReleasesAllTheSame()
    {
        PressAt(middle);
        LiftAt(middle + new Vector2(300, 0));
        Assert.Equal(["press", "return"], m_calls);

        PressAt(middle);
        Engine.Input.feed.MovePointer(middle + new Vector2(300, 0));
        Step();
        LiftAt(middle);
        Assert.Equal(["press", "return", "press", "return", "submit"], m_calls);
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
        manager.PauseButton();
        PressAt(middle);
        LiftAt(middle);
        Assert.Empty(m_calls);
        manager.ResumeButton();
        PressAt(middle);
        Assert.Equal(["press"], m_calls);
    }
}
