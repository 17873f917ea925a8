/*
 * Binds each property to the total it raises. Apart from the one for a single condition, which
 * overrides Execute, each class hands its base a delegate that adds the value, and Execute runs it
 * on the totals passed in. Nothing remembers that a property has run, so running it twice on the
 * same totals counts it twice. The base class decides whether fractions survive and whether the
 * value goes to the creature's own totals or to the entry of one element. A new class also needs a
 * creator in CommandFactory.
 */
namespace Kelvo.Potential;

// One row for each property: its id, what it affects, how its value is shown, and what the value is added to.

public sealed class ParameterCommand_AttackValue() : IntegerCommand(
    CommandID.Parameter_AttackValue, StoneEffect.Damage, ValueUnit.Integer,
    (total, value) => total.attackValue += value);

/// <summary>
/// Percentages are summed, not multiplied with one another: two properties of 2.5 raise this total
/// by 5. The flat attack value has a total of its own.
/// </summary>
public sealed class ParameterCommand_AttackPercent() : FloatCommand(
    CommandID.Parameter_AttackPercent, StoneEffect.Damage, ValueUnit.Percent,
    (total, value) => total.attackPercent += value);

/// <summary>
/// StoneEffect.None is shared by unlike properties, such as life and move speed, so tell them apart
/// by id and not by effect.
/// </summary>
public sealed class ParameterCommand_HpValue() : IntegerCommand(
    CommandID.Parameter_HpValue, StoneEffect.None, ValueUnit.Integer, (total, value) => total.hpValue += value);

public sealed class ParameterCommand_HpPercent() : FloatCommand(
    CommandID.Parameter_HpPercent, StoneEffect.None, ValueUnit.Percent, (total, value) => total.hpPercent += value);

/// <summary>
/// The value is added with the sign it has. Nothing here turns it round, so whether a charge gets
/// shorter depends on that sign and on how the total is used.
/// </summary>
public sealed class ParameterCommand_ChargeSecondValue() : FloatCommand(
    CommandID.Parameter_ChargeSecondValue, StoneEffect.Charge, ValueUnit.Second,
    (total, value) => total.chargeSecond += value);

public sealed class ParameterCommand_ChargeSecondPercent() : FloatCommand(
    CommandID.Parameter_ChargeSecondPercent, StoneEffect.Charge, ValueUnit.Percent,
    (total, value) => total.chargeSecondPercent += value);

/// <summary>
/// Loops are whole: a description with 1.9 gives 1.
/// </summary>
public sealed class ParameterCommand_SkillLoopNum() : IntegerCommand(
    CommandID.Parameter_SkillLoopNum, StoneEffect.Continue, ValueUnit.Time,
    (total, value) => total.skillLoopNum += value);

/// <summary>
/// The unit says Integer, but the value is a float and its fraction reaches the total: two
/// properties of 0.4 add 0.8.
/// </summary>
public sealed class ParameterCommand_DistanceValue() : FloatCommand(
    CommandID.Parameter_DistanceValue, StoneEffect.Distance, ValueUnit.Integer,
    (total, value) => total.distance += value);

public sealed class ParameterCommand_DistancePercent() : FloatCommand(
    CommandID.Parameter_DistancePercent, StoneEffect.Distance, ValueUnit.Percent,
    (total, value) => total.distancePercent += value);

/// <summary>
/// A value below 1 is cut to 0 when the property is initialized and then extends nothing.
/// </summary>
public sealed class ParameterCommand_ExtendNum() : IntegerCommand(
    CommandID.Parameter_ExtendNum, StoneEffect.Extend, ValueUnit.Integer,
    (total, value) => total.skillObjectExtendNum += value);

/// <summary>
/// Goes to a total apart from attackValue, so the two must not be merged: whoever reads the totals
/// can still treat skill attack differently.
/// </summary>
public sealed class ParameterCommand_SkillAttackValue() : IntegerCommand(
    CommandID.Parameter_SkillAttackValue, StoneEffect.Damage, ValueUnit.Integer,
    (total, value) => total.skillAttackValue += value);

public sealed class ParameterCommand_SkillAttackPercent() : FloatCommand(
    CommandID.Parameter_SkillAttackPercent, StoneEffect.Damage, ValueUnit.Percent,
    (total, value) => total.skillAttackPercent += value);

public sealed class ParameterCommand_NwayValue() : IntegerCommand(
    CommandID.Parameter_NwayValue, StoneEffect.Nway, ValueUnit.Integer, (total, value) => total.nwayNum += value);

/// <summary>
/// Shares its effect with the percentage below and with the properties for healing and wave
/// recovery, though each adds to a different total.
/// </summary>
public sealed class ParameterCommand_RegenerationValue() : IntegerCommand(
    CommandID.Parameter_RegenerationValue, StoneEffect.Regenertation, ValueUnit.Integer,
    (total, value) => total.regenerationValue += value);

public sealed class ParameterCommand_RegenerationPercent() : FloatCommand(
    CommandID.Parameter_RegenerationPercent, StoneEffect.Regenertation, ValueUnit.Percent,
    (total, value) => total.regenerationPercent += value);

/// <summary>
/// The first row that adds to one element. TypeCommand has already picked the entry, so the
/// delegate gets that element's values and not the creature's totals.
/// </summary>
public sealed class ParameterCommand_AttackValueType() : IntegerTypeCommand(
    CommandID.Parameter_AttackValueType, StoneEffect.Damage, ValueUnit.Integer,
    (values, value) => values.attackValue += value);

/// <summary>The only one that never keeps a given element: it draws its own whenever it is made.</summary>
public sealed class ParameterCommand_AttackPercentType() : FloatTypeCommand(
    CommandID.Parameter_AttackPercentType, StoneEffect.Damage, ValueUnit.Percent,
    (values, value) => values.attackPercent += value)
{
    /// <summary>
    /// Ignores the given number, so even a description that names element 2 leads to a draw.
    /// Initialize calls this just for a property being made, so later values don't draw again.
    /// </summary>
    protected override Element ChooseType(float given) => StoneElements.LotteryGlimbleType();
}

public sealed class ParameterCommand_HpValueType() : IntegerTypeCommand(
    CommandID.Parameter_HpValueType, StoneEffect.None, ValueUnit.Integer, (values, value) => values.hpValue += value);

/// <summary>
/// Unlike the attack percentage for an element, this keeps an element given in the description and
/// draws one just when the number is negative.
/// </summary>
public sealed class ParameterCommand_HpPercentType() : FloatTypeCommand(
    CommandID.Parameter_HpPercentType, StoneEffect.None, ValueUnit.Percent,
    (values, value) => values.hpPercent += value);

public sealed class ParameterCommand_ChargeSecondValueType() : FloatTypeCommand(
    CommandID.Parameter_ChargeSecondValueType, StoneEffect.Charge, ValueUnit.Second,
    (values, value) => values.chargeSecond += value);

/// <summary>
/// Adds to the element's own percentage, so a creature-wide charge percentage stays untouched by
/// it.
/// </summary>
public sealed class ParameterCommand_ChargeSecondPercentType() : FloatTypeCommand(
    CommandID.Parameter_ChargeSecondPercentType, StoneEffect.Charge, ValueUnit.Percent,
    (values, value) => values.chargeSecondPercent += value);

// The next two store fractions, but give the whole number that the player reads.

public sealed class ParameterCommand_LifeGainOnHitValue() : FloatCommand(
    CommandID.Parameter_LifeGainOnHitValue, StoneEffect.Damage, ValueUnit.Integer,
    (total, value) => total.lifeGainOnHitValue += (int)MathF.Round(value));

/// <summary>
/// Each property is rounded before it is added, so two of 1.4 add 2, though their sum of 2.8 would
/// round to 3. MathF.Round takes halves to the even number: 2.5 adds 2 and 3.5 adds 4. GetValue
/// still gives the stored fraction.
/// </summary>
public sealed class ParameterCommand_LifeGainOnKillValue() : FloatCommand(
    CommandID.Parameter_LifeGainOnKillValue, StoneEffect.Damage, ValueUnit.Integer,
    (total, value) => total.lifeGainOnKillValue += (int)MathF.Round(value));

public sealed class ParameterCommand_MoveSpeedPercent() : FloatCommand(
    CommandID.Parameter_MoveSpeedPercent, StoneEffect.None, ValueUnit.Percent,
    (total, value) => total.moveSpeedPercent += value);

/// <summary>
/// Also a float behind an Integer unit, but unlike the life gains above it is added without
/// rounding.
/// </summary>
public sealed class ParameterCommand_HomingValue() : FloatCommand(
    CommandID.Parameter_HomingValue, StoneEffect.Homing, ValueUnit.Integer,
    (total, value) => total.homingValue += value);

/// <summary>
/// Called a value, yet its unit is Percent and it adds to a percentage total; there is no flat
/// critical chance beside it here.
/// </summary>
public sealed class ParameterCommand_CriticalChanceValue() : FloatCommand(
    CommandID.Parameter_CriticalChanceValue, StoneEffect.Damage, ValueUnit.Percent,
    (total, value) => total.criticalChancePercent += value);

public sealed class ParameterCommand_CriticalDamagePercent() : FloatCommand(
    CommandID.Parameter_CriticalDamagePercent, StoneEffect.Damage, ValueUnit.Percent,
    (total, value) => total.criticalDamagePercent += value);

/// <summary>
/// Grouped under the Charge effect although it has a total of its own, so code that picks by effect
/// gets it together with the charge times.
/// </summary>
public sealed class ParameterCommand_RevivalTimePercent() : FloatCommand(
    CommandID.Parameter_RevivalTimePercent, StoneEffect.Charge, ValueUnit.Percent,
    (total, value) => total.revivalTimePercent += value);

public sealed class ParameterCommand_RevivalRecoverPercent() : FloatCommand(
    CommandID.Parameter_RevivalRecoverPercent, StoneEffect.None, ValueUnit.Percent,
    (total, value) => total.revivalRecoverPercent += value);

public sealed class ParameterCommand_ModelScalePercent() : FloatCommand(
    CommandID.Parameter_ModelScalePercent, StoneEffect.None, ValueUnit.Percent,
    (total, value) => total.modelScalePercent += value);

/// <summary>Changes the chance of one condition. Without a condition it changes nothing.</summary>
public sealed class ParameterCommand_ConditionProbPercent() : ParameterCommand(
    CommandID.Parameter_ConditionProbPercent, StoneEffect.Regist, ValueUnit.Percent)
{
    /// <summary>
    /// Written out in full because the total it adds to depends on a stored condition, which the
    /// delegate of FloatCommand couldn't see.
    /// </summary>
    [Key(0)] public float value { get; set; }
    [Key(1)] public override int rank { get; set; }
    /// <summary>
    /// Key 2 here, after the rank, whereas the element properties store their element under 1 and
    /// the rank under 2.
    /// </summary>
    [Key(2)] public ConditionType _conditionType { get; set; }

    public override ConditionType conditionType => _conditionType;

    public override float GetValue() => value;

    public override void Initialize(ICommandDescription desc)
    {
        // With a second value of -1, a property being made gets Max, and an existing one keeps its
        // condition. With 3, either gets condition 3, unlike an element, which later values can't
        // replace.
        value = desc.values[0];
        // New values for a stone that exists come without a condition: the stone keeps its own.
        if (desc.isFirst || desc.values[1] >= 0)
            _conditionType = desc.values[1] < 0 ? ConditionType.Max : (ConditionType)(int)desc.values[1];
        rank = desc.rank;
    }

    public override void Execute(PotentialParameter parameter)
    {
        // Max stands for no condition and is one past the last usable index, so it has to be
        // skipped along with numbers out of range.
        if (_conditionType is >= 0 and < ConditionType.Max)
            parameter.conditionPercent[(int)_conditionType] += value;
    }
}

public sealed class ParameterCommand_BuffProbPercent() : FloatCommand(
    CommandID.Parameter_BuffProbPercent, StoneEffect.BuffProbUp, ValueUnit.Percent,
    (total, value) => total.buffProbPercent += value);

public sealed class ParameterCommand_BuffTimePercent() : FloatCommand(
    CommandID.Parameter_BuffTimePercent, StoneEffect.BuffTimeUp, ValueUnit.Percent,
    (total, value) => total.buffTimePercent += value);

public sealed class ParameterCommand_DebuffProbPercent() : FloatCommand(
    CommandID.Parameter_DebuffProbPercent, StoneEffect.DebuffProbUp, ValueUnit.Percent,
    (total, value) => total.debuffProbPercent += value);

public sealed class ParameterCommand_DebuffTimePercent() : FloatCommand(
    CommandID.Parameter_DebuffTimePercent, StoneEffect.DebuffTimeUp, ValueUnit.Percent,
    (total, value) => total.debuffTimePercent += value);

/// <summary>
/// Adds to a percentage in the totals. The knockback properties of
/// AdditionalEffectCommand_Knockback_Common work elsewhere, on the distance and time of a single
/// push.
/// </summary>
public sealed class ParameterCommand_KnockBackDistancePercent() : FloatCommand(
    CommandID.Parameter_KnockBackDistancePercent, StoneEffect.None, ValueUnit.Percent,
    (total, value) => total.knockBackDistancePercent += value);

/// <summary>
/// Kept in a total separate from the one above, so that the two knockback percentages can be
/// applied to different sides.
/// </summary>
public sealed class ParameterCommand_KnockBackOtherDistancePercent() : FloatCommand(
    CommandID.Parameter_KnockBackOtherDistancePercent, StoneEffect.None, ValueUnit.Percent,
    (total, value) => total.knockBackOtherDistancePercent += value);

public sealed class ParameterCommand_HealPercent() : FloatCommand(
    CommandID.Parameter_HealPercent, StoneEffect.Regenertation, ValueUnit.Percent,
    (total, value) => total.healPercent += value);

public sealed class ParameterCommand_BuffSharePercent() : FloatCommand(
    CommandID.Parameter_BuffSharePercent, StoneEffect.BuffShare, ValueUnit.Percent,
    (total, value) => total.buffSharePercent += value);

/// <summary>
/// Adds its fraction whole, while the flat life gain on a hit is rounded first.
/// </summary>
public sealed class ParameterCommand_LifeGainOnHitPercent() : FloatCommand(
    CommandID.Parameter_LifeGainOnHitPercent, StoneEffect.Damage, ValueUnit.Percent,
    (total, value) => total.lifeGainOnHitPercent += value);

public sealed class ParameterCommand_LifeGainOnKillPercent() : FloatCommand(
    CommandID.Parameter_LifeGainOnKillPercent, StoneEffect.Damage, ValueUnit.Percent,
    (total, value) => total.lifeGainOnKillPercent += value);

/// <summary>
/// The name speaks of a skill type, but the entry is chosen by element, as for the other properties
/// built on FloatTypeCommand. Its total is separate from the element's attackPercent.
/// </summary>
public sealed class ParameterCommand_SkillAttackPercentSkillType() : FloatTypeCommand(
    CommandID.Parameter_SkillAttackPercentSkillType, StoneEffect.Damage, ValueUnit.Percent,
    (values, value) => values.skillAttackPercentSkillType += value);

public sealed class ParameterCommand_ChargeSecondPercentSkillType() : FloatTypeCommand(
    CommandID.Parameter_ChargeSecondPercentSkillType, StoneEffect.Charge, ValueUnit.Percent,
    (values, value) => values.chargeSecondPercentSkillType += value);

/// <summary>
/// Stored and added per element, whereas the critical chance block below, which has the same
/// effect, counts for the creature as a whole.
/// </summary>
public sealed class ParameterCommand_DamageBlockPercentSkillType() : FloatTypeCommand(
    CommandID.Parameter_DamageBlockPercentSkillType, StoneEffect.Block, ValueUnit.Percent,
    (values, value) => values.damageBlockPercentSkillType += value);

public sealed class ParameterCommand_CriticalChanceBlockPercent() : FloatCommand(
    CommandID.Parameter_CriticalChanceBlockPercent, StoneEffect.Block, ValueUnit.Percent,
    (total, value) => total.criticalChanceBlockPercent += value);

public sealed class ParameterCommand_WaveRecoverPercent() : FloatCommand(
    CommandID.Parameter_WaveRecoverPercent, StoneEffect.Regenertation, ValueUnit.Percent,
    (total, value) => total.waveRecoverPercent += value);

/// <summary>
/// Creature-wide, so it stores no element, unlike the charge percentage for a skill type.
/// </summary>
public sealed class ParameterCommand_ChargeSecondPercentNormalSkill() : FloatCommand(
    CommandID.Parameter_ChargeSecondPercentNormalSkill, StoneEffect.Charge, ValueUnit.Percent,
    (total, value) => total.chargeSecondPercentNormalSkill += value);

/// <summary>
/// Each of the four debuffs gets the full value, not a share: 5 adds 5 to each. They use the same
/// array as the property for a single condition, so that one with 3 for DefenseDebuff brings it to
/// 8.
/// </summary>
public sealed class ParameterCommand_ConditionDebuffProbPercent() : FloatCommand(
    CommandID.Parameter_ConditionDebuffProbPercent, StoneEffect.Regist, ValueUnit.Percent, (total, value) =>
    {
        total.conditionPercent[(int)ConditionType.DamageDebuff] += value;
        total.conditionPercent[(int)ConditionType.DefenseDebuff] += value;
        total.conditionPercent[(int)ConditionType.SpeedDebuff] += value;
        total.conditionPercent[(int)ConditionType.ResistDebuff] += value;
    });

public sealed class ParameterCommand_ConditionBadStatusProbPercent() : FloatCommand(
    CommandID.Parameter_ConditionBadStatusProbPercent, StoneEffect.Regist, ValueUnit.Percent, (total, value) =>
    {
        /// <summary>
        /// Runs over the numbers of the enum, both ends included, so the bad statuses must stay
        /// next to one another from Poison to Stillbind. A condition inserted between them would
        /// get the value too, and one moved outside would lose it.
        /// </summary>
        for (var type = ConditionType.Poison; type <= ConditionType.Stillbind; type++)
            total.conditionPercent[(int)type] += value;
    });
