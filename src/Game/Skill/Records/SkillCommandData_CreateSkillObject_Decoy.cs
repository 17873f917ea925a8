namespace Kelvo.Battle.Skill.Command;

/// <summary>Creates objects that hit nobody and draw the attention of the other side.</summary>
public sealed class SkillCommandData_CreateSkillObject_Decoy : SkillCommandData_CreateSkillObject
{
    /// <summary>The share of the user's life that the decoy takes for itself.</summary>
    [Key(0)] public float useHpPercent { get; init; }

    /// <summary>Seconds before the decoy starts to draw attention.</summary>
    [Key(30)] public float attentionDelay { get; init; }

    /// <summary>Seconds between two calls for attention.</summary>
    [Key(31)] public float attentionSpan { get; init; }

    [Key(32)] public float attentionHitRange { get; init; }

    /// <summary>Seconds for which a body that was drawn keeps to the decoy.</summary>
    [Key(33)] public float attentionLife { get; init; }
}
