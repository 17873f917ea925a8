/*
 * Picks a point beside the body on the first look, sends the agent there and reports Running until
 * the agent has no path left. Then the state falls back to None, so the next look picks a new
 * step.
 */
namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>A step to the side, seen from the target.</summary>
public sealed class ActionNode_AxisYMove(
    int instanceID, float distance, ActionNode_AxisYMove.Direction direction, float degreeMin, float degreeMax) : ActionNode_Base(instanceID)
{
    private State m_state;

    public enum Direction { Right, Left, Random }
    public enum State { None, Running }

    public override Status Update()
    {
        if (target is not { } found || isSkillBound)
            return Status.Failure;
        if (m_state == State.Running)
        {
            if (agent.hasPath)
                return Status.Running;
            m_state = State.None;
            return Status.Success;
        }
        var side = direction == Direction.Random ? (Direction)Rng.Range(0, 2) : direction;
        var degrees = degreeMax > degreeMin ? Rng.Range(degreeMin, degreeMax) : degreeMin;
        var away = Toward(found.gameObject.transform.position, position);
        // Turning the direction away from the target by 90 degrees steps straight sideways; 70
        // also moves back a little.
        agent.SetDestination(position + distance * Turn(away, side == Direction.Left ? -degrees : degrees));
        m_state = State.Running;
        return Status.Running;
    }
}
