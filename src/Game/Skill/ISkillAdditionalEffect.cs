namespace Kelvo.Battle.Skill;

/// <summary>Something that happens to whoever a skill hits, beside the damage.</summary>
public interface ISkillAdditionalEffect
{
}
