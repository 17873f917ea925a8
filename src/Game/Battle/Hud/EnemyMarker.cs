namespace Kelvo.Battle.UI;

/// <summary>Points from the edge of the screen at somebody beyond it. The farther that is, the smaller the mark.</summary>
public sealed class EnemyMarker : Component
{
    private static readonly int STATE_HASH_ENEMY_MARK_IN = Crc32.Of("enemy_mark_in");
    private static readonly int STATE_HASH_ENEMY_MARK_IDLE = Crc32.Of("enemy_mark_idle");
    private static readonly int STATE_HASH_ENEMY_MARK_OUT = Crc32.Of("enemy_mark_out");

    [Authored] private Animator m_animator;
    [Authored] private Image m_image;

    // How far beyond the edge the target has to be for the mark to come, and for it to be smallest; 1 is half the screen.
    [Authored] private float m_minValue = 0.2f;
    [Authored] private float m_maxValue = 0.5f;

    // What other pieces take of the screen.
    [Authored] private float m_marginBottom;
    [Authored] private float m_marginTop;

    private float m_outLimitMax;
    private float m_outLimitMin;
    private float m_orthoSizeMax;
    private Vector2 m_markerSize;

    protected override void OnCreated()
    {
        m_outLimitMax = 1 + m_minValue;
        m_outLimitMin = -1 - m_minValue;
        m_orthoSizeMax = 2 * (m_maxValue + 1) * (m_maxValue + 1);
        m_markerSize = m_image.rectTransform.size / 2;
    }

    /// <returns>The mark is gone: the target can be seen.</returns>
    public bool UpdateMarker(SceneObject owner, SceneObject target)
    {
        var (from, to) = (owner.transform.position, target.transform.position);
        var radius = target.Find<EnemySpawnObject>()?.radius ?? 0;
        var aim = from == to ? to : to + Vector3.Normalize(from - to) * radius;
        var seen = EngineCamera.GetMain().WorldToViewport(aim);
        var place = new Vector2(seen.X * 2 - 1, seen.Y * 2 - 1);
        // Behind the camera everything is mirrored, and nothing is seen.
        if (seen.Z < 0)
            place = -2 * m_outLimitMax * Vector2.Normalize(place);
        Place(place);
        if (place.X <= m_outLimitMax && place.X >= m_outLimitMin && place.Y <= m_outLimitMax && place.Y >= m_outLimitMin)
            return Hide();
        if (m_animator.IsMatchState(0, STATE_HASH_ENEMY_MARK_IDLE))
            m_animator.SetTime(0, STATE_HASH_ENEMY_MARK_IDLE, Math.Clamp(1 - place.LengthSquared() / m_orthoSizeMax, 0, 1));
        else if (!m_animator.IsMatchState(0, STATE_HASH_ENEMY_MARK_IN))
            m_animator.Play(STATE_HASH_ENEMY_MARK_IN);
        return false;
    }

    /// <returns>The mark is gone.</returns>
    public bool Hide()
    {
        if (m_animator.IsMatchState(0, STATE_HASH_ENEMY_MARK_OUT))
            return m_animator.IsFinished(0, STATE_HASH_ENEMY_MARK_OUT);
        m_animator.Play(STATE_HASH_ENEMY_MARK_OUT);
        return false;
    }

    private void Place(Vector2 place)
    {
        var at = Screen.area.min + (place + Vector2.One) / 2 * Screen.area.size;
        var half = m_markerSize * m_image.transform.localScale.X;
        m_image.transform.position = new(
            Math.Clamp(at.X, half.X, Screen.width - half.X),
            Math.Clamp(at.Y, half.Y + m_marginBottom, Screen.height - half.Y - m_marginTop), 0);
    }
}
