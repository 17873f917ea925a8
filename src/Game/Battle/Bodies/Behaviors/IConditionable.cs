namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A body that can be brought into states.</summary>
public interface IConditionable
{
    void ApplyCondition(ConditionID dataID, float activeRatio, bool isForce, SceneObject? kicker, int skillIndex, int attackValue);
    void ApplyCondition(Condition.ApplyConditionArguments args);
}
