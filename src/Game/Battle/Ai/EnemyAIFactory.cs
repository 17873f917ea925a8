namespace Kelvo.Battle.AI;

using static EnemyAIConstants;
using static BehaviourTree.Nodes;
using static EnemyConditionNodes;
using static SkillAttackPresets;

/// <summary>
/// The minds of enemies. All idle, threaten and return alike; the temper decides how they fight. One factory serves a battle. The
/// body is initialized and the numbers that its tree reads are on the blackboard before its tree is built.
/// </summary>
public sealed class EnemyAIFactory
{
    private const float IDLE_PERCENT = 50;
    private const float THREAT_PERCENT = 100;
    private const float WAIT_SECOND = 2;

    /// <summary>From here on some fight otherwise.</summary>
    private const float HALF = 0.5f;

    private EnemyConditionNodes m_conditionNodes = null!;
    private SkillAttackPresets m_presets = null!;

    public void Initialize(
        SkillDependDataSet skillDependDataSet, ConditionDataSet conditionDataSet, ConditionTypeDataSet conditionTypeDataSet, DamageFluctuationData damageFluctuationData)
    {
        m_conditionNodes = new(damageFluctuationData);
        m_presets = new(m_conditionNodes, skillDependDataSet, conditionDataSet, conditionTypeDataSet);
    }

    public RootNode Create(Temper type, CharacterComponent body) => type switch
    {
        Temper.Normal_Random => Create_Normal_Random(body),
        Temper.SlowStarter_Priority => Create_SlowStarter_Priority(body),
        Temper.SlowStarter_Use => Create_SlowStarter_Use(body),
        Temper.Pair => Create_Pair(body),
        Temper.Runaway => Create_Runaway(body),
        _ => Create_Normal(body),
    };

    /// <summary>Its best skill first.</summary>
    private RootNode Create_Normal(CharacterComponent body) => new(Live(body, m_presets.CreatePreset_SkillAttackCondition_All(out _, body, [3, 2, 1, 0])));

    /// <summary>Often its ordinary attack, as its nature has it.</summary>
    private RootNode Create_Normal_Random(CharacterComponent body) => new(Live(body, m_presets.CreatePreset_SkillAttackCondition_Random(body, [2, 1, 0])));

    /// <summary>Its best skill last, until it is hurt or weakened.</summary>
    private RootNode Create_SlowStarter_Priority(CharacterComponent body)
    {
        var early = m_presets.CreatePreset_SkillAttackCondition_All(out var skillNodes, body, [3, 0, 1, 2]);
        var late = CreatePreset_SkillAttack_All(skillNodes, [3, 1, 2, 0]);
        return new(Live(body, Selector(IfUnhurt(body, early), late)));
    }

    /// <summary>Keeps its best skill until it is hurt or weakened.</summary>
    private RootNode Create_SlowStarter_Use(CharacterComponent body)
    {
        CreateWithAndWithoutBestSkill(body, out var full, out var early);
        return new(Live(body, Selector(IfUnhurt(body, early), full)));
    }

    /// <summary>Keeps its best skill until its friends are gone.</summary>
    private RootNode Create_Pair(CharacterComponent body)
    {
        CreateWithAndWithoutBestSkill(body, out var full, out var early);
        return new(Live(body, Selector(If(CreateNodes_CheckUserData(body, UserDataKey_IsFriendAlive, True, s_orMore), early), full)));
    }

    /// <summary>
    /// Flees once it is hurt. A boss of that temper stays: it lacks the numbers that count the flight down, and nobody would
    /// ever get it.
    /// </summary>
    public RootNode Create_Runaway(CharacterComponent body)
    {
        var fight = Live(body, m_presets.CreatePreset_SkillAttackCondition_All(out _, body, [3, 2, 1, 0]));
        var id = body.sceneObject.id;
        if (!body.entry.userData.ContainsKey(EnemyRunaway.UserDataKey_RunawayCount))
            return new(fight);
        var flee = Selector(
            If(CreateNodes_CheckUserData(body, EnemyRunaway.UserDataKey_RunawayCount, EnemyRunaway.RunawayCountDefault, s_orLess),
                new ActionNode_CountReset(id, EnemyRunaway.UserDataKey_RunawayCount, EnemyRunaway.RunawayTime)),
            If(CreateNodes_CheckUserData(body, EnemyRunaway.UserDataKey_ChangePathCount, EnemyRunaway.ChangePathCountDefault, s_orLess), Sequence(
                new ActionNode_RunAway(id, EnemyRunaway.RunawayDistance),
                new ActionNode_CountReset(id, EnemyRunaway.UserDataKey_ChangePathCount, EnemyRunaway.ChangePathTime))));
        return new(Selector(
            If(CreateNodes_CheckHPOrMore(body, EnemyRunaway.RunawayHpPercent), fight),
            If(CreateNodes_CheckHPLessThan(body, EnemyRunaway.RunawayHpPercent), flee)));
    }

    private void CreateWithAndWithoutBestSkill(CharacterComponent body, out SelectorNode full, out SelectorNode early)
    {
        full = m_presets.CreatePreset_SkillAttackCondition_All(out var skillNodes, body, [3, 1, 2, 0]);
        skillNodes[^1] = null;
        early = CreatePreset_SkillAttack_All(skillNodes, [2, 0, 1, byte.MaxValue]);
    }

    private static ConditionalNode IfUnhurt(CharacterComponent body, BehaviourNode then) =>
        If(CreateNodes_CheckSelfAnyCondition(body, ConditionTypeData.Category.Debuff), If(CreateNodes_CheckHPOrMore(body, HALF), then));

    /// <summary>Fights whom it has found, after a threat; else it goes back to its place, plays or waits.</summary>
    private SelectorNode Live(CharacterComponent body, BehaviourNode attack) => Selector(
        If(CreateNodes_CheckTargetting(body), Selector(
            If(CreateNodes_CheckUserData(body, UserDataKey_IsIkaku, True, s_orMore), attack),
            CreatePreset_RandomActionPreBattle(body))),
        If(CreateNodes_CheckNotTargetting(body),
            If(CreateNodes_CheckUserData(body, UserDataKey_IsLeave, True, s_orMore), new ActionNode_EnemyReturn(body.sceneObject.id))),
        CreatePreset_RandomAction(body),
        new ActionNode_Wait(body.sceneObject.id, WAIT_SECOND));

    /// <summary>Now and then it passes the time, as long as it has never met anybody.</summary>
    private static ConditionalNode CreatePreset_RandomAction(CharacterComponent body) =>
        If(CreateNodes_CheckUserData(body, UserDataKey_IsIkaku, False, s_orLess),
            CreateChoice(body, IDLE_PERCENT, isForce: false, new ActionNode_MoveCircle(body.sceneObject.id, 5, ActionNode_MoveCircle.Accuracy._4)));

    /// <summary>Some show off before they fight. Either way it is done with afterwards.</summary>
    private SelectorNode CreatePreset_RandomActionPreBattle(CharacterComponent body)
    {
        var id = body.sceneObject.id;
        var mark = new ActionNode_CountReset(id, UserDataKey_IsIkaku, True);
        var show = CreateChoice(body, THREAT_PERCENT, isForce: true, new ActionNode_AxisYMove(id, 10, ActionNode_AxisYMove.Direction.Random, 70, 90));
        return Selector(If(m_conditionNodes.CreateNodes_CheckRandomSeikaku_Ikaku(body), Sequence(new ActionNode_TurnToSmooth(id, 0.75f), show, mark)), mark);
    }

    /// <summary>One of four things, each with its share of the chance, or none.</summary>
    private static SelectorNode CreateChoice(CharacterComponent body, float probBase, bool isForce, BehaviourNode last)
    {
        var id = body.sceneObject.id;
        BehaviourNode[] candidates =
        [
            new ActionNode_AnimationSecond(id, Motion.Turn360Start, Motion.Turn360End, 1, isForce),
            new ActionNode_AnimationCount(id, Motion.Joy, 1, isForce),
            new ActionNode_AnimationCount(id, Motion.Suffer, 1, isForce),
            last,
        ];
        return Selector([.. candidates.Select(candidate => If(CreateNodes_CheckRandom(probBase / candidates.Length), candidate))]);
    }
}
