/*
 * Sends the agent to the spawn point while the leave flag is set, and clears the flag on arrival,
 * which ends the return until it is set again.
 */
namespace Kelvo.Battle.AI.BehaviourTree;

using static EnemyAIConstants;

/// <summary>Walks back to where its group stands, if it has strayed too far.</summary>
public sealed class ActionNode_EnemyReturn(int instanceID) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        if (self.userData[UserDataKey_IsLeave] <= False || self.IsInAction() || isSkillBound)
            return Status.Failure;
        var point = new Vector3(self.userData[UserDataKey_SpawnPointX], 0, self.userData[UserDataKey_SpawnPointZ]);
        // Both sides are squared: a LeaveDistance of 25 means 5 units.
        if (Vector3.DistanceSquared(position, point) <= self.userData[UserDataKey_LeaveDistance])
        {
            self.userData[UserDataKey_IsLeave] = False;
            return Status.Success;
        }
        if (!agent.hasPath)
            agent.SetDestination(point);
        return Status.Running;
    }
}
