/*
 * Binds the shared executor to the attention data; its behaviour is inherited.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class AdditionalEffectCommand_Attention : AdditionalEffectCommandExecutor<AdditionalEffectCommandData_Attention>;
