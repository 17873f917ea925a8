/*
 * Lets enemies with their real minds fight in an arena and checks what they choose, when they flee
 * and that nothing keeps them from going on. Add creates an enemy with a given temper and skills,
 * and Oppose puts an unhurt, idle member in front of it as its target. Tests usually set the
 * health or state next, subscribe to an event, run the arena and look at what came of it. Boss
 * resistance and interrupted motions are tried on bodies that the arena adds directly, some with a
 * small behaviour tree of their own.
 */
namespace Kelvo.Battle.Character;

using Xunit;
using static Kelvo.Battle.AI.EnemyAIConstants;

public class EnemyTests
{
    private readonly Arena m_arena = new();

    [Fact]
    public void BossesAreHardToPushAndCannotBePutToSleep()
    {
        var game = m_arena.game;
        var stage = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet").m_datas.Last(static row => row.dungeonID == DungeonID.grass1);
        // The id is padded to three digits, so 7 would look for a name ending in "_007".
        var set = resources.GetAsset<EnemyPack>("datas_enemy", $"EnemyPack_{stage.dungeonID}_{stage.m_enemyPackID:D3}").m_bossPrimaryEnemySet;
        var boss = m_arena.Add(Side.Enemy, default, change: desc => desc.parameter =
            set.registDatas[0].enemyData!.Deserialize(1, 1, game.glimbleDataManager, game.potentialDataManager, game.potentialCalculator));
        var other = m_arena.Add(Side.Enemy, new(5, 0, 0));
        // Neither is forced, so the resistance of each body has its say.
        foreach (var body in new[] { boss, other })
            body.ApplyCondition(ConditionID.Sleep, 1, isForce: false, kicker: null, skillIndex: 0, attackValue: 0);
        Assert.Equal((false, true), (boss.condition.IsActive(ConditionID.Sleep), other.condition.IsActive(ConditionID.Sleep)));
        // Twice the push may move the boss no further than the single push moves the other.
        Assert.InRange(boss.CalculateKnockBackDistance(10), 0, other.CalculateKnockBackDistance(5));
        foreach (var ailment in new[] { ConditionID.Paralysis, ConditionID.Stillbind })
            Assert.True(Suffer(boss, ailment) < Suffer(other, ailment) * 0.7f, $"{ailment}");

        // Counts how many of 100 unforced tries take hold. Each starts from a cleared body, or an
        // ailment left from the try before would be counted again. If all 100 hold on the other
        // one, fewer than 70 may hold on the boss.
        static int Suffer(CharacterComponent body, ConditionID ailment) => Enumerable.Range(0, 100).Count(_ =>
        {
            body.condition.Clear();
            body.ApplyCondition(ailment, 1, isForce: false, kicker: null, skillIndex: 0, attackValue: 0);
            return body.condition.IsActive(ailment);
        });
    }

    [Theory] // its temper, its state, and the slot of the skill that it uses first; the third unique skill is its best
    [InlineData(Temper.Normal, "", 3)]
    [InlineData(Temper.SlowStarter_Priority, "", 1)]
    [InlineData(Temper.SlowStarter_Priority, "hurt", 3)]
    [InlineData(Temper.SlowStarter_Use, "", 1)]
    [InlineData(Temper.SlowStarter_Use, "hurt", 3)]
    [InlineData(Temper.Pair, "", 1)]
    [InlineData(Temper.Pair, "alone", 3)]
    [InlineData(Temper.Runaway, "", 3)]
    public void TemperChoosesTheSkill(Temper temper, string state, int expected)
    {
        var enemy = Add(EnemyKind.Normal, temper);
        var body = enemy.gameObject.Get<CharacterComponent>();
        var first = -1;
        // Slot 0 is the basic attack, which says nothing about temper, so only the first slot
        // above it is kept. The subscription has to be there before the arena runs.
        body.skill.onSkillStarted.Where(static slot => slot > 0).Take(1).Subscribe(slot => first = slot);
        if (state == "hurt")
            body.parameter.calc.hp = body.parameter.max.hp / 3;
        // The mind learns from the blackboard whether its partner lives, so no second enemy is
        // needed.
        if (state == "alone")
            Blackboard.instance.GetObjectData(enemy.gameObject.id)!.userData[UserDataKey_IsFriendAlive] = False;
        Oppose(enemy);
        Assert.True(m_arena.RunUntil(() => first >= 0, 20), "It never used a skill.");
        Assert.Equal(expected, first);
    }

    [Theory] // one skill heals its user, the other costs it a third of its life
    [InlineData(SkillID.DarnIt, 1, false)]
    [InlineData(SkillID.DarnIt, 0.5f, true)]
    [InlineData(SkillID.BothEnds, 0.5f, true)]
    [InlineData(SkillID.BothEnds, 0.4f, false)] // the next blow would make it too dear
    [InlineData(SkillID.BothEnds, 0.3f, false)]
    public void HealsItselfWhenItIsHurtAndNeverKnocksItselfOut(SkillID skill, float life, bool isExpected)
    {
        var enemy = Add(EnemyKind.Normal, Temper.Normal, skill);
        var body = enemy.gameObject.Get<CharacterComponent>();
        var hasUsedIt = false;
        // Slots 1 to 3 all hold the skill in question, so any of them counts.
        body.skill.onSkillStarted.Subscribe(slot => hasUsedIt |= slot > 0);
        body.parameter.calc.hp = (int)(life * body.parameter.max.hp);
        Oppose(enemy);
        // Both answers need the full time: a use has to come within it, and a refusal has to last
        // through it.
        m_arena.Run(5);
        Assert.Equal(isExpected, hasUsedIt);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RareOneEscapesUnlessItIsCaught(bool isCaught)
    {
        // What it leaves behind hangs on the stage.
        var stages = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet");
        // The stage has to be set and built before the enemy can leave something behind.
        m_arena.game.battleData.Initialize(new() { stageSettingData = stages.m_datas[0] });
        StepRunner.Start(m_arena.game.battleData.CreateStageDataCoroutine());
        var enemy = (EnemyRunaway)Add(EnemyKind.Runaway, Temper.Runaway);
        var body = enemy.gameObject.Get<CharacterComponent>();
        var gone = 0;
        enemy.OnDead.Subscribe(_ => gone++);
        var member = Oppose(enemy);
        body.parameter.calc.hp = body.parameter.max.hp / 3;
        m_arena.Run(5);
        // They start 6 apart, so more than 15 means that it has really run.
        Assert.True(Vector3.Distance(enemy.transform.position, member.transform.position) > 15, "It stays near.");
        // Being far away is not yet an escape; it has to be still there to be caught.
        Assert.Equal(0, gone);
        if (isCaught)
            body.ApplyDeath();
        // Caught or escaped, it is reported through OnDead, so only the flag checked next tells
        // the two apart.
        Assert.True(m_arena.RunUntil(() => gone > 0, 10), "It is still there.");
        Assert.Equal(!isCaught, enemy.isRunawaySuccess);
    }

    [Theory, InlineData(EnemyKind.Normal), InlineData(EnemyKind.Runaway)]
    public void EnemyWhoseDropFailsIsBeatenAllTheSame(EnemyKind kind)
    {
        var enemy = Add(kind, Temper.Normal); // on no stage, which would say what it leaves behind
        var isGone = false;
        enemy.OnDead.Subscribe(_ => isGone = true);
        enemy.gameObject.Get<CharacterComponent>().ApplyDeath();
        // A group that counts its fallen would never be done if the failed drop swallowed this
        // event.
        Assert.True(m_arena.RunUntil(() => isGone, 10), "Its group waits for it.");
    }

    [Theory, InlineData(false), InlineData(true)]
    public void NobodyEscapesWhileABossEntersOrWhileItIsFrozen(bool isFrozen)
    {
        var enemy = (EnemyRunaway)Add(EnemyKind.Runaway, Temper.Runaway);
        var body = enemy.gameObject.Get<CharacterComponent>();
        Oppose(enemy);
        body.parameter.calc.hp = body.parameter.max.hp / 3;
        // Gives it time to begin its flight, so that the stop comes in the middle of it.
        m_arena.Run(1);
        if (isFrozen)
            body.ApplyCondition(new() { dataID = ConditionID.Freeze, isForce = true, debuffTimePercent = 4 });
        else
            body.isActive = false;
        // Longer than an escape takes, so it would succeed if its time ran on while it is held.
        m_arena.Run(EnemyRunaway.RunawayTime + 1);
        Assert.False(enemy.isRunawaySuccess);
        body.isActive = true;
        // The extra 5 seconds leave room for the rest of the freeze and for the flight to go on.
        m_arena.Run(EnemyRunaway.RunawayTime + 5);
        Assert.True(enemy.isRunawaySuccess);
    }

    /// <summary>The end of a motion can be seen for one frame only. Whoever misses it must not stand there for the rest of the battle.</summary>
    [Fact]
    public void WhoWasShowingOffWhenABossEnteredFightsOn()
    {
        var body = m_arena.Add(Side.Enemy, default);
        var id = body.sceneObject.id;
        // The key is written only after the motion node has succeeded, so it proves that the
        // sequence got past it.
        body.SetupBehaviourTree(new(Nodes.Sequence(new ActionNode_AnimationCount(id, Motion.Joy, 1, isForce: true), new ActionNode_CountReset(id, "goesOn", True))));
        m_arena.Run(0.3f);
        body.isActive = false;
        // The motion ends in this pause, while the mind is not looking.
        m_arena.Run(5);
        body.isActive = true;
        m_arena.Run(1);
        Assert.True(body.entry.userData.ContainsKey("goesOn"));
    }

    /// <summary>It would whirl through the whole entrance, and in its sleep.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void WhoWhirlsAroundComesToRestAlsoIfItsMindDoes(bool isAsleep)
    {
        var body = m_arena.Add(Side.Enemy, default);
        body.SetupBehaviourTree(new(new ActionNode_AnimationSecond(body.sceneObject.id, Motion.Turn360Start, Motion.Turn360End, 1, isForce: true)));
        m_arena.Run(0.5f);
        // Two ways to stop a mind: switched off from outside, or still active but asleep.
        body.isActive = isAsleep;
        if (isAsleep)
            body.ApplyCondition(ConditionID.Sleep, 1, isForce: true, kicker: null, skillIndex: -1, attackValue: 0);
        m_arena.Run(4);
        // The animator knows its states by the hash of their names, so the name is hashed for the
        // comparison.
        Assert.Equal(Crc32.Of("IDLE"), body.sceneObject.FindInChildren<Animator>()!.GetState().shortNameHash);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void OnlyWhoStandsMeetsABoss(bool hasFallen)
    {
        var member = m_arena.Add(Side.Self, new(0, 0, 6));
        if (hasFallen)
            member.ApplyDeath();
        var (notices, met) = (new Subject<EnemyBossEncountEye.Notify>(), false);
        notices.Subscribe(_ => met = true);
        // The member stands at 6, within the 16 given here, so only its fall can keep the notice
        // from coming. The subscription is already in place.
        new SceneObject("Eye").Add<EnemyBossEncountEye>().Initialize(m_arena.Add(Side.Enemy, default).sceneObject, 16, default, false, notices.AsObserver());
        m_arena.Run(0.2f);
        Assert.Equal(!hasFallen, met);
    }

    /// <summary>
    /// Creates an enemy with the basic attack in slot 0 and the given skill in slots 1 to 3. Tests
    /// therefore tell its choices apart by slot and not by skill.
    /// </summary>
    private IEnemy Add(EnemyKind type, Temper temper, SkillID skill = SkillID.YarnToss)
    {
        var factory = new EnemyAIFactory();
        factory.Initialize(
            m_arena.game.skillDependDataSet, m_arena.common.glimbleConditionDataSet, m_arena.common.glimbleConditionTypeDataSet, m_arena.game.battleData.damageFluctuationData);
        var desc = new EnemyDescription
        {
            common = m_arena.common,
            parameter = m_arena.CreateParameter(MonsterNo.Tassleep, 50, [SkillID.SoftSwat, skill, skill, skill], null),
            characterSettingParameter = m_arena.setting,
            AIFactory = factory,
            AIType = temper,
        };
        var enemy = EnemyFactory.Create(type, desc, Vector3.Zero, Quaternion.Identity);
        enemy.Initialize(desc);
        // Its mind rests while the body is inactive, so without this it would do nothing.
        enemy.gameObject.Get<CharacterComponent>().isActive = true;
        return enemy;
    }

    /// <summary>A member of the team in front of it, which does nothing.</summary>
    private CharacterComponent Oppose(IEnemy enemy)
    {
        var member = m_arena.Add(Side.Self, new(0, 0, 6), level: 100);
        // It must outlast the test, or the enemy would lose its only opponent.
        member.isIgnoreDamage = true;
        // The forced priority and a life of -1 are to keep the enemy on this member for the whole
        // test, whatever its eye offers.
        enemy.gameObject.Get<CharacterComponent>().ReserveTarget(new Target { target = member.sceneObject, priority = (int)TargetingPriority.Force, life = -1 });
        return member;
    }
}
