namespace Kelvo.Battle.UI;

using Kelvo.Tests;
using Xunit;

/// <summary>What the player reads of the time that is left.</summary>
public sealed class BattleTimerTests : IDisposable
{
    private readonly GameHost m_game = new();
    private readonly SceneObject m_panel;
    private readonly BattleTimer m_timer = new();

    public BattleTimerTests()
    {
        m_game.WaitForScene(ScenePath.TITLE_TITLE);
        var hud = SceneObject.Copy(Bundle.Open("prefabs_battle")!.Load<Template>("Hud")!);
        m_panel = hud.transform.FindChild("Timer/Panel")!.sceneObject;
    }

    public void Dispose() => m_game.Dispose();

    [Theory]
    [InlineData(180, 0, "03:00", false)]
    [InlineData(180, 60.5f, "01:59", false)]
    [InlineData(180, 120, "01:00", false)]
    [InlineData(180, 120.5f, "59", true)]
    [InlineData(45, 0, "45", false)] // so short a stage needs no warning
    [InlineData(45, 41.5f, "3", false)]
    public void ShowsTheRest(int limit, float elapsed, string text, bool warns)
    {
        m_timer.Initialize(limit, m_panel.Get<UIAnimator>());
        m_timer.SetTimer(elapsed);
        GameHost.Step(2);
        Assert.Equal(text, m_panel.FindAll<Text>().Single(static line => line.sceneObject.isActiveInHierarchy).text);
        Assert.Equal(warns, m_panel.transform.FindChild("Warning")!.sceneObject.isActive);
    }

    [Fact]
    public void TimeIsUpOnlyBeyondTheLimit()
    {
        m_timer.Initialize(10, m_panel.Get<UIAnimator>());
        Assert.False(m_timer.UpdateTime(10));
        Assert.True(m_timer.UpdateTime(0.01f));
    }

    [Fact]
    public void NothingCountsWithoutALimit()
    {
        m_timer.Initialize(0, m_panel.Get<UIAnimator>());
        Assert.False(m_timer.UpdateTime(1000));
        Assert.Equal((0, true, false), (m_timer.timer, m_timer.IsRemain(), m_panel.isActiveInHierarchy));
    }
}
