namespace Kelvo.Battle.UI;

using Engine;

/// <summary>One wave in the row of waves.</summary>
public sealed class WaveProgressWindow : Component
{
    private const int STATE_FINISH = unchecked((int)0x8A58CBFE);

    [Authored] private Animator m_animator = null!;
    [Authored] private Image m_gauge = null!;

    /// <summary>Around the wave that is being fought.</summary>
    [Authored] private SceneObject m_ring = null!;

    [Authored] private SceneObject m_bossSign = null!;

    public bool isCurrent { set => m_ring.SetActive(value); }

    /// <summary>It ends with a boss.</summary>
    public bool isBoss { set => m_bossSign.SetActive(value); }

    public void Progress(float progress) => m_gauge.fillAmount = progress;

    public void Finish()
    {
        isCurrent = isBoss = false;
        m_animator.Play(STATE_FINISH, 0, 0);
    }
}
