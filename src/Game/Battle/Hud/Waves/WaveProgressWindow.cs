namespace Kelvo.Battle.UI;

/// <summary>One wave in the row of waves.</summary>
public sealed class WaveProgressWindow : Component
{
    private static readonly int STATE_FINISH = Crc32.Of("finish");

    [Authored] private Animator m_animator;
    [Authored] private Image m_gauge;

    /// <summary>Around the wave that is being fought.</summary>
    [Authored] private SceneObject m_ring;

    [Authored] private SceneObject m_bossSign;
    [Authored] private Sprite m_bossBar;

    private bool m_isFinished;

    public bool isCurrent { set => m_ring.SetActive(value); }

    public void Progress(float progress) => m_gauge.fillAmount = progress;

    /// <summary>Warns that it ends with a boss.</summary>
    public void ShowBoss()
    {
        m_bossSign.SetActive(true);
        m_gauge.sprite = m_bossBar;
    }

    public void Finish()
    {
        if (m_isFinished)
            return;
        m_isFinished = true;
        isCurrent = false;
        m_bossSign.SetActive(false);
        m_animator.Play(STATE_FINISH, 0, 0);
    }
}
