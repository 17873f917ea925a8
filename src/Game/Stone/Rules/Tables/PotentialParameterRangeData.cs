namespace Kelvo.Potential;

using Engine;

/// <summary>The bounds of every stone bonus. A bonus whose bounds are both 0 does not exist.</summary>
public sealed class PotentialParameterRangeData : DataAsset
{
    public Set m_hpValue = new();
    public Set m_attackValue = new();
    public Set m_hpPercent = new();
    public Set m_attackPercent = new();
    public Set m_criticalChancePercent = new();
    public Set m_criticalDamagePercent = new();
    public Set m_criticalChanceBlockPercent = new();
    public Set m_chargeSecond = new();
    public Set m_chargeSecondPercent = new();
    public Set m_chargeSecondPercentNormalSkill = new();
    public Set m_distance = new();
    public Set m_distancePercent = new();
    public Set m_skillObjectExtendNum = new();
    public Set m_skillLoopNum = new();
    public Set m_skillAttackValue = new();
    public Set m_skillAttackPercent = new();
    public Set m_nwayNum = new();
    public Set m_regenerationValue = new();
    public Set m_regenerationPercent = new();
    public Set m_lifeGainOnHitValue = new();
    public Set m_lifeGainOnHitPercent = new();
    public Set m_lifeGainOnKillValue = new();
    public Set m_lifeGainOnKillPercent = new();
    public Set m_moveSpeedPercent = new();
    public Set m_buffProbPercent = new();
    public Set m_buffTimePercent = new();
    public Set m_debuffProbPercent = new();
    public Set m_debuffTimePercent = new();
    public Set m_homingValue = new();
    public Set m_revivalTimePercent = new();
    public Set m_revivalRecoverPercent = new();
    public Set m_modelScalePercent = new();
    public Set m_knockBackDistancePercent = new();
    public Set m_knockBackOtherDistancePercent = new();
    public Set m_healPercent = new();
    public Set m_buffSharePercent = new();
    public Set m_waveRecoverPercent = new();
    public Set m_conditionPercent = new();
    public GlimTypeValues m_glimTypeValues = new();

    public void Clamp(PotentialParameter parameter)
    {
        parameter.hpValue = m_hpValue.Clamp(parameter.hpValue);
        parameter.attackValue = m_attackValue.Clamp(parameter.attackValue);
        parameter.hpPercent = m_hpPercent.Clamp(parameter.hpPercent);
        parameter.attackPercent = m_attackPercent.Clamp(parameter.attackPercent);
        parameter.criticalChancePercent = m_criticalChancePercent.Clamp(parameter.criticalChancePercent);
        parameter.criticalDamagePercent = m_criticalDamagePercent.Clamp(parameter.criticalDamagePercent);
        parameter.criticalChanceBlockPercent = m_criticalChanceBlockPercent.Clamp(parameter.criticalChanceBlockPercent);
        parameter.chargeSecond = m_chargeSecond.Clamp(parameter.chargeSecond);
        parameter.chargeSecondPercent = m_chargeSecondPercent.Clamp(parameter.chargeSecondPercent);
        parameter.chargeSecondPercentNormalSkill = m_chargeSecondPercentNormalSkill.Clamp(parameter.chargeSecondPercentNormalSkill);
        parameter.distance = m_distance.Clamp(parameter.distance);
        parameter.distancePercent = m_distancePercent.Clamp(parameter.distancePercent);
        parameter.skillObjectExtendNum = m_skillObjectExtendNum.Clamp(parameter.skillObjectExtendNum);
        parameter.skillLoopNum = m_skillLoopNum.Clamp(parameter.skillLoopNum);
        parameter.skillAttackValue = m_skillAttackValue.Clamp(parameter.skillAttackValue);
        parameter.skillAttackPercent = m_skillAttackPercent.Clamp(parameter.skillAttackPercent);
        parameter.nwayNum = m_nwayNum.Clamp(parameter.nwayNum);
        parameter.regenerationValue = m_regenerationValue.Clamp(parameter.regenerationValue);
        parameter.regenerationPercent = m_regenerationPercent.Clamp(parameter.regenerationPercent);
        parameter.lifeGainOnHitValue = m_lifeGainOnHitValue.Clamp(parameter.lifeGainOnHitValue);
        parameter.lifeGainOnHitPercent = m_lifeGainOnHitPercent.Clamp(parameter.lifeGainOnHitPercent);
        parameter.lifeGainOnKillValue = m_lifeGainOnKillValue.Clamp(parameter.lifeGainOnKillValue);
        parameter.lifeGainOnKillPercent = m_lifeGainOnKillPercent.Clamp(parameter.lifeGainOnKillPercent);
        parameter.moveSpeedPercent = m_moveSpeedPercent.Clamp(parameter.moveSpeedPercent);
        parameter.buffProbPercent = m_buffProbPercent.Clamp(parameter.buffProbPercent);
        parameter.buffTimePercent = m_buffTimePercent.Clamp(parameter.buffTimePercent);
        parameter.debuffProbPercent = m_debuffProbPercent.Clamp(parameter.debuffProbPercent);
        parameter.debuffTimePercent = m_debuffTimePercent.Clamp(parameter.debuffTimePercent);
        parameter.homingValue = m_homingValue.Clamp(parameter.homingValue);
        parameter.revivalTimePercent = m_revivalTimePercent.Clamp(parameter.revivalTimePercent);
        parameter.revivalRecoverPercent = m_revivalRecoverPercent.Clamp(parameter.revivalRecoverPercent);
        parameter.modelScalePercent = m_modelScalePercent.Clamp(parameter.modelScalePercent);
        parameter.knockBackDistancePercent = m_knockBackDistancePercent.Clamp(parameter.knockBackDistancePercent);
        parameter.knockBackOtherDistancePercent = m_knockBackOtherDistancePercent.Clamp(parameter.knockBackOtherDistancePercent);
        parameter.healPercent = m_healPercent.Clamp(parameter.healPercent);
        parameter.buffSharePercent = m_buffSharePercent.Clamp(parameter.buffSharePercent);
        parameter.waveRecoverPercent = m_waveRecoverPercent.Clamp(parameter.waveRecoverPercent);

        foreach (ref var percent in parameter.conditionPercent.AsSpan())
            percent = m_conditionPercent.Clamp(percent);
        foreach (var values in parameter.glimTypeValues)
            m_glimTypeValues.Clamp(values);
    }

    public sealed class Set
    {
        public float m_min;
        public float m_max;

        public int Clamp(int value) => Math.Clamp(value, (int)m_min, (int)m_max);
        public float Clamp(float value) => Math.Clamp(value, m_min, m_max);
    }

    /// <summary>The bounds of the bonuses for one element; the same for all elements.</summary>
    public sealed class GlimTypeValues
    {
        public Set m_attakValue = new();
        public Set m_attackPercent = new();
        public Set m_hpValue = new();
        public Set m_hpPercent = new();
        public Set m_chargeSecond = new();
        public Set m_chargeSecondPercent = new();
        public Set m_chargeSecondPercentSkillType = new();
        public Set m_daamgeBlockPercentSkillType = new();
        public Set m_skillAttackPercentSkillType = new();

        public void Clamp(PotentialParameter.GlimTypeValues values)
        {
            values.attackValue = m_attakValue.Clamp(values.attackValue);
            values.attackPercent = m_attackPercent.Clamp(values.attackPercent);
            values.hpValue = m_hpValue.Clamp(values.hpValue);
            values.hpPercent = m_hpPercent.Clamp(values.hpPercent);
            values.chargeSecond = m_chargeSecond.Clamp(values.chargeSecond);
            values.chargeSecondPercent = m_chargeSecondPercent.Clamp(values.chargeSecondPercent);
            values.chargeSecondPercentSkillType = m_chargeSecondPercentSkillType.Clamp(values.chargeSecondPercentSkillType);
            values.damageBlockPercentSkillType = m_daamgeBlockPercentSkillType.Clamp(values.damageBlockPercentSkillType);
            values.skillAttackPercentSkillType = m_skillAttackPercentSkillType.Clamp(values.skillAttackPercentSkillType);
        }
    }
}
