namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Goes on with a motion for a while and then ends it. A target interrupts it unless it is forced.</summary>
public sealed class ActionNode_AnimationSecond(
    int instanceID, Motion startType, Motion endType, float second, bool isForce) : ActionNode_Lasting(instanceID)
{
    private const float NOT_COUNTING = -1;

    private float m_secondCount = NOT_COUNTING;

    protected override bool CanContinue()
    {
        if (isForce || !self.IsTargetting())
            return true;
        body.RequestMotion(endType);
        return false;
    }

    protected override void Begin()
    {
        body.RequestMotion(startType);
        m_secondCount = NOT_COUNTING;
    }

    protected override bool Continue()
    {
        if (m_secondCount == NOT_COUNTING)
        {
            m_secondCount = 0;
            return false;
        }
        m_secondCount += Time.delta;
        if (m_secondCount < second)
            return false;
        body.RequestMotion(endType);
        return true;
    }
}
