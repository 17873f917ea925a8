namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Turns to where the target stands when the turn begins, quickly at first and then ever more slowly.</summary>
public sealed class ActionNode_TurnToSmooth(int instanceID, float second) : ActionNode_Lasting(instanceID)
{
    private Quaternion m_goalRotation = Quaternion.Identity;
    private float m_secondCount;

    protected override bool CanContinue() => target is { } found && found.IsAlive();

    protected override void Begin()
    {
        m_secondCount = 0;
        m_goalRotation = Rotations.Look(target!.gameObject.transform.position - position);
    }

    protected override bool Continue()
    {
        if (!body.isAwake)
            return false; // asleep, frozen, or standing still for a show
        m_secondCount += Time.delta;
        body.transform.rotation = Rotations.Slerp(body.transform.rotation, m_goalRotation, m_secondCount / second);
        return m_secondCount >= second;
    }
}
