namespace Kelvo.Battle;

/// <summary>The belt across the screen that says what happens.</summary>
public sealed class BattleCommentary : Component
{
    private static readonly int STATE_HASH = Crc32.Of("battle_commentary");

    [Authored] private Text m_text;
    [Authored] private Animator m_animator;

    public void Play(Words words)
    {
        m_text.text = words.text;
        EventID.Play_SE_BATTLE_MESSAGE_IN.Post();
        m_animator.Play(STATE_HASH, 0, 0);
    }

    public bool IsFinished() => m_animator.IsFinished(0, STATE_HASH);
}
