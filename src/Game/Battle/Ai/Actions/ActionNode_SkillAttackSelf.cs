namespace Kelvo.Battle.AI.BehaviourTree;

/// <summary>
/// The attack of a team member: the ordinary one, or now and then a unique skill if the player has switched that on. A unique
/// skill is only announced: whoever listens starts it as if the player had.
/// </summary>
/// <param name="isOffered">Whether the player could ask for a skill, by its slot: otherwise nobody would listen.</param>
public sealed class ActionNode_SkillAttackSelf(int instanceID, CharacterComponent.CommonDescription common, Func<int, bool> isOffered, Subject<int> autoRunUniqueSkill)
    : ActionNode_Base(instanceID)
{
    private readonly List<int> m_usable = new((int)SkillIndex.UniqMax);

    public override Status Update()
    {
        if (common.save.flagWork.CheckFlag(Flag.Battle_AutoSkill) && Rng.Range(0, 100) < common.settings.team.autoSkillUniqueProb)
        {
            m_usable.Clear();
            for (var index = (int)SkillIndex.UniqStart; index <= body.skill.GetUniqSkillCount(); index++)
                if (isOffered(index) && body.condition.CanSkill(index) && body.CanRunSkill(index) && body.skill.IsWorthwhile(index))
                    m_usable.Add(index);
            if (m_usable.Count > 0)
            {
                autoRunUniqueSkill.OnNext(m_usable[Rng.Range(0, m_usable.Count)]);
                return Status.Success;
            }
        }
        if (!body.CanRunSkill((int)SkillIndex.Normal))
            return Status.Failure;
        body.RunSkill((int)SkillIndex.Normal);
        return Status.Success;
    }
}
