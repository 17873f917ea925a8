/*
 * Turns an attacker's stats, skill and bonuses into a blow, and that blow into points for one
 * defender. CreateDamage settles what does not depend on the defender and draws nothing at random.
 * CalculateHit then draws the critical and the fluctuation and adds the defender's factors, and
 * CalculateDamage reduces its result to points. The class keeps no state: the blow carries
 * everything from one side to the other, including hitCount, which is read here but not raised.
 */
namespace Kelvo.Battle.Damage;

using Tuning = Kelvo.Misc.MiscData.Battle.Damage;

/// <summary>
/// What a hit costs. The attacker's side is worked out once for each skill object, the defender's side for each body that it
/// touches. Bonuses come as two sums: those of the whole creature, and those of the stones beside the skill. <see cref="Hit"/>
/// tells how a number came about.
/// </summary>
public static class DamageCalculator
{
    /// <summary>The attacker's side. A critical chance above 0 that a skill brings along replaces the computed one.</summary>
    public static Blow CreateDamage(
        Parameter attackerParameter, PotentialParameter attackerPotential, PotentialParameter attackerPotentialSkillLink,
        Element skillType, SkillIndex skillIndex, float skillDamagePercent, float skillAddCriticalChance, float skillOverwriteCriticalChance, Tuning tuning,
        SkillID skillID = SkillID.Invalid)
    {
        var damage = new Blow { skillIndex = skillIndex, skillType = skillType, seikaku = attackerParameter.m_seikaku };
        // Keeps the parts of the value apart, so that a hit can be explained later. With 0 for
        // attack and skill, CalculateValue leaves just the flat bonuses. CalculateSkillAttack
        // multiplies the same parts, so a change to its formula has to be made here, too.
        damage.attack = new(
            attackerParameter.name, skillID, attackerParameter.m_calc.attack, skillDamagePercent, CalculateValue(0, 0, attackerPotential, attackerPotentialSkillLink),
            CalculatePotentialPercent(attackerParameter, skillType, attackerPotential, attackerPotentialSkillLink),
            CalculatePercentType(attackerParameter, skillType, tuning));
        damage.value = CalculateSkillAttack(
            attackerParameter, attackerPotential, attackerPotentialSkillLink, skillType, skillDamagePercent, damage.isTrueDamage, tuning);
        // The replacement skips both tuning and bonuses. As 0 stands for no replacement, a skill
        // cannot set its chance to 0 this way.
        damage.criticalChancePercent = skillOverwriteCriticalChance > 0 ? skillOverwriteCriticalChance
            : CalculateCriticalChance(attackerPotential, attackerPotentialSkillLink, skillAddCriticalChance, tuning);
        damage.criticalDamagePercent = CalculateCriticalPercent(attackerPotential, attackerPotentialSkillLink, tuning);
        return damage;
    }

    /// <summary>
    /// Attack 100 at 1.5 with flat bonuses of 10 and 5 gives 165; percent bonuses of 0.4 in sum
    /// make it 231, and a matching element at 1.2 makes it 277.2. The cast cuts the fraction off,
    /// leaving 277.
    /// </summary>
    public static int CalculateSkillAttack(
        Parameter attackerParameter, PotentialParameter attackerPotential, PotentialParameter attackerPotentialSkillLink,
        Element skillType, float skillDamagePercent, bool isTrueDamage, Tuning tuning) =>
        (int)(CalculateValue(attackerParameter.m_calc.attack, skillDamagePercent, attackerPotential, attackerPotentialSkillLink) *
            CalculatePotentialPercent(attackerParameter, skillType, attackerPotential, attackerPotentialSkillLink) *
            (isTrueDamage ? 1 : CalculatePercentType(attackerParameter, skillType, tuning)));

    /// <summary>
    /// The flat bonuses join after the multiplication, so a strong skill does not enlarge them.
    /// </summary>
    public static float CalculateValue(
        float value, float skillDamagePercent, PotentialParameter attackerPotential, PotentialParameter attackerSkillLinkPotential) =>
        value * skillDamagePercent + attackerPotential.skillAttackValue + attackerSkillLinkPotential.skillAttackValue;

    /// <summary>
    /// Bonuses add up instead of compounding: 0.2 and 0.1 give 1.3, not 1.32. The floor of 0 keeps
    /// heavy penalties from turning the damage negative. skillType serves as the index, so
    /// glimTypeValues needs an entry for it.
    /// </summary>
    public static float CalculatePotentialPercent(
        Parameter attackerParameter, Element skillType, PotentialParameter attackerPotential, PotentialParameter attackerSkillLinkPotential) =>
        MathF.Max(0, 1 + attackerPotential.skillAttackPercent + attackerSkillLinkPotential.skillAttackPercent +
            attackerPotential.glimTypeValues[(int)skillType].skillAttackPercentSkillType +
            attackerSkillLinkPotential.glimTypeValues[(int)skillType].skillAttackPercentSkillType);

    /// <summary>A creature is better at skills of its own elements.</summary>
    public static float CalculatePercentType(Parameter attackerParameter, Element skillType, Tuning tuning) =>
        skillType == attackerParameter.m_type1 || skillType == attackerParameter.m_type2 ? MathF.Max(0, tuning.matchGlimTypeDamagePercent) : 1;

    /// <summary>
    /// The bonuses scale the tuned base instead of adding points: a base of 5 with 0.5 from the
    /// skill and 0.5 from the potentials gives 5 * 2 = 10, on the scale of the draw from 0 to 99.
    /// </summary>
    public static float CalculateCriticalChance(
        PotentialParameter attackerPotential, PotentialParameter attackerSkillLinkPotential, float skillCriticalChancePercent, Tuning tuning) =>
        tuning.criticalChancePercent *
        (skillCriticalChancePercent + 1 + attackerPotential.criticalChancePercent + attackerSkillLinkPotential.criticalChancePercent);

    /// <summary>
    /// Here the bonuses are added to the base itself: 1.5 with 0.2 and 0.1 gives a factor of 1.8.
    /// The overload that takes a blow makes the draw and applies this factor.
    /// </summary>
    public static float CalculateCriticalPercent(PotentialParameter attackerPotential, PotentialParameter attackerSkillLinkPotential, Tuning tuning) =>
        tuning.criticalDamagePercent + attackerPotential.criticalDamagePercent + attackerSkillLinkPotential.criticalDamagePercent;

    /// <summary>The defender's side, drawn anew for each body.</summary>
    public static int CalculateDamage(
        out bool isCritical, Blow damage, Parameter defenderParameter, PotentialParameter defenderPotential,
        TypeAffinityData typeAffinityData, DamageFluctuationData damageFluctuationData)
    {
        var hit = CalculateHit(damage, defenderParameter, defenderPotential, typeAffinityData, damageFluctuationData);
        isCritical = hit.isCritical;
        return hit.points;
    }

    /// <summary>The same with all that went into it.</summary>
    public static Hit CalculateHit(
        Blow damage, Parameter defenderParameter, PotentialParameter defenderPotential,
        TypeAffinityData typeAffinityData, DamageFluctuationData damageFluctuationData)
    {
        // Comes from the defender's passive result, not from defenderPotential. Without a result,
        // 0 leaves the blow's chance as it is.
        var blockPercent = defenderParameter.m_potentialResult?.passivePotentialParameter.criticalChanceBlockPercent ?? 0;
        var isCritical = CalculateCriticalPercent(damage, blockPercent, out var critical);
        // True damage skips just these two factors; the critical, hitCount and the fluctuation
        // still count.
        var isSoftened = !damage.isTrueDamage;
        // With 1 as the damage, each of these functions returns its bare factor, which the hit can
        // then list separately.
        return new(
            damage, isCritical, critical, Math.Max(damage.hitCount, 1),
            isSoftened ? CalculateDefenderDamage(1, defenderParameter, defenderPotential, damage.skillType) : 1,
            isSoftened ? CalculateGlimbleTypeAffinityDamage(1, damage.skillType, defenderParameter.m_type1, defenderParameter.m_type2, typeAffinityData) : 1,
            CalculateFluctuationDamage(1, damage.seikaku, damageFluctuationData));
    }

    /// <summary>The second body that a hit reaches takes half, the third a third, and so on.</summary>
    public static float CalculateAttackerDamage(Blow damage, float blockPercent, out bool isCritical)
    {
        // A blow of 200 with a critical factor of 1.5 costs the second body 200 * 1.5 / 2 = 150.
        // The lower bound of 1 prevents a division by zero.
        isCritical = CalculateCriticalPercent(damage, blockPercent, out var ratio);
        return damage.value * ratio / Math.Max(damage.hitCount, 1);
    }

    /// <summary>
    /// blockPercent scales the chance: -0.25 turns 20 into 15, and a positive value raises it. A
    /// chance of 0 never succeeds, since the draw has to be strictly below it; one above 99 always
    /// does.
    /// </summary>
    public static bool CalculateCriticalPercent(Blow damage, float blockPercent, out float ratio)
    {
        var isCritical = Rng.Range(0f, 99f) < (blockPercent + 1) * damage.criticalChancePercent;
        ratio = isCritical ? damage.criticalDamagePercent : 1;
        return isCritical;
    }

    /// <summary>
    /// The block is added to the ratio, so negative values protect: 0.8 with -0.3 leaves half the
    /// damage. The floor of 0 keeps strong protection from healing.
    /// </summary>
    public static float CalculateDefenderDamage(
        float damageValue, Parameter defenderParameter, PotentialParameter defenderPotential, Element skillType) =>
        damageValue *
        MathF.Max(0, defenderParameter.m_calc.damageRatio + defenderPotential.glimTypeValues[(int)skillType].damageBlockPercentSkillType);

    public static float CalculateGlimbleTypeAffinityDamage(
        float damageValue, Element attackerType, Element defenderType1, Element defenderType2, TypeAffinityData typeAffinityData) =>
        damageValue * typeAffinityData.GetPercent(attackerType, defenderType1, defenderType2);

    /// <summary>
    /// Without a nature nothing is drawn. Otherwise offsets of -0.1 and 0.1 give a factor between
    /// 0.9 and 1.1, and a nature missing from the data gives 1.
    /// </summary>
    public static float CalculateFluctuationDamage(float damageValue, Seikaku seikaku, DamageFluctuationData damageFluctuationData) =>
        seikaku == Seikaku.None ? damageValue : damageValue * damageFluctuationData.CalculateFluctuation(seikaku);

    /// <summary>Whether the defender is worn out.</summary>
    public static bool ApplyDamage(Parameter defenderParameter, int damage) => defenderParameter.ApplyDamage(damage);
}
