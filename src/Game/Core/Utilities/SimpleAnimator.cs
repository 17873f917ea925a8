namespace Kelvo;

/// <summary>Switches an animator from one of its numbered states to another, for scenes that need no more than that.</summary>
public sealed class SimpleAnimator : Component
{
    // The parameters "isChange" and "index" of whatever controller the scene gives it.
    private const int IS_CHANGE = -2126514950;
    private const int INDEX = -2139920639;

    private Animator? m_animator;

    protected override void OnCreated() => m_animator = sceneObject.FindInChildren<Animator>();

    public void Change(int index)
    {
        m_animator?.SetFloat(INDEX, index);
        m_animator?.SetTrigger(IS_CHANGE);
    }
}
