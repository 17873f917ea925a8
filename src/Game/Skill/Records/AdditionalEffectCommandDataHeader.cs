namespace Kelvo.Battle.Skill.Command;

/// <summary>Which hit objects an additional effect is attached to.</summary>
public sealed class AdditionalEffectCommandDataHeader
{
    public AdditionalEffectCommandID id { get; init; }
    public byte linkID { get; init; } = SkillCommandDataHeader.LINK_NONE;
}

public enum AdditionalEffectCommandID { Knockback, Attention, Condition, Max }
