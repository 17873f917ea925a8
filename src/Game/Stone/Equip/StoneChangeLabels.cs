/*
 * Show fills the two lines through Write, moves the labels to the given place and plays their
 * animation with a sound. Initialize must come first, since it gives the animator its state.
 */
namespace Kelvo.CustomMonster;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>Tells beside a place of the board what a change of its stone has done to life and attack.</summary>
public sealed class StoneChangeLabels : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new() { [In] = Crc32.Of("stone_change") };

    [Authored] private UIAnimator m_animator;
    [Authored] private Text m_hpText;
    [Authored] private Text m_atkText;
    [Authored] private Color m_plusColor = new(0, 0, 1);
    [Authored] private Color m_minusColor = new(1, 0, 0);

    /// <summary>To be called once.</summary>
    public void Initialize() => m_animator.Initialize(s_states);

    public void Show(Vector3 position, int hp, int attack)
    {
        // Leaves before anything is touched, so labels still showing an earlier change stay as
        // they are.
        if (hp == 0 && attack == 0)
            return;
        Write(m_hpText, hp, Words.GlimStatus_Hp);
        Write(m_atkText, attack, Words.GlimStatus_Atk);
        transform.position = position;
        sceneObject.SetActive(true);
        // Back to the start, so that a second change replays the animation from its beginning.
        m_animator.SetTime(In, 0);
        m_animator.PlayInAnimation();
        // Not either-or: +50 life with -20 attack posts both sounds.
        if (hp > 0 || attack > 0)
            EventID.Play_SE_SYS_STONE_SET_UP.Post();
        if (hp < 0 || attack < 0)
            EventID.Play_SE_SYS_STONE_SET_DOWN.Post();
    }

    private void Write(Text line, int change, Words name)
    {
        line.sceneObject.SetActive(change != 0);
        if (change == 0)
            return;
        // The word carries the sign, so the number goes in without it: -35 becomes Minus with 35.
        var value = (change > 0 ? Words.GlimStatus_Plus : Words.GlimStatus_Minus).With(Math.Abs(change), 6);
        line.text = $"{name.text} {value}";
        line.color = change > 0 ? m_plusColor : m_minusColor;
    }
}
