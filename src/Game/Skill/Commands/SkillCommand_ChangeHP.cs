/*
 * Heals or hurts the user itself in a single call, by the ratio in the record.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_ChangeHP : SkillCommandExecutor<SkillCommandData_ChangeHP>
{
    protected override bool Execute(SkillCommandData_ChangeHP data, ExecuteArgs args)
    {
        switch (data.type)
        {
            // Without an IRecoverable on the owner nothing happens, and the command still counts
            // as done. The same holds for damage without an IDamageable.
            case SkillCommandData_ChangeHP.Type.Heal:
                args.owner.Find<IRecoverable>()?.ApplyRecover(data.valueRatio, args.skillIndex);
                break;
            case SkillCommandData_ChangeHP.Type.Damage or SkillCommandData_ChangeHP.Type.TrueDamage:
                args.owner.Find<IDamageable>()?.ApplyDamage(data.valueRatio, data.type == SkillCommandData_ChangeHP.Type.TrueDamage);
                break;
        }
        return true;
    }
}
