/*
 * Binds the shared executor to the condition data; its behaviour is inherited.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class AdditionalEffectCommand_Condition : AdditionalEffectCommandExecutor<AdditionalEffectCommandData_Condition>;
