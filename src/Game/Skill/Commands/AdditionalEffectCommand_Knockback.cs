/*
 * Binds the shared executor to the knockback data; its behaviour is inherited.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class AdditionalEffectCommand_Knockback : AdditionalEffectCommandExecutor<AdditionalEffectCommandData_Knockback>;
