namespace Kelvo.Battle.Skill.Command;

/// <summary>What all commands say that put hit objects into the field.</summary>
public abstract class SkillCommandData_CreateSkillObject : ISkillCommandData
{
    [Key(1)] public Effect.Types effectID_Start { get; init; } = Effect.Types.Unknown;
    [Key(2)] public Effect.Types effectID_Loop { get; init; } = Effect.Types.Unknown;
    [Key(3)] public Effect.Types effectID_End { get; init; } = Effect.Types.Unknown;

    /// <summary>The object ends with its first hit.</summary>
    [Key(4)] public bool isHitOff { get; init; }

    /// <summary>The object also hits the user's side.</summary>
    [Key(5)] public bool isFriendryFire { get; init; }

    [Key(6)] public float addCriticalChanceCoef { get; init; }

    /// <summary>The dimension in which wide stones enlarge the object.</summary>
    [Key(7)] public SkillObjectBase.ExtendType sizeExtendType { get; init; }

    [Key(8)] public float damagePercent { get; init; } = 1;

    /// <summary>How many copies of its looping effect the object carries; the volume grows with them.</summary>
    [Key(9)] public virtual int effectNum { get; init; } = 1;

    /// <summary>Seconds between the copies; 0 or less shows all at once.</summary>
    [Key(10)] public virtual float delaySecond { get; init; }

    [Key(11)] public virtual ColliderVolume? colliderVolume { get; init; }

    /// <summary>The object follows the point at which it was created.</summary>
    [Key(12)] public virtual bool isAttach { get; init; }

    [Key(13)] public virtual SkillObjectBase.CreatePointType createPointType { get; init; }

    /// <summary>The hit objects at which to create, for <see cref="SkillObjectBase.CreatePointType.SkillObject"/>.</summary>
    [Key(14)] public virtual int createPointSkillLinkID { get; init; }

    [Key(15)] public virtual float createOffsetDistance { get; init; }
    [Key(16)] public virtual float createOffsetAngle { get; init; }
    [Key(17)] public virtual float createOffsetY { get; init; }
    [Key(18)] public virtual float createRandomRangeMin { get; init; }
    [Key(19)] public virtual float createRandomRangeMax { get; init; }

    /// <summary>The objects of the fan besides the first.</summary>
    [Key(20)] public virtual int nWayPlusNum { get; init; }

    [Key(21)] public virtual NWayType nWayType { get; init; }

    /// <summary>Fan stones add objects to this fan.</summary>
    [Key(22)] public virtual bool isNWayPotentialEnable { get; init; }

    /// <summary>Seconds in which each copy grows to its size.</summary>
    [Key(23)] public virtual float effectStartSecond { get; init; }

    /// <summary>Seconds in which the object shrinks away at its end.</summary>
    [Key(24)] public virtual float effectEndSecond { get; init; }

    [Key(25)] public virtual EventID soundEventID { get; init; }
    [Key(26)] public virtual DamageEffectType damageEffectType { get; init; }

    /// <summary>The share of the damage dealt that the attacker gains or suffers.</summary>
    [Key(27)] public virtual float damageEffectRatio { get; init; }

    /// <summary>After its first hit the object stays, but hits no more.</summary>
    [Key(28)] public virtual bool isHitCollisionOff { get; init; }

    /// <summary>Above 0: the chance of a critical hit in percent, whatever the user's own is.</summary>
    [Key(29)] public virtual float overwriteCriticalChancePercent { get; init; }
}
