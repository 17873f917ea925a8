namespace Kelvo.Battle.Skill.Command;

/// <summary>Which hit objects an additional effect is attached to.</summary>
public sealed class AdditionalEffectCommandDataHeader
{
    [Key(0)] public AdditionalEffectCommandID id { get; init; }
    [Key(1)] public byte linkID { get; init; } = SkillCommandDataHeader.LINK_NONE;
}

public enum AdditionalEffectCommandID { Knockback, Attention, Condition, Max }
