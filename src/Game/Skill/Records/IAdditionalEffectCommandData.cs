namespace Kelvo.Battle.Skill.Command;

/// <summary>The values of one effect that a hit has beside its damage.</summary>
public interface IAdditionalEffectCommandData
{
    EffectTarget effectTarget { get; }
}
