namespace Kelvo.Battle.AI;

/// <summary>
/// What everybody in a battle may know about one object. The object's body and its blackboard entry hold the same instance.
/// </summary>
public sealed class AIStatus
{
    public const int TARGET_ID_NONE = -1;
    private const int TARGETING_PRIORITY_DEFAULT = 128;

    public enum LifeState
    {
        Alive,

        /// <summary>Out of life, but still falling.</summary>
        DeadReserve,
        Dead,

        /// <summary>On the way back.</summary>
        Revival,
    }

    public enum ActionState
    {
        Idle,

        /// <summary>A skill is running.</summary>
        Attack,

        /// <summary>There is a target.</summary>
        Targeting,
    }

    public LifeState lifeState { get; set; } = LifeState.Alive;
    public ActionState actionState { get; set; } = ActionState.Idle;

    /// <summary>The instance id of the object that is targeted.</summary>
    public int targetGameObjectID { get; set; } = TARGET_ID_NONE;

    /// <summary>How much others prefer this object when they see several.</summary>
    public int targetingPriority { get; set; } = TARGETING_PRIORITY_DEFAULT;

    public bool IsAlive() => lifeState == LifeState.Alive;
    public bool IsRevival() => lifeState == LifeState.Revival;
    public bool IsInAction() => actionState is ActionState.Attack or ActionState.Targeting;
    public bool IsTargetting() => actionState == ActionState.Targeting && targetGameObjectID != TARGET_ID_NONE;
    public bool IsAttack() => actionState == ActionState.Attack;
}
