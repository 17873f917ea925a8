namespace Kelvo.Battle.AI;

using static EnemyAIConstants;
using static BehaviourTree.Nodes;
using static EnemyConditionNodes;

/// <summary>How an enemy chooses among its skills: each skill has a part of the tree that uses it when that makes sense.</summary>
internal sealed class SkillAttackPresets(
    EnemyConditionNodes conditionNodes, SkillDependDataSet skills, ConditionDataSet conditions, ConditionTypeDataSet conditionTypes)
{
    private const float TURN_SECOND = 0.5f;
    private const float TURN_AFTER_WALK_SECOND = 0.75f;

    private static readonly List<ConditionID> EmptyConditionIDs = [];

    /// <summary>All four skills. A node for each of them, in the order of <see cref="SkillIndex"/>, can be used in other orders, too.</summary>
    /// <param name="priority">For each skill: the lowest is tried first.</param>
    public SelectorNode CreatePreset_SkillAttackCondition_All(out BehaviourNode?[] skillNodes, CharacterComponent body, int[] priority)
    {
        skillNodes =
        [
            CreatePreset_SkillAttack_Standard(body, SkillIndex.Normal),
            CreatePreset_SkillAttack_Condition(body, SkillIndex.Uniq_0),
            CreatePreset_SkillAttack_Condition(body, SkillIndex.Uniq_1),
            CreatePreset_SkillAttack_Condition(body, SkillIndex.Uniq_2),
        ];
        return CreatePreset_SkillAttack_All(skillNodes, priority);
    }

    /// <summary>
    /// Its nature says when it uses its ordinary attack; from then on until that is done, nothing else comes into question.
    /// </summary>
    public SelectorNode CreatePreset_SkillAttackCondition_Random(CharacterComponent body, int[] priority)
    {
        BehaviourNode[] uniqueSkills =
        [
            CreatePreset_SkillAttack_Condition(body, SkillIndex.Uniq_0),
            CreatePreset_SkillAttack_Condition(body, SkillIndex.Uniq_1),
            CreatePreset_SkillAttack_Condition(body, SkillIndex.Uniq_2),
        ];
        return Selector(
            If(conditionNodes.CreateNodes_CheckRandomSeikaku_NormalSkillRun(body), Sequence(
                new ActionNode_CountReset(body.sceneObject.id, UserDataKey_IsNormalAttack, True),
                CreatePreset_SkillAttack_Standard(body, SkillIndex.Normal))),
            If(CreateNodes_CheckUserData(body, UserDataKey_IsNormalAttack, False, s_orLess), CreatePreset_SkillAttack_All(uniqueSkills, priority)));
    }

    /// <summary>Leaves out skills without a node.</summary>
    public static SelectorNode CreatePreset_SkillAttack_All(IReadOnlyList<BehaviourNode?> skillNodes, int[] priority) =>
        Selector([.. skillNodes.Index().OrderBy(skill => priority[skill.Index]).Select(static skill => skill.Item).OfType<BehaviourNode>()]);

    /// <summary>Uses the skill when it reaches, else walks up to the target.</summary>
    private static SelectorNode CreatePreset_SkillAttack_Standard(CharacterComponent body, SkillIndex skillIndex) => Selector(
        If(CreateNodes_CheckUseSkill(body, skillIndex), CreateNodes_CheckSkillDistance(body, skillIndex), CreateNodes_SkillAttack(body, skillIndex)),
        If(CreateNodes_CheckUserData(body, UserDataKey_IsMove, True, s_orMore), Sequence(
            new ActionNode_MoveTo(body.sceneObject.id, skillIndex),
            new ActionNode_TurnToSmooth(body.sceneObject.id, TURN_AFTER_WALK_SECOND))));

    /// <summary>
    /// Never walks. What helps the enemy itself is used at any distance, but not twice; what brings somebody into a state only on
    /// those who are not in it yet.
    /// </summary>
    private ConditionalNode CreatePreset_SkillAttack_Condition(CharacterComponent body, SkillIndex skillIndex)
    {
        var attack = CreateNodes_SkillAttack(body, skillIndex);
        var inReach = If(CreateNodes_CheckSkillDistance(body, skillIndex), attack);
        var caused = GetSkillDependConditions(body, skillIndex);
        var ways = new SelectorNode();
        if (caused.Count == 0)
            ways.AddChild(inReach);
        if (IsMatchSkillConditionCategory(caused, ConditionTypeData.Category.Buff))
            ways.AddChild(If(CreateNodes_CheckSelfAnyCondition(body, caused), attack));
        if (IsMatchSkillConditionCategory(caused, ConditionTypeData.Category.Debuff) || IsMatchSkillConditionCategory(caused, ConditionTypeData.Category.BadStatus))
            ways.AddChild(If(CreateNodes_CheckTargetAnyCondition(body, caused), inReach));
        return If(CreateNodes_CheckHaveSkill(body, skillIndex), CreateNodes_CheckUseSkill(body, skillIndex), ways);
    }

    private static SequenceNode CreateNodes_SkillAttack(CharacterComponent body, SkillIndex skillIndex) => Sequence(
        new ActionNode_TurnToSmooth(body.sceneObject.id, TURN_SECOND),
        new ActionNode_TurnTo(body.sceneObject.id),
        new ActionNode_SkillAttack(body.sceneObject.id, (int)skillIndex));

    /// <summary>The states that a skill can cause.</summary>
    private List<ConditionID> GetSkillDependConditions(CharacterComponent body, SkillIndex skillIndex) =>
        (int)skillIndex < body.skill.skillCount && body.skill.GetSkillSequence((int)skillIndex) is { } sequence
            ? skills.GetData(sequence.header.id).conditions : EmptyConditionIDs;

    private bool IsMatchSkillConditionCategory(List<ConditionID> caused, ConditionTypeData.Category category) =>
        caused.Exists(id => conditions.GetData(id) is { } data && conditionTypes.GetData(data.m_type).m_category == category);
}
