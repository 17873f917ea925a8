/*
 * Holds what the CreateEffect command shows, plays and where; SkillRecords ties it to its id.
 */
namespace Kelvo.Battle.Skill.Command;

/// <summary>Shows a visual effect that hits nobody.</summary>
public sealed class SkillCommandData_CreateEffect : ISkillCommandData
{
    [Key(0)] public Effect.Types effectType { get; init; } = Effect.Types.Unknown;
    [Key(1)] public bool isAttach { get; init; }
    [Key(2)] public EventID soundEventID { get; init; }
    /// <summary>
    /// The six placement values from here on also occur in SkillCommandData_CreateSkillObject, but
    /// there under keys 13 and 15 to 19.
    /// </summary>
    [Key(3)] public SkillObjectBase.CreatePointType createPointType { get; init; }
    [Key(4)] public float createOffsetDistance { get; init; }
    [Key(5)] public float createOffsetAngle { get; init; }
    [Key(6)] public float createOffsetY { get; init; }
    [Key(7)] public float createRandomRangeMin { get; init; }
    [Key(8)] public float createRandomRangeMax { get; init; }
}
