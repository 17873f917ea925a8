/*
 * Builds the conditions that guard the branches of an enemy's tree. Each method wraps a question
 * in a ConditionalNode, and the question is put when the node is asked, not when it is built, so
 * it sees the body as it is then. Questions that read the body ask IsAlive first, so that nothing
 * is read from one that has gone. The two that depend on nature need the DamageFluctuationData of
 * the instance; the others are static.
 */
namespace Kelvo.Battle.AI;

/// <summary>What an enemy asks itself before it does something. Its body may be gone by then: then the answer is no.</summary>
internal sealed class EnemyConditionNodes(DamageFluctuationData damageFluctuationData)
{
    /// <summary>Compares what is measured with what a node was made for.</summary>
    public delegate bool Comparison(float measured, float value);

    /// <summary>
    /// Both comparisons let the equal value pass, so a flag set to exactly True or False is
    /// recognized.
    /// </summary>
    public static readonly Comparison s_orMore = static (measured, value) => measured >= value;
    public static readonly Comparison s_orLess = static (measured, value) => measured <= value;

    public static ConditionalNode CreateNodes_CheckHPOrMore(CharacterComponent body, float percent) =>
        new(() => body.IsAlive() && body.parameter.IsOrMoreHP(percent));

    /// <summary>
    /// Not the plain opposite of CreateNodes_CheckHPOrMore: once the body has gone, both say no.
    /// </summary>
    public static ConditionalNode CreateNodes_CheckHPLessThan(CharacterComponent body, float percent) =>
        new(() => body.IsAlive() && !body.parameter.IsOrMoreHP(percent));

    /// <summary>It is in no state of that kind.</summary>
    public static ConditionalNode CreateNodes_CheckSelfAnyCondition(CharacterComponent body, ConditionTypeData.Category category) =>
        new(() => body.IsAlive() && !body.condition.IsActive(category));

    /// <summary>It is in none of these states.</summary>
    public static ConditionalNode CreateNodes_CheckSelfAnyCondition(CharacterComponent body, List<ConditionID> conditions) =>
        new(() => body.IsAlive() && !IsAnyActive(body, conditions));

    /// <summary>Its target is in none of these states.</summary>
    public static ConditionalNode CreateNodes_CheckTargetAnyCondition(CharacterComponent body, List<ConditionID> conditions) =>
        new(() => FindTarget(body)?.gameObject.Find<CharacterComponent>() is { } target && !IsAnyActive(target, conditions));

    /// <summary>
    /// The key has to be on the blackboard before the node is asked. Flags are 1 or -1, so a number
    /// of 0 passes neither "or more than True" nor "or less than False".
    /// </summary>
    public static ConditionalNode CreateNodes_CheckUserData(CharacterComponent body, string key, float value, Comparison comparison) =>
        new(() => body.IsAlive() && comparison(body.entry.userData[key], value));

    public static ConditionalNode CreateNodes_CheckSkillDistance(CharacterComponent body, SkillIndex skillIndex) =>
        new(() => body.IsAlive() && body.IsNearSkillDistance(body.status.targetGameObjectID, (int)skillIndex));

    public static ConditionalNode CreateNodes_CheckUseSkill(CharacterComponent body, SkillIndex skillIndex) =>
        new(() => body.IsAlive() && body.CanRunSkill((int)skillIndex) && body.condition.CanSkill((int)skillIndex) && body.skill.IsWorthwhile((int)skillIndex));

    /// <summary>
    /// Indexes start at 0: with a skillCount of 3, index 2 passes and 3 does not.
    /// </summary>
    public static ConditionalNode CreateNodes_CheckHaveSkill(CharacterComponent body, SkillIndex skillIndex) =>
        new(() => body.IsAlive() && (int)skillIndex < body.skill.skillCount);

    /// <summary>
    /// While a binding skill runs in action, both this and CreateNodes_CheckNotTargetting say no,
    /// so neither the fight nor the way back is taken.
    /// </summary>
    public static ConditionalNode CreateNodes_CheckTargetting(CharacterComponent body) =>
        new(() => body.IsAlive() && body.status.IsInAction() && !body.skill.isSkillRunningBind);

    public static ConditionalNode CreateNodes_CheckNotTargetting(CharacterComponent body) =>
        new(() => body.IsAlive() && !body.status.IsInAction());

    /// <param name="prob">In percent, drawn each time.</param>
    public static ConditionalNode CreateNodes_CheckRandom(float prob) => new(() => Rng.Range(0f, 100f) < prob);

    public ConditionalNode CreateNodes_CheckRandomSeikaku_NormalSkillRun(CharacterComponent body)
    {
        // Nature is read once, while the body is surely there; the draw itself is made anew each
        // time and no longer touches the body.
        var nature = body.parameter.seikaku;
        return new(() => damageFluctuationData.LotteryRunNormalSkill(nature));
    }

    public ConditionalNode CreateNodes_CheckRandomSeikaku_Ikaku(CharacterComponent body)
    {
        var nature = body.parameter.seikaku;
        return new(() => damageFluctuationData.LotteryIkaku(nature));
    }

    private static BlackboardObjectData? FindTarget(CharacterComponent body)
    {
        var target = body.IsAlive() && body.isAlive ? Blackboard.instance.GetObjectData(body.status.targetGameObjectID) : null;
        // The entry and its object both have to be alive, since the caller goes on to search the
        // object for its CharacterComponent.
        return target is { } found && found.IsAlive() && found.gameObject.IsAlive() ? found : null;
    }

    /// <summary>
    /// One active state is enough. An empty list gives false, so the checks built on it let the
    /// body or target pass.
    /// </summary>
    private static bool IsAnyActive(CharacterComponent body, List<ConditionID> conditions)
    {
        foreach (var condition in conditions)
            if (body.condition.IsActive(condition))
                return true;
        return false;
    }
}
