namespace Kelvo.Battle.AI;

/// <summary>What the blackboard knows about one object.</summary>
public sealed class BlackboardObjectData(SceneObject gameObject, AIStatus status, float radius)
{
    public const int UserDataMax = 16;

    public SceneObject gameObject { get; } = gameObject;

    /// <summary>The same that the object's body holds.</summary>
    public AIStatus AIStatus { get; } = status;

    /// <summary>Of the object's body, so that reach can be measured from edge to edge.</summary>
    public float radius { get; } = radius;

    /// <summary>Numbers that the object's behaviour tree keeps in mind.</summary>
    public Dictionary<string, float> userData { get; } = new(UserDataMax);

    public AIStatus.ActionState actionState => AIStatus.actionState;
    public AIStatus.LifeState lifeState => AIStatus.lifeState;
    public int targetGameObjectID => AIStatus.targetGameObjectID;
    public int targetingPriority => AIStatus.targetingPriority;

    public bool IsAlive() => AIStatus.IsAlive();
    public bool IsRevival() => AIStatus.IsRevival();
    public bool IsInAction() => AIStatus.IsInAction();
    public bool IsTargetting() => AIStatus.IsTargetting();
    public bool IsAttack() => AIStatus.IsAttack();
}
