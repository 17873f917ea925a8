/*
 * Ends the hit objects of its link that still live, by their own non-immediate finish.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_Delete : SkillCommandExecutor<SkillCommandData_Delete>
{
    protected override bool Execute(SkillCommandData_Delete data, ExecuteArgs args)
    {
        foreach (var linked in LinkedObjects.Find(args, header))
            linked.OnFinish(immediately: false);
        return true;
    }
}
