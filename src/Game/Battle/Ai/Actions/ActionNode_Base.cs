namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>
/// Something that a body does. Its tree looks at it about ten times a second. The body is on the blackboard before its tree is
/// built.
/// </summary>
public abstract class ActionNode_Base(int instanceID) : BehaviourNode
{
    protected BlackboardObjectData self { get; } = Blackboard.instance.GetObjectData(instanceID)
        ?? throw new InvalidOperationException($"The object {instanceID} is not on the blackboard. Initialize its body before you build its tree.");

    protected CharacterComponent body => field ??= self.gameObject.Get<CharacterComponent>();
    protected NavigationAgent agent => body.navMeshAgent;
    protected Vector3 position => body.transform.position;
    protected bool isSkillBound => body.skill.isSkillRunningBind;

    /// <summary>None without a target, or when it has gone.</summary>
    protected BlackboardObjectData? target => Blackboard.instance.GetObjectData(self.targetGameObjectID);

    protected static Vector3 Turn(Vector3 direction, float degrees) => Vector3.Transform(direction, Rotations.About(Vector3.UnitY, degrees));

    protected static Vector3 Toward(Vector3 from, Vector3 to) => from == to ? Vector3.UnitZ : Vector3.Normalize(to - from);
}
