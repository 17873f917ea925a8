namespace Kelvo;

using Engine;
using Kelvo.KvAnimator.ControllerParameter;

/// <summary>Those who come to the table at the end. Each child of the object stands at its place, looking at the table.</summary>
public sealed class SupperGuests : Component
{
    [Authored] private float m_distance = 18;
    [Authored] private float m_seconds = 3;

    /// <summary>Each guest takes a little longer than the one before.</summary>
    [Authored] private float m_secondsBetween = 0.35f;

    /// <summary>They walk in from where nobody sees them. Until then they are not there.</summary>
    public void Come()
    {
        sceneObject.SetActive(true);
        var seconds = m_seconds;
        foreach (var guest in transform.children)
        {
            var place = guest.position;
            guest.position -= guest.forward * m_distance;
            var animator = guest.sceneObject.FindInChildren<Animator>();
            animator?.SetFloat(M_base.PARAMETER_SPEED, 1);
            Tweens.Move(guest, place, seconds, completed: () => animator?.SetFloat(M_base.PARAMETER_SPEED, 0));
            seconds += m_secondsBetween;
        }
    }
}
