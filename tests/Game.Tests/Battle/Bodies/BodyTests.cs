/*
 * Puts creatures into an Arena and checks what blows, healing, states, pulls and death do to them.
 * xUnit makes a new instance, and with it a new arena, for every test. Add gives a body an exact
 * amount of life and a condition that turns targets down, Hit deals true damage of a given value,
 * and Arena.Run steps frames where an effect needs time. Tests that check messages subscribe
 * before the blow falls, since what is told earlier would be missed.
 */
namespace Kelvo.Battle.Character;

using Xunit;

/// <summary>What bodies lose, gain and go through.</summary>
public sealed class BodyTests
{
    private readonly Arena m_arena = new();

    [Theory]
    [InlineData(DamageEffectType.Normal, 0, 0)]
    [InlineData(DamageEffectType.Recoil, 0.5f, -20)]
    [InlineData(DamageEffectType.LifeSteal, 0.5f, 30)] // its stones heal half as much again
    public void AttackerTakesItsShareOfAHit(DamageEffectType type, float ratio, int expected)
    {
        // Half of 40 is 20: recoil takes it from 50 and leaves 30, while life steal makes it 20 *
        // 1.5 = 30 and ends at 80. Starting at 50 of 100 leaves room both ways.
        var (attacker, victim) = (Add(Side.Self, 100, static stones => stones.healPercent = 0.5f), Add(Side.Enemy, 100));
        attacker.parameter.calc.hp = 50;
        var damage = new Blow { value = 40, isTrueDamage = true, attackerInstanceID = attacker.sceneObject.id, damageEffectType = type, damageEffectRatio = ratio };
        victim.ApplyDamage(damage);
        Assert.Equal((60, 50 + expected, 2), (victim.parameter.calc.hp, attacker.parameter.calc.hp, damage.hitCount));
    }

    [Fact]
    public void LifeThatStonesGiveBackComesWithHitsAndKills()
    {
        // A tenth of 25 is 2.5, so the first hit gives 1 + 2 and keeps 0.5 back. The second gives
        // 1 + 3 with that half, and the kill adds a fifth of the attacker's own 100.
        var attacker = Add(Side.Self, 100, static stones => (stones.lifeGainOnHitValue, stones.lifeGainOnHitPercent, stones.lifeGainOnKillPercent) = (1, 0.1f, 0.2f));
        attacker.parameter.calc.hp = 10;
        Hit(Add(Side.Enemy, 100), 25, attacker);
        Assert.Equal(10 + 1 + 2, attacker.parameter.calc.hp);
        Hit(Add(Side.Enemy, 25), 25, attacker);
        Assert.Equal(13 + 1 + 3 + 20, attacker.parameter.calc.hp); // half a point of each hit adds up: most stones give no more
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, true)]
    [InlineData(false, false)] // the controller has put it away meanwhile
    public void DeathIsToldWhenTheLastMotionIsOver(bool isIgnoreDeadMotion, bool isActive)
    {
        var victim = Add(Side.Enemy, 10, change: desc => desc.isIgnoreDeadMotion = isIgnoreDeadMotion);
        var told = new List<string>();
        victim.onDamage.Subscribe(_ => told.Add("hit"));
        victim.onDeadReserve.Subscribe(_ => told.Add("falls"));
        victim.onConditionChange.Subscribe(active => told.Add($"{active.Count} states"));
        victim.onDead.Subscribe(_ => told.Add("dead"));
        m_arena.Run(0.1f);
        // A frozen one must not freeze in the midst of its fall.
        victim.ApplyCondition(ConditionID.Freeze, 1, isForce: true, null, -1, 0);
        told.Clear();

        Hit(victim, 10);
        victim.isActive = isActive;
        Assert.Equal(["hit", "falls", "0 states"], told);
        // Run compares its counter with 1 - 0.5 here and so makes a single step. That is enough
        // for death to be told when the motion is left out, and too little when it has to play.
        m_arena.Run(Arena.FRAME);
        Assert.Equal(isIgnoreDeadMotion, told.Contains("dead"));
        m_arena.Run(5);
        Assert.Equal(["hit", "falls", "0 states", "dead"], told);
        Hit(victim, 10);
        Assert.Equal(4, told.Count);
    }

    /// <summary>Stored with a little life, it would stand when the battle goes on.</summary>
    [Fact]
    public void WhoFallsByItsOwnBlowGainsNothingFromIt()
    {
        var (attacker, victim) = (Add(Side.Self, 10, static stones => stones.lifeGainOnHitValue = 5), Add(Side.Enemy, 100));
        victim.ApplyDamage(new Blow { value = 40, isTrueDamage = true, attackerInstanceID = attacker.sceneObject.id, damageEffectType = DamageEffectType.Recoil, damageEffectRatio = 1 });
        // Recoil takes 40 from 10 points and stops at 0; the 5 that its stones give for the hit
        // must not be added afterwards.
        Assert.Equal((false, 0), (attacker.isAlive, attacker.parameter.calc.hp));
    }

    [Fact]
    public void AFrozenOneStopsInTheMidstOfATurn()
    {
        var (body, target) = (Add(Side.Enemy, 100), Add(Side.Self, 100));
        body.status.targetGameObjectID = target.sceneObject.id;
        body.SetupBehaviourTree(new(new ActionNode_TurnToSmooth(body.sceneObject.id, 2)));
        m_arena.Run(0.3f);
        var turned = body.transform.forward;
        // The turn must have begun and not be over, or standing still while frozen would prove
        // nothing.
        Assert.InRange(turned.X, 0.01f, 0.9f);
        body.ApplyCondition(ConditionID.Freeze, 1, isForce: true, null, -1, 0);
        m_arena.Run(0.3f);
        Assert.Equal(turned, body.transform.forward);
        body.condition.Clear();
        m_arena.Run(2);
        Assert.InRange(body.transform.forward.X, 0.99f, 1);
    }

    [Fact]
    public void OneThatMayNotDieKeepsItsLastPoint()
    {
        var (victim, attacker) = (Add(Side.Self, 10, change: static desc => desc.isIgnoreDead = true), Add(Side.Enemy, 100, static stones => (stones.lifeGainOnHitValue, stones.lifeGainOnKillValue) = (1, 50)));
        attacker.parameter.calc.hp = 10;
        // Of 999 points the blow takes 9. The attacker gets the 1 for a hit but not the 50 for a
        // kill, as nobody has died.
        Hit(victim, 999, attacker);
        Assert.True(victim.isAlive);
        Assert.Equal((1, 11), (victim.parameter.calc.hp, attacker.parameter.calc.hp));
    }

    [Fact]
    public void HealingStopsAtTheTopAndTellsWhatWasMeant()
    {
        var body = Add(Side.Self, 100);
        var healed = new List<int>();
        body.onRecover.Subscribe(healed.Add);
        body.parameter.calc.hp = 90;
        // This first call brings no message. The second tells 25, a quarter of 100, although just
        // 10 points fit under the maximum.
        body.ApplyRecover(0, -1);
        body.ApplyRecover(0.25f, 1);
        Assert.Equal([25], healed);
        Assert.Equal(100, body.parameter.calc.hp);
    }

    [Theory]
    [InlineData(ConditionID.DamageUp)]
    [InlineData(ConditionID.DamageDown)]
    public void WhatASkillCostsItsUserIsTheSameForEveryAttack(ConditionID state)
    {
        var user = m_arena.Add(Side.Self, default, level: 50);
        user.parameter.max.hp = user.parameter.calc.hp = 1000;
        user.ApplyCondition(state, 1, true, null, -1, 0);
        // A tenth of 1000 is 100 under either state; if the state altered it, something other than
        // 900 would be left.
        user.ApplyDamage(0.1f, isTrueDamage: true);
        Assert.Equal(900, user.parameter.calc.hp);
    }

    [Theory]
    [InlineData(SkillID.MagnetMitt, 1)]
    [InlineData(SkillID.Undertow, 1)]
    [InlineData(SkillID.Undertow, 8)]
    public void WhoIsPulledEndsInFrontOfTheUser(SkillID skill, float gap)
    {
        var user = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, skill]);
        var target = m_arena.Add(Side.Enemy, default, level: 100);
        var touch = RadiusOf(user) + RadiusOf(target);
        // The distance depends on both radii, which can be read once the bodies exist, so the
        // target is added first and moved afterwards.
        target.navMeshAgent.Warp(new(0, 0, touch + gap));
        m_arena.Run(0.1f);
        user.RunSkill(1);
        m_arena.Run(3);
        // The target has to come at least half a unit nearer, yet may not be drawn into or through
        // the user.
        Assert.InRange(target.transform.position.Z, touch - 0.1f, touch + gap - 0.5f);

        static float RadiusOf(CharacterComponent body) => Blackboard.instance.GetObjectData(body.sceneObject.id)!.radius;
    }

    [Fact]
    public void PoisonIsSoftenedByTheDefence()
    {
        var body = Add(Side.Enemy, 100);
        body.ApplyCondition(ConditionID.Poison, 1, isForce: true, null, -1, attackValue: 0);
        (body.parameter.calc.damageOfTimeValue, body.parameter.calc.damageRatio) = (10, 0.5f);
        var affinity = m_arena.common.glimbleDataManager.GetTypeAffinityData().GetPercent(0, body.parameter.type1, body.parameter.type2);
        m_arena.Run(3.1f);
        // Three ticks fall into 3.1 seconds. Each takes 10 * 0.5 = 5 times the affinity, cut to a
        // whole number before the three are summed; an affinity of 1 would leave 85.
        Assert.Equal(100 - 3 * (int)(5 * affinity), body.parameter.calc.hp);
    }

    [Fact]
    public void RegenerationGathersPartsOfAPoint()
    {
        var setting = new CharacterSettingParameter { m_regeneration = new() { m_intervalSecond = 1, m_hpPercent = 0.003f } };
        var body = Add(Side.Enemy, 100, change: desc => desc.characterSettingParameter = setting);
        body.parameter.calc.hp = 50;
        // Each second brings 0.3 points, 0.003 of 100. Three make 0.9 and change nothing; the
        // fourth makes 1.2, of which the whole point is paid out.
        m_arena.Run(3.1f);
        Assert.Equal(50, body.parameter.calc.hp);
        m_arena.Run(1);
        Assert.Equal(51, body.parameter.calc.hp);
    }

    [Fact]
    public void ReturnsWithNoMoreThanAllItsLife()
    {
        var body = Add(Side.Self, 100);
        Hit(body, 100);
        m_arena.Run(5);
        Assert.False(body.isAlive);
        // Asks for 500 but may get no more than the maximum of 100. The agent must not be left
        // stopped either, or the body would live without being able to walk.
        body.ApplyRevival(500);
        Assert.True(body.isAlive);
        Assert.False(body.navMeshAgent.isStopped);
        Assert.Equal(100, body.parameter.calc.hp);
    }

    /// <summary>Its owner comes back where it lies.</summary>
    [Fact]
    public void TheMarkOfAFallenOneStaysOnThisSideOfACliff()
    {
        Vector3 edge = new(49.5f, 0, 0);
        List<FallenMark> marks = [.. Enumerable.Range(0, 20).Select(_ => FallenMark.Create())];
        foreach (var mark in marks)
        {
            mark.transform.position = edge + Vector3.UnitY;
            mark.Throw(edge);
        }
        m_arena.Run(2);
        // The throw starts half a unit inside the ground, which ends at 50. A mark short of 48
        // shows that throws do carry marks away, so that staying within bounds is not merely due
        // to their lying still.
        Assert.Contains(marks, static mark => mark.transform.position.X < 48);
        Assert.All(marks, static mark => Assert.InRange(mark.transform.position.X, -50, 50));
    }

    [Fact]
    public void SleepersNeitherThinkNorStrike()
    {
        var body = Add(Side.Enemy, 100);
        var thoughts = 0;
        body.SetupBehaviourTree(new(new Thought(() => thoughts++)));
        // Run makes 61 steps here, a little over a second, in which the tree is run ten times,
        // about once in 0.1 seconds.
        m_arena.Run(1.02f);
        Assert.Equal(10, thoughts);

        body.ApplyCondition(ConditionID.Sleep, 1, isForce: true, null, -1, 0);
        body.RunSkill((int)SkillIndex.Normal);
        body.ReserveSkill((int)SkillIndex.Normal);
        m_arena.Run(1);
        Assert.Equal(10, thoughts);
        Assert.False(body.skill.IsRunningAnySkill());
        // The reserved one had its turn and is gone.
        body.condition.Clear();
        m_arena.Run(1);
        Assert.False(body.skill.IsRunningAnySkill());
        Assert.True(thoughts > 15);
    }

    [Fact]
    public void BuffsReachTheWholeSideButNotTwice()
    {
        var body = Add(Side.Self, 100, static stones => stones.buffSharePercent = 0.5f);
        var (ally, fallen, enemy) = (Add(Side.Self, 100), Add(Side.Self, 1), Add(Side.Enemy, 100));
        m_arena.Run(0.1f);
        // Falls before the buff is given, so it must get no share although it is on the same side.
        Hit(fallen, 1);
        body.ApplyCondition(ConditionID.DamageUp, 1, isForce: true, body.sceneObject, 0, 0);
        // The giver has the full buff and the ally half of it, hence 2 to 1. Were the giver handed
        // a share as well, it would have more than twice what the ally has.
        Assert.Equal(
            [2 * Buff(ally), Buff(ally), 0, 0],
            new[] { body, ally, fallen, enemy }.Select(Buff));
        // Without this, buffs of 0 all round would satisfy the comparison above.
        Assert.True(Buff(ally) > 0);

        static float Buff(CharacterComponent body) => body.condition.GetDataSum(ConditionType.DamageBuff, Condition.ValueType.A);
    }

    /// <summary>Enemies go in the very frame in which they fall, with what hangs on them, while their shots still fly.</summary>
    [Theory]
    [InlineData(SkillID.BonfireRing)]
    [InlineData(SkillID.StormKite)]
    public void OneThatGoesInTheMidstOfASkillDisturbsNobody(SkillID skill)
    {
        var errors = new List<string>();
        // Log.written belongs to the type and not to this test, so Note is taken off again below;
        // otherwise it would go on collecting lines afterwards.
        Log.written += Note;
        var hits = 0;
        Add(Side.Self, 100_000).onDamage.Subscribe(_ => hits++);
        for (var i = 0; i < 2; i++)
        {
            var enemy = m_arena.Add(Side.Enemy, new(0, 0, -12), [SkillID.SoftSwat, skill], change: static desc => desc.isIgnoreDeadMotion = true);
            enemy.onDead.Subscribe(_ => EngineObject.Destroy(enemy.sceneObject));
            enemy.RunSkill((int)SkillIndex.Uniq_0);
            // Waits for the skill's object to appear, so that its owner dies while the skill is
            // under way.
            Assert.True(m_arena.RunUntil(static () => SkillObjectManager.instance.running.Count > 0, 2));
            m_arena.Run(0.1f);
            enemy.ApplyDeath();
            m_arena.Run(3);
            Assert.False(enemy.IsAlive());
            Assert.Empty(SkillObjectManager.instance.running);
        }
        Log.written -= Note;
        Assert.Empty(errors);
        // A kite already in the air hits once in each of the two rounds, while the ring is gone
        // with its owner before it has hit anybody.
        Assert.Equal(skill == SkillID.StormKite ? 2 : 0, hits);

        void Note(LogLevel level, string line)
        {
            if (level == LogLevel.Error)
                errors.Add(line);
        }
    }

    [Fact]
    public void LeavesNothingOfItselfBehind()
    {
        var body = Add(Side.Enemy, 100);
        var id = body.sceneObject.id;
        Assert.NotNull(Blackboard.instance.GetObjectData(id));
        EngineObject.Destroy(body.sceneObject);
        m_arena.Run(0.1f);
        Assert.Null(Blackboard.instance.GetObjectData(id));
    }

    /// <summary>
    /// True damage keeps the numbers exact, so that 25 takes 25. An attacker ID of -1 stands for
    /// nobody.
    /// </summary>
    private static void Hit(CharacterComponent victim, int value, CharacterComponent? attacker = null) =>
        victim.ApplyDamage(new Blow { value = value, isTrueDamage = true, attackerInstanceID = attacker?.sceneObject.id ?? -1 });

    private CharacterComponent Add(Side side, int hp, Action<Kelvo.Potential.PotentialParameter>? stones = null, Action<CharacterComponent.Description>? change = null)
    {
        // Bodies stand 10 apart along X, as those already on the blackboard move the next one
        // further: the first at 0, the second at 10.
        var body = m_arena.Add(side, new(Blackboard.instance.objectDataCollection.Count * 10, 0, 0), change: change, stones: result => stones?.Invoke(result.passivePotentialParameter));
        body.parameter.max.hp = body.parameter.calc.hp = hp;
        body.onTargetingCondition += static _ => false;
        return body;
    }

    private sealed class Thought(Action think) : BehaviourNode
    {
        public override Status Update()
        {
            think();
            return Status.Success;
        }
    }
}
