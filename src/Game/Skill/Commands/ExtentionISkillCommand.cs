/// <summary>How a skill puts its hits into the field: what they do, how many they are, and where they go.</summary>
public static class ExtentionISkillCommand
{
    private const int FULL_CIRCLE = 360;

    /// <summary>Creates all objects that a command asks for.</summary>
    /// <param name="begin">The set-up of the object's kind.</param>
    public static void CreateObject_ExecuteCore(
        SkillCommandDataHeader header, SkillCommandData_CreateSkillObject data, ExecuteArgs args, SkillObjectID id, float life,
        Action<SkillObjectBase> begin)
    {
        ApplyAdditionalEffect(args);

        var desc = CreateDescription(header, data, args, life);
        var rot = args.attackable.GetEffectNode().rotation;
        var potentialNWayValue = args.passivePotential.nwayNum + args.skillLinkPotential.nwayNum;
        var count = CalculateNwayParam(data.nWayType, data.nWayPlusNum, potentialNWayValue, data.isNWayPotentialEnable, out var deg, ref rot);
        var createPoint = new CreatePoint
        {
            type = data.createPointType,
            offsetDistance = data.createOffsetDistance,
            offsetAngle = data.createOffsetAngle,
            offsetY = data.createOffsetY,
            randomRangeMin = data.createRandomRangeMin,
            randomRangeMax = data.createRandomRangeMax,
        };
        for (var i = 0; i < count; i++)
        {
            if (data.createPointType == SkillObjectBase.CreatePointType.SkillObject)
                foreach (var parent in LinkedObjects.FindAll(args, data.createPointSkillLinkID))
                    CreateSkillObject(createPoint with { parent = parent });
            else
                CreateSkillObject(createPoint);
            rot *= Rotations.Euler(0, deg, 0);
        }

        void CreateSkillObject(CreatePoint point)
        {
            if (SkillObjectManager.instance.Create(id, desc, point, rot) is not { } skillObject)
                return;
            begin(skillObject);
            data.soundEventID.Post(skillObject.sceneObject);
        }
    }

    /// <summary>What the user's stones do to the user with each hit that it sends out.</summary>
    public static void ApplyAdditionalEffect(ExecuteArgs args)
    {
        Apply(args.potentialResult.passiveSelfAdditionalEffects);
        Apply(args.potentialResult.skillLinkSelfAdditionalEffects[args.skillIndex]);

        void Apply(List<ISkillAdditionalEffect> effects)
        {
            foreach (var effect in effects)
                args.additionalEffectable.ApplyAdditionalEffect(new()
                {
                    effect = effect.CloneShallow(),
                    kicker = args.owner,
                    positon = args.owner.transform.position,
                    direction = args.owner.transform.forward,
                    skillIndex = args.skillIndex,
                    attackValue = args.attackable.GetAttackValue(),
                });
        }
    }

    /// <summary>What the hits do beside their damage: first what the skill says, then what the user's stones add.</summary>
    public static List<ISkillAdditionalEffect> MergeAdditionalEffect(
        int skillIndex, List<ISkillAdditionalEffect> additionalEffects, PotentialCalculator.Result potentialResult) =>
        [.. additionalEffects, .. potentialResult.passiveOtherAdditionalEffects, .. potentialResult.skillLinkOtherAdditionalEffects[skillIndex]];

    /// <summary>How many objects make up a fan, and by how many degrees each is turned from the one before. The first one's turn comes with it.</summary>
    public static int CalculateNwayParam(
        NWayType type, int plusNum, int potentialNWayValue, bool isPotentialEnable, out float deg, ref Quaternion rot)
    {
        var angle = SkillObjectManager.instance.GetNwayRot(type, potentialNWayValue);
        var extra = isPotentialEnable ? plusNum + potentialNWayValue : plusNum;
        var count = extra + 1;
        deg = angle;
        if (count < 2)
            return count;
        rot *= Rotations.Euler(0, -(angle / 2), 0);
        // In a full circle the last gap lies between the last one and the first.
        deg = angle >= FULL_CIRCLE ? angle / count : angle / extra;
        return count;
    }

    private static SkillObjectBase.CommonDescription CreateDescription(
        SkillCommandDataHeader header, SkillCommandData_CreateSkillObject data, ExecuteArgs args, float life)
    {
        var damage = DamageCalculator.CreateDamage(
            args.parameter, args.passivePotential, args.skillLinkPotential, args.dataHeader.type, (SkillIndex)args.skillIndex,
            args.dataResource.damagePercent * data.damagePercent, data.addCriticalChanceCoef, data.overwriteCriticalChancePercent,
            args.damageSettings, args.dataHeader.id);
        damage.effectTypeHit = data.effectID_End;
        damage.damageEffectType = data.damageEffectType;
        damage.damageEffectRatio = data.damageEffectRatio;
        damage.attackerInstanceID = args.owner.id;

        var isUnderGround = args.effects.FindData(data.effectID_Loop) is { underFlag: true };
        var extendNum = args.passivePotential.skillObjectExtendNum + args.skillLinkPotential.skillObjectExtendNum;
        var additionalEffects = MergeAdditionalEffect(args.skillIndex, args.additionalEffects, args.potentialResult);
        // Pushed away now, the target would be out of reach when the skill is repeated.
        if (!args.isLastPass)
            additionalEffects.RemoveAll(static effect => effect is SkillAdditionalEffect_Knockback { isAway: true });
        var isSingleBall = data is { sizeExtendType: SkillObjectBase.ExtendType.Radius, effectNum: 1 };
        return new()
        {
            owner = args.owner,
            attackable = args.attackable,
            size = args.owner.transform.localScale.X,
            ownerID = args.owner.id,
            rootID = args.rootID,
            linkID = header.linkID,
            startTime = args.startTime,
            skillIndex = args.skillIndex,
            damage = damage,
            additionalEffects = additionalEffects,
            isHitOff = data.isHitOff,
            isHitCollisionOff = data.isHitCollisionOff,
            isFriendryFire = data.isFriendryFire,
            effectID_Start = data.effectID_Start,
            effectID_Loop = data.effectID_Loop,
            // The end belongs to the object's life.
            lifeSecond = life > 0 ? Math.Clamp(life - data.effectEndSecond, 0, life) : life,
            layer = SkillObjectBase.ConvertOwnerLayerToSkillObjectLayer(args.owner.layer, isUnderGround),
            colliderVolume = data.colliderVolume,
            isAttach = data.isAttach,
            sizeExtendType = data.sizeExtendType,
            effectMax = isSingleBall ? 1 : data.effectNum + extendNum,
            growth = isSingleBall ? SkillObjectLayout.GetGrowth(extendNum) : 1,
            delaySecond = data.delaySecond,
            effectStartSecond = data.effectStartSecond,
            effectEndSecond = data.effectEndSecond,
        };
    }
}
