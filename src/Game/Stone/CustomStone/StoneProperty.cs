namespace Kelvo.CustomStone;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>A place for a property of a stone: what it is called, its value, and after a change the one that it had.</summary>
public sealed class StoneProperty : Component
{
    /// <summary>How much faster the marks of a property beat that has just changed.</summary>
    private const float COEFFICIENT_SPEED = 5;

    private static readonly Dictionary<UIAnimation, int> s_focusStates = new() { [Idle] = Crc32.Of("focus_idle") };

    [Authored] private SceneObject m_propertyObj;
    [Authored] private SceneObject m_emptySign;
    [Authored] private Text m_propertyText;
    [Authored] private Text m_propertyValueText;
    [Authored] private SceneObject m_oldValue;
    [Authored] private Text m_oldValueText;
    [Authored] private UIAnimator m_focusDesc;
    [Authored] private UIAnimator m_focusValue;

    public void Initialize()
    {
        m_focusDesc.Initialize(s_focusStates);
        m_focusValue.Initialize(s_focusStates);
    }

    /// <param name="name">None for an empty place.</param>
    /// <param name="value">None if the property has gone.</param>
    /// <param name="oldValue">None if there is nothing to compare with.</param>
    public void Show(string? name, string? value, string? oldValue)
    {
        m_propertyObj.SetActive(name != null);
        m_emptySign.SetActive(name == null);
        m_propertyText.text = name ?? "";
        m_propertyValueText.text = value ?? "–";
        m_oldValue.SetActive(oldValue != null);
        m_oldValueText.text = oldValue ?? "";
    }

    /// <summary>Frames the whole place, only its value, or nothing.</summary>
    public void SetFocus(bool isPlace, bool isValue, bool isFast)
    {
        foreach (var (mark, isSeen) in new[] { (m_focusDesc, isPlace), (m_focusValue, isValue) })
        {
            mark.sceneObject.SetActive(isSeen);
            mark.Animator?.speed = isFast ? COEFFICIENT_SPEED : 1;
            mark.PlayIdleAnimation();
        }
    }
}
