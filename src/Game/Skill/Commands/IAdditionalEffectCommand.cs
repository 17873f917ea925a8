namespace Kelvo.Battle.Skill.Command;

/// <summary>Makes the on-hit effects that one record describes, a fresh one for each command that carries it.</summary>
public interface IAdditionalEffectCommand
{
    void Initialize(AdditionalEffectCommandDataHeader header, IAdditionalEffectCommandData? data);
    ISkillAdditionalEffect Execute(PotentialCalculator.Result potentialResult, int skillIndex, Parameter parameter);
}
