namespace Kelvo.Tests.Core;

using Kelvo.Tests.Ui;
using Xunit;

public sealed class ControlsTests : ScreenFixture
{
    private readonly UIAnimatorManager m_screen;
    private readonly UIAnimator m_below, m_above;
    private readonly Component m_owner;

    public ControlsTests()
    {
        m_screen = new(2);
        (m_below, m_above) = (Box("Below", 100, 100, 50, 50).Add<UIAnimator>(), Box("Above", 300, 100, 50, 50).Add<UIAnimator>());
        m_owner = Box("Owner", 500, 100, 50, 50).Add<UIAnimator>();
        m_screen.Regist(0, m_below);
        m_screen.Regist(1, m_above);
        m_screen.ActivateWithBroadcast(0);
    }

    [Fact]
    public void ButtonsAnswerWhenTheLastHoldHasEnded()
    {
        var (first, second) = (Controls.Hold(m_owner), Controls.Hold(m_owner));
        second.Dispose();
        second.Dispose();
        Assert.False(m_below.IsActiveButtonBC);
        first.Dispose();
        Assert.True(m_below.IsActiveButtonBC);
    }

    [Fact]
    public void WhatIsSwitchedMeanwhileHoldsAfterwards()
    {
        using (Controls.Hold(m_owner))
            m_screen.ActivateWithBroadcast(1);
        Assert.False(m_below.IsActiveButtonBC);
        Assert.True(m_above.IsActiveButtonBC);
    }

    [Fact]
    public void OpenLayerAnswersUntilSomethingLiesOverIt()
    {
        using var old = Controls.Hold(m_owner);
        using (Controls.Cover(m_owner, m_screen, 1))
        {
            Assert.True(m_above.IsActiveButtonBC);
            using (Controls.Hold(m_owner))
                Assert.False(m_above.IsActiveButtonBC);
            Assert.True(m_above.IsActiveButtonBC);
        }
        Assert.False(m_above.IsActiveButtonBC);
        old.Dispose();
        Assert.True(m_below.IsActiveButtonBC);
    }

    /// <summary>Who waits for the player would wait for ever.</summary>
    [Fact]
    public void WorkBelowDoesNotSilenceAnOpenScreen()
    {
        using var menu = Controls.Cover(m_owner, m_screen, 1);
        using var work = Controls.Hold(m_below);
        Assert.True(m_above.IsActiveButtonBC);
        using var window = Controls.Cover(m_below);
        Assert.False(m_above.IsActiveButtonBC);
    }

    [Fact]
    public void ErrorAndOwnerEndAHold()
    {
        m_owner.Run(Fail());
        Assert.True(Controls.IsHeld(Held.Time));
        Step(2);
        Assert.False(Controls.IsHeld(Held.Time));
        Assert.Equal(1, Time.scale);

        Controls.Hold(m_owner, Held.Player | Held.Time);
        errors.Clear(); // the one above
        EngineObject.Destroy(m_owner.sceneObject);
        Step(2);
        Assert.Empty(Controls.holds);
        Assert.Equal(1, Time.scale);

        async Flow Fail()
        {
            using var hold = Controls.Hold(m_owner, Held.Player | Held.Time);
            await Engine.Step.nextFrame;
            throw new InvalidOperationException("on purpose");
        }
    }
}
