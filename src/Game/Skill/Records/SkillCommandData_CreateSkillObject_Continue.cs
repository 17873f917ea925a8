namespace Kelvo.Battle.Skill.Command;

/// <summary>Creates objects that hit bodies again and again while they stay inside.</summary>
public sealed class SkillCommandData_CreateSkillObject_Continue : SkillCommandData_CreateSkillObject
{
    /// <summary>Seconds between two hits on the same body.</summary>
    [Key(9)] public float damageInterval { get; init; }

    // The interval stands in the middle of the file's record, so all that follows it has another key here.
    [Key(10)] public override int effectNum { get; init; } = 1;
    [Key(11)] public override float delaySecond { get; init; }
    [Key(12)] public override ColliderVolume? colliderVolume { get; init; }
    [Key(13)] public override bool isAttach { get; init; }
    [Key(14)] public override SkillObjectBase.CreatePointType createPointType { get; init; }
    [Key(15)] public override int createPointSkillLinkID { get; init; }
    [Key(16)] public override float createOffsetDistance { get; init; }
    [Key(17)] public override float createOffsetAngle { get; init; }
    [Key(18)] public override float createOffsetY { get; init; }
    [Key(19)] public override float createRandomRangeMin { get; init; }
    [Key(20)] public override float createRandomRangeMax { get; init; }
    [Key(21)] public override int nWayPlusNum { get; init; }
    [Key(22)] public override NWayType nWayType { get; init; }
    [Key(23)] public override bool isNWayPotentialEnable { get; init; }
    [Key(24)] public override float effectStartSecond { get; init; }
    [Key(25)] public override float effectEndSecond { get; init; }
    [Key(26)] public override EventID soundEventID { get; init; }
    [Key(27)] public override DamageEffectType damageEffectType { get; init; }
    [Key(28)] public override float damageEffectRatio { get; init; }
    [Key(29)] public override bool isHitCollisionOff { get; init; }
    [Key(30)] public override float overwriteCriticalChancePercent { get; init; }
}
