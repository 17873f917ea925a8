/*
 * Turns the UIAnimator on its own object into a button that, when pushed, wipes to the scene named
 * in m_nextSceneName.
 */
namespace Kelvo.Test;

/// <summary>A button that leads to any scene.</summary>
public sealed class TestTransitionButton : Component
{
    [Authored] private string m_nextSceneName = "";

    private readonly UIAnimatorManager m_buttons = new(1);

    protected override void OnStart()
    {
        m_buttons.Add(Get<UIAnimator>(), () => scenes.Next(m_nextSceneName, FadeType.Wipe));
        m_buttons.ActivateWithBroadcast(0);
    }
}
