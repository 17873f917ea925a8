namespace Kelvo.Potential;

using Condition = Kelvo.Glimble.Condition.Type;

/// <summary>
/// The sum of all stone bonuses of a creature, or of one of its skills. Percents are fractions: 0.25 is a quarter more.
/// </summary>
public sealed class PotentialParameter
{
    public int hpValue;
    public int attackValue;
    public float hpPercent;
    public float attackPercent;
    public float criticalChancePercent;
    public float criticalDamagePercent;
    public float criticalChanceBlockPercent;
    public float chargeSecond;
    public float chargeSecondPercent;
    public float chargeSecondPercentNormalSkill;
    public float distance;
    public float distancePercent;
    public int skillObjectExtendNum;
    public int skillLoopNum;
    public int skillAttackValue;
    public float skillAttackPercent;
    public int nwayNum;
    public int regenerationValue;
    public float regenerationPercent;
    public int lifeGainOnHitValue;
    public float lifeGainOnHitPercent;
    public int lifeGainOnKillValue;
    public float lifeGainOnKillPercent;
    public float moveSpeedPercent;
    public float buffProbPercent;
    public float buffTimePercent;
    public float debuffProbPercent;
    public float debuffTimePercent;
    public float homingValue;
    public float revivalTimePercent;
    public float revivalRecoverPercent;
    public float modelScalePercent;
    public float knockBackDistancePercent;
    public float knockBackOtherDistancePercent;
    public float healPercent;
    public float buffSharePercent;
    public float waveRecoverPercent;

    /// <summary>By condition type: what is added to the chance that the condition takes hold.</summary>
    public readonly float[] conditionPercent = new float[(int)Condition.Max];

    /// <summary>By element: bonuses that count for creatures or skills of that element only.</summary>
    public readonly GlimTypeValues[] glimTypeValues = new GlimTypeValues[(int)Glimble.Type.None];

    public PotentialParameter()
    {
        for (var i = 0; i < glimTypeValues.Length; i++)
            glimTypeValues[i] = new();
    }

    public PotentialParameter(PotentialParameter copy)
    {
        hpValue = copy.hpValue;
        attackValue = copy.attackValue;
        hpPercent = copy.hpPercent;
        attackPercent = copy.attackPercent;
        criticalChancePercent = copy.criticalChancePercent;
        criticalDamagePercent = copy.criticalDamagePercent;
        criticalChanceBlockPercent = copy.criticalChanceBlockPercent;
        chargeSecond = copy.chargeSecond;
        chargeSecondPercent = copy.chargeSecondPercent;
        chargeSecondPercentNormalSkill = copy.chargeSecondPercentNormalSkill;
        distance = copy.distance;
        distancePercent = copy.distancePercent;
        skillObjectExtendNum = copy.skillObjectExtendNum;
        skillLoopNum = copy.skillLoopNum;
        skillAttackValue = copy.skillAttackValue;
        skillAttackPercent = copy.skillAttackPercent;
        nwayNum = copy.nwayNum;
        regenerationValue = copy.regenerationValue;
        regenerationPercent = copy.regenerationPercent;
        lifeGainOnHitValue = copy.lifeGainOnHitValue;
        lifeGainOnHitPercent = copy.lifeGainOnHitPercent;
        lifeGainOnKillValue = copy.lifeGainOnKillValue;
        lifeGainOnKillPercent = copy.lifeGainOnKillPercent;
        moveSpeedPercent = copy.moveSpeedPercent;
        buffProbPercent = copy.buffProbPercent;
        buffTimePercent = copy.buffTimePercent;
        debuffProbPercent = copy.debuffProbPercent;
        debuffTimePercent = copy.debuffTimePercent;
        homingValue = copy.homingValue;
        revivalTimePercent = copy.revivalTimePercent;
        revivalRecoverPercent = copy.revivalRecoverPercent;
        modelScalePercent = copy.modelScalePercent;
        knockBackDistancePercent = copy.knockBackDistancePercent;
        knockBackOtherDistancePercent = copy.knockBackOtherDistancePercent;
        healPercent = copy.healPercent;
        buffSharePercent = copy.buffSharePercent;
        waveRecoverPercent = copy.waveRecoverPercent;
        copy.conditionPercent.CopyTo(conditionPercent, 0);
        for (var i = 0; i < glimTypeValues.Length; i++)
            glimTypeValues[i] = new(copy.glimTypeValues[i]);
    }

    /// <summary>The protection against lowered stats, averaged over their four kinds.</summary>
    public float GetDebuffProbPercent() =>
        -((conditionPercent[(int)Condition.DamageDebuff] + conditionPercent[(int)Condition.DefenseDebuff] +
            conditionPercent[(int)Condition.SpeedDebuff] + conditionPercent[(int)Condition.ResistDebuff]) / 4);

    /// <summary>The protection against ailments, averaged over the seven from poison to sealed skills.</summary>
    public float GetBadStatusProbPercent()
    {
        var sum = 0f;
        for (var type = Condition.Poison; type <= Condition.Stillbind; type++)
            sum += conditionPercent[(int)type];
        return -(sum / 7);
    }

    /// <summary>The bonuses for one element.</summary>
    public sealed class GlimTypeValues
    {
        public int attackValue;
        public float attackPercent;
        public int hpValue;
        public float hpPercent;
        public float chargeSecond;
        public float chargeSecondPercent;
        public float chargeSecondPercentSkillType;
        public float damageBlockPercentSkillType;
        public float skillAttackPercentSkillType;

        public GlimTypeValues()
        {
        }

        public GlimTypeValues(GlimTypeValues copy)
        {
            attackValue = copy.attackValue;
            attackPercent = copy.attackPercent;
            hpValue = copy.hpValue;
            hpPercent = copy.hpPercent;
            chargeSecond = copy.chargeSecond;
            chargeSecondPercent = copy.chargeSecondPercent;
            chargeSecondPercentSkillType = copy.chargeSecondPercentSkillType;
            damageBlockPercentSkillType = copy.damageBlockPercentSkillType;
            skillAttackPercentSkillType = copy.skillAttackPercentSkillType;
        }
    }
}
