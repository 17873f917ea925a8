namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Plays a motion a number of times. A target interrupts it unless it is forced.</summary>
public sealed class ActionNode_AnimationCount(int instanceID, Motion type, int num, bool isForce) : ActionNode_Lasting(instanceID)
{
    private int m_count;

    protected override bool CanContinue() => isForce || !self.IsTargetting();

    protected override void Begin()
    {
        body.RequestMotion(type);
        m_count = 1;
    }

    protected override bool Continue()
    {
        if (!body.IsFinishedMotion(type))
            return false;
        if (m_count >= num)
            return true;
        body.RequestMotion(type);
        m_count++;
        return false;
    }
}
