namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A body that can be pushed.</summary>
public interface IKnockBackable
{
    /// <summary>How far a push takes it.</summary>
    float CalculateKnockBackDistance(float distance);
}
