namespace Kelvo.CustomTeam;

/// <summary>Stands for one of several teams by its number.</summary>
public sealed class CustomTeamChangeButton : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.Select] = 946830505,
        [UIAnimation.UnSelect] = 226011460,
    };

    [Authored] internal UIAnimator m_animator;
    [Authored] internal Text m_numberText;

    private readonly Subject<int> m_onPointDown = new();
    private int m_teamIndex;

    /// <summary>Tells which team has been touched.</summary>
    public Observable<int> OnPointDown => m_onPointDown;

    public void Setup(int index)
    {
        m_teamIndex = index;
        m_animator.Initialize(s_states);
        m_animator.OnPress.Subscribe(_ => m_onPointDown.OnNext(m_teamIndex)).AddTo(this);
        m_numberText.text = Words.MiscSystem_TeamNo.With(index + 1, 3);
    }

    public void Select() => m_animator.PlaySelectAnimation();
    public void UnSelect() => m_animator.PlayUnSelectAnimation();
}
