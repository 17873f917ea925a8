namespace Kelvo.SpecialTraining;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>A tab and its page.</summary>
public sealed class TabButton
{
    public required UIAnimator m_animator;
    public required SceneObject m_content;

    /// <param name="selected">Called at each press.</param>
    public void Initialize(Action selected)
    {
        m_animator.Initialize(ButtonStates.tab);
        m_animator.SetupTouchType(UIAnimator.TouchType.Press);
        m_animator.OnPress.Subscribe(_ => selected()).AddTo(m_animator);
    }

    /// <param name="isSelected">Its page is shown.</param>
    /// <param name="normalizedTime">From where on the change plays; 1 shows only its end.</param>
    public void SetSelected(bool isSelected, float normalizedTime)
    {
        m_animator.SetTime(isSelected ? Select : UnSelect, normalizedTime);
        m_animator.ResetDown();
        m_content.SetActive(isSelected);
    }
}
