namespace Kelvo.Battle.Skill.AdditionalEffect;

/// <summary>What an on-hit effect is made of: its record, and who uses it in which slot.</summary>
public sealed record Description(IAdditionalEffectCommandData? data, PotentialCalculator.Result potentialResult, int skillIndex, Parameter parameter);
