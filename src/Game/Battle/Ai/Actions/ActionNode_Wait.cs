namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Stands for a while, unless a target shows up. No time at all is a success at once.</summary>
public sealed class ActionNode_Wait(int instanceID, float second) : ActionNode_Lasting(instanceID)
{
    private float m_secondCount;

    public override Status Update() => second <= 0 && CanContinue() ? Status.Success : base.Update();

    protected override bool CanContinue() => !self.IsTargetting();

    protected override void Begin()
    {
        m_secondCount = 0;
    }

    protected override bool Continue() => (m_secondCount += Time.delta) >= second;
}
