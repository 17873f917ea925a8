namespace Kelvo.Battle.Skill.Command;

using Sound;

/// <summary>What all commands say that put hit objects into the field.</summary>
public abstract class SkillCommandData_CreateSkillObject : ISkillCommandData
{
    public Effect.Types effectID_Start { get; init; } = Effect.Types.Unknown;
    public Effect.Types effectID_Loop { get; init; } = Effect.Types.Unknown;
    public Effect.Types effectID_End { get; init; } = Effect.Types.Unknown;

    /// <summary>The object ends with its first hit.</summary>
    public bool isHitOff { get; init; }

    /// <summary>The object also hits the user's side.</summary>
    public bool isFriendryFire { get; init; }

    public float addCriticalChanceCoef { get; init; }

    /// <summary>The dimension in which wide stones enlarge the object.</summary>
    public SkillObjectBase.ExtendType sizeExtendType { get; init; }

    public float damagePercent { get; init; } = 1;

    /// <summary>How many copies of its looping effect the object carries; the volume grows with them.</summary>
    public int effectNum { get; init; } = 1;

    /// <summary>Seconds between the copies; 0 or less shows all at once.</summary>
    public float delaySecond { get; init; }

    public ColliderVolume? colliderVolume { get; init; }

    /// <summary>The object follows the point at which it was created.</summary>
    public bool isAttach { get; init; }

    public SkillObjectBase.CreatePointType createPointType { get; init; }

    /// <summary>The hit objects at which to create, for <see cref="SkillObjectBase.CreatePointType.SkillObject"/>.</summary>
    public int createPointSkillLinkID { get; init; }

    public float createOffsetDistance { get; init; }
    public float createOffsetAngle { get; init; }
    public float createOffsetY { get; init; }
    public float createRandomRangeMin { get; init; }
    public float createRandomRangeMax { get; init; }

    /// <summary>The objects of the fan besides the first.</summary>
    public int nWayPlusNum { get; init; }

    public NWayType nWayType { get; init; }

    /// <summary>Fan stones add objects to this fan.</summary>
    public bool isNWayPotentialEnable { get; init; }

    /// <summary>Seconds in which each copy grows to its size.</summary>
    public float effectStartSecond { get; init; }

    /// <summary>Seconds in which the object shrinks away at its end.</summary>
    public float effectEndSecond { get; init; }

    public EventID soundEventID { get; init; }
    public DamageEffectType damageEffectType { get; init; }

    /// <summary>The share of the damage dealt that the attacker gains or suffers.</summary>
    public float damageEffectRatio { get; init; }

    /// <summary>After its first hit the object stays, but hits no more.</summary>
    public bool isHitCollisionOff { get; init; }

    /// <summary>Above 0: the chance of a critical hit in percent, whatever the user's own is.</summary>
    public float overwriteCriticalChancePercent { get; init; }
}
