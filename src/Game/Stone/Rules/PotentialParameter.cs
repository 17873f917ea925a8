namespace Kelvo.Potential;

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
    public float[] conditionPercent = new float[(int)ConditionType.Max];

    /// <summary>Some stones make their creature larger or smaller: the scale of its body.</summary>
    public float bodyScale => 1 + modelScalePercent;

    /// <summary>By element: bonuses that count for creatures or skills of that element only.</summary>
    public GlimTypeValues[] glimTypeValues = new GlimTypeValues[(int)Element.None];

    public PotentialParameter()
    {
        for (var i = 0; i < glimTypeValues.Length; i++)
            glimTypeValues[i] = new();
    }

    public PotentialParameter Copy()
    {
        var copy = (PotentialParameter)MemberwiseClone();
        copy.conditionPercent = [.. conditionPercent];
        copy.glimTypeValues = [.. glimTypeValues.Select(static values => values.Copy())];
        return copy;
    }

    /// <summary>The protection against lowered stats, averaged over their four kinds.</summary>
    public float GetDebuffProbPercent() =>
        -((conditionPercent[(int)ConditionType.DamageDebuff] + conditionPercent[(int)ConditionType.DefenseDebuff] +
            conditionPercent[(int)ConditionType.SpeedDebuff] + conditionPercent[(int)ConditionType.ResistDebuff]) / 4);

    /// <summary>The protection against ailments, averaged over the seven from poison to sealed skills.</summary>
    public float GetBadStatusProbPercent()
    {
        var sum = 0f;
        for (var type = ConditionType.Poison; type <= ConditionType.Stillbind; type++)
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

        internal GlimTypeValues Copy() => (GlimTypeValues)MemberwiseClone();
    }
}
