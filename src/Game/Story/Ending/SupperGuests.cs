namespace Kelvo;

/// <summary>Those who come to the table at the end. Each child of the object stands at its place, looking at the table.</summary>
public sealed class SupperGuests : Component
{
    private const float HOP_SECONDS = 0.3f, TURN_SECONDS = 0.4f;

    [Authored] private float m_distance = 18;
    [Authored] private float m_seconds = 3;

    /// <summary>Each guest takes a little longer than the one before.</summary>
    [Authored] private float m_secondsBetween = 0.35f;

    private readonly List<Tween> m_walks = [];

    /// <summary>They walk in from where nobody sees them. Until then they are not there.</summary>
    public void Come()
    {
        sceneObject.SetActive(true);
        var seconds = m_seconds;
        foreach (var guest in transform.children)
        {
            // Whoever has a chair hops onto it.
            var seat = guest.position;
            var foot = seat with { Y = 0 };
            guest.position = foot - guest.forward * m_distance;
            var animator = guest.sceneObject.FindInChildren<Animator>();
            animator?.SetFloat(M_base.PARAMETER_SPEED, 1);
            m_walks.Add(Tweens.Move(guest, foot, seconds, completed: () =>
            {
                animator?.SetFloat(M_base.PARAMETER_SPEED, 0);
                Tweens.Move(guest, seat, HOP_SECONDS, EasingType.easeOutBack);
            }));
            seconds += m_secondsBetween;
        }
    }

    /// <summary>They turn round and go back to where they came from.</summary>
    public void Leave()
    {
        m_walks.ForEach(static walk => walk.Cancel());
        foreach (var guest in transform.children)
        {
            guest.sceneObject.FindInChildren<Animator>()?.SetFloat(M_base.PARAMETER_SPEED, 1);
            var away = guest.position - guest.forward * m_distance;
            Tweens.Turn(guest, Vector3.UnitY, 180, TURN_SECONDS);
            Tweens.Move(guest, away, m_seconds, completed: () => guest.sceneObject.SetActive(false));
        }
    }
}
