namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A body that picks out others to fight.</summary>
public interface ITargetingable
{
    /// <summary>Whether it takes the target now.</summary>
    bool ApplyTarget(Target target);

    /// <summary>Has it take the target as soon as it can.</summary>
    void ReserveTarget(Target target);

    void UpdateTarget();
    void ClearTarget();
}
