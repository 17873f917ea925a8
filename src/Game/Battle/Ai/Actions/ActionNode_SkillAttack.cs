/*
 * Asks CanRunSkill first and fails if it says no; success means that the skill was started, not
 * that it has ended.
 */
namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>Starts a skill if the body can.</summary>
public sealed class ActionNode_SkillAttack(int instanceID, int skillIndex) : ActionNode_Base(instanceID)
{
    public override Status Update()
    {
        if (!body.CanRunSkill(skillIndex))
            return Status.Failure;
        body.RunSkill(skillIndex);
        return Status.Success;
    }
}
