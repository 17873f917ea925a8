namespace Kelvo.Battle.Skill.Command;

using Sound;

/// <summary>Shows a visual effect that hits nobody.</summary>
public sealed class SkillCommandData_CreateEffect : ISkillCommandData
{
    public Effect.Types effectType { get; init; } = Effect.Types.Unknown;
    public bool isAttach { get; init; }
    public EventID soundEventID { get; init; }
    public SkillObjectBase.CreatePointType createPointType { get; init; }
    public float createOffsetDistance { get; init; }
    public float createOffsetAngle { get; init; }
    public float createOffsetY { get; init; }
    public float createRandomRangeMin { get; init; }
    public float createRandomRangeMax { get; init; }
}
