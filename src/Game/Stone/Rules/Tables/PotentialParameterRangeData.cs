/*
 * Forces the summed stone bonuses into their bounds, changing the given PotentialParameter in
 * place. Clamp handles the plain numbers through field pairs found once by reflection, then the
 * condition chances, which share one Set, and last the values of each element, which are assigned
 * by hand. A new plain number in PotentialParameter therefore needs a matching field here, while a
 * new element value needs a field and a line in the nested Clamp.
 */
namespace Kelvo.Potential;

using System.Reflection;

/// <summary>
/// The bounds of every stone bonus, each under the bonus's own name with "m_" before it. A bonus whose bounds are both 0 does not exist.
/// </summary>
public sealed class PotentialParameterRangeData : DataAsset
{
    /// <summary>
    /// Pairs hpValue with m_hpValue, and so on. IsPrimitive keeps the int and float fields and
    /// drops the two arrays, which Clamp treats separately. A missing partner makes the static
    /// initializer fail, so Clamp cannot run at all.
    /// </summary>
    private static readonly (FieldInfo bounds, FieldInfo total)[] s_totals = [.. typeof(PotentialParameter).GetFields()
        .Where(static field => field.FieldType.IsPrimitive)
        .Select(static field => (typeof(PotentialParameterRangeData).GetField("m_" + field.Name) ?? throw new InvalidOperationException($"The bonus {field.Name} has no bounds. Add m_{field.Name}."), field))];

    /// <summary>
    /// The fields must stay public and keep their exact names, since GetField looks them up by name
    /// and sees only public ones.
    /// </summary>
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
        foreach (var (bounds, total) in s_totals)
        {
            var set = (Set)bounds.GetValue(this)!;
            // SetValue needs a boxed int for an int field. Without the cast to object, both
            // branches would become float, and storing that in an int field would throw.
            total.SetValue(parameter, total.GetValue(parameter) is int whole ? (object)set.Clamp(whole) : set.Clamp((float)total.GetValue(parameter)!));
        }
        // The ref writes each result back into the array itself.
        foreach (ref var percent in parameter.conditionPercent.AsSpan())
            percent = m_conditionPercent.Clamp(percent);
        foreach (var values in parameter.glimTypeValues)
            m_glimTypeValues.Clamp(values);
    }

    /// <summary>
    /// Both bounds are inclusive. The minimum must not exceed the maximum, or Math.Clamp throws.
    /// </summary>
    public sealed class Set
    {
        public float m_min;
        public float m_max;

        /// <summary>
        /// The casts cut fractions toward zero: bounds of -1.5 and 2.9 act as -1 and 2.
        /// </summary>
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

        /// <summary>
        /// No name lookup happens here, so names may differ, as m_attakValue and attackValue do. A
        /// value without its own line stays unbounded, and no exception tells of it.
        /// </summary>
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
