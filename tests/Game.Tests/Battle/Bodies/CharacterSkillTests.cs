/*
 * Checks when a body may run, reserve or break off a skill, and how long it rests afterwards. A
 * test starts skills by slot with RunSkill or ReserveSkill and lets the arena step until
 * body.skill reports what it waits for. Three values recur: isSkillRunningBind while a skill holds
 * its user, isChargeTime during the rest that the unique skills share, and chargeSecondCount for
 * the seconds left of it.
 */
namespace Kelvo.Battle.Character;

using Xunit;

/// <summary>Which skill may run when.</summary>
public sealed class CharacterSkillTests
{
    private const int NORMAL = (int)SkillIndex.Normal, FIRST = (int)SkillIndex.Uniq_0, SECOND = (int)SkillIndex.Uniq_1, BACK_STEP = (int)SkillIndex.BackStep_0;

    private readonly Arena m_arena = new();

    [Fact]
    public void SkillsRestTogetherExceptTheOrdinaryAttack()
    {
        // 12 seconds of rest: 2 less by one stone, half of what is left by another.
        var body = Add(static result => (result.passivePotentialParameter.chargeSecond, result.skillLinkPotentialParameters[FIRST].chargeSecondPercent) = (-2, -0.5f));
        var (progress, order) = (0f, "");
        // Skip(1) drops the value that a subscriber gets at once, so that order records changes
        // alone.
        body.skill.chargeProgress.Skip(1).Subscribe(value => (progress, order) = (value, order + (value == 1 ? "full " : "")));
        body.skill.chargeSecondCount.Skip(1).Subscribe(value => order += value == 0 ? "rested " : "");

        body.RunSkill(FIRST);
        Assert.False(body.CanRunSkill(NORMAL)); // held by the other
        Assert.True(m_arena.RunUntil(() => body.skill.isChargeTime, 5));
        Assert.Equal(5, body.skill.chargeSecondCount.CurrentValue, 0.1f);
        Assert.Equal((true, false, false), (body.CanRunSkill(NORMAL), body.CanRunSkill(SECOND), body.CanReserveSkill(SECOND)));
        m_arena.Run(2.5f);
        Assert.Equal(0.5f, progress, 0.02f);
        // Together with the 2.5 seconds before, this passes the 5 of the rest. Progress reaches 1
        // before the count reaches 0, so whoever listens for the end finds the charge full.
        m_arena.Run(2.6f);
        Assert.Equal("full rested ", order);
        Assert.True(body.CanRunSkill(SECOND));
    }

    [Fact]
    public void AUniqueSkillBreaksTheOrdinaryAttackOff()
    {
        var body = Add();
        var ended = new List<int>();
        body.skill.onSkillFinished.Subscribe(ended.Add);
        body.RunSkill(NORMAL);
        m_arena.Run(0.1f);
        // While the ordinary attack runs, CanRunSkill refuses even FIRST, yet RunSkill(FIRST)
        // takes its place. The attack broken off reports no end, which is why ended holds FIRST
        // alone.
        Assert.Equal((false, false), (body.CanRunSkill(NORMAL), body.CanRunSkill(FIRST)));
        body.RunSkill(FIRST);
        m_arena.Run(3);
        Assert.Equal([FIRST], ended);
    }

    [Fact]
    public void AReservedSkillStartsAsSoonAsItCan()
    {
        var (body, started, orders) = (Add(), new List<int>(), 0);
        body.skill.onSkillStarted.Subscribe(started.Add);
        body.RunSkill(NORMAL);
        body.ReserveSkill(FIRST);
        // The function set here is called when the reserved skill starts, not when it is reserved;
        // orders counts the calls.
        body.SetIntructFunc(() => orders++);
        m_arena.Run(0.1f);
        Assert.False(body.CanReserveSkill(SECOND));
        Assert.Equal([NORMAL], started);
        m_arena.Run(1);
        Assert.Equal([NORMAL, FIRST], started);
        Assert.Equal(1, orders);
        // FIRST has left the reservation by starting, so the place is open to SECOND.
        Assert.True(body.CanReserveSkill(SECOND));
    }

    /// <summary>After pins and needles, for one, it would stand there for four seconds.</summary>
    [Fact]
    public void WhoHasToRestBeforeAReservedSkillGoesOnStriking()
    {
        var (body, started, orders) = (Add(), new List<int>(), 0);
        body.RunSkill((int)SkillIndex.Condition_Paralysis);
        body.ReserveSkill(FIRST);
        body.SetIntructFunc(() => orders++);
        Assert.True(m_arena.RunUntil(() => body.skill.isChargeTime, 5));
        // Subscribed after the paralysis, so that the list begins with the ordinary attack.
        body.skill.onSkillStarted.Subscribe(started.Add);
        Assert.True(body.CanRunSkill(NORMAL));
        body.RunSkill(NORMAL);
        // The order belongs to the reserved skill: an ordinary attack made while that one waits
        // must not use it up.
        Assert.Equal(0, orders);
        m_arena.Run(5);
        Assert.Equal([NORMAL, FIRST], started);
        Assert.Equal(1, orders);
    }

    /// <summary>Otherwise its button would flash with the next ordinary attack.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void AnOrderThatSleepOrDeathHasPreventedIsForgotten(bool isDeath)
    {
        var (body, orders) = (Add(), 0);
        body.RunSkill(NORMAL);
        body.ReserveSkill(FIRST);
        body.SetIntructFunc(() => orders++);
        if (isDeath)
        {
            body.ApplyDeath();
            body.ApplyRevival(10);
        }
        else
            body.ApplyCondition(ConditionID.Sleep, 1, isForce: true, null, -1, 0);
        // Waits until the first skill could be reserved anew, so that the next attack would set
        // off an order left over.
        Assert.True(m_arena.RunUntil(() => body.CanReserveSkill(FIRST) && body.condition.CanMove(), 20));
        body.RunSkill(NORMAL);
        Assert.Equal(0, orders);
    }

    /// <summary>Its button would never come up again.</summary>
    [Fact]
    public void AMomentOfRestRemainsWhateverStonesSay()
    {
        // Taking 150 % off 12 seconds would come to -6, but a rest has to begin nevertheless.
        var body = Add(static result => result.passivePotentialParameter.chargeSecondPercent = -1.5f);
        body.RunSkill(FIRST);
        Assert.True(m_arena.RunUntil(() => body.skill.isChargeTime, 5));
    }

    /// <summary>
    /// A step back alone leaves 8 seconds. Within a rest of 12 it takes about one and leaves 11, so
    /// its own 8 does not replace the longer rest; the paralysis takes about two and leaves 10.
    /// </summary>
    [Theory]
    [InlineData(BACK_STEP, false, 8)]
    [InlineData(BACK_STEP, true, 11)]
    [InlineData((int)SkillIndex.Condition_Paralysis, true, 10)]
    public void NothingInBetweenShortensTheRest(int slot, bool isResting, float expected)
    {
        var body = Add();
        if (isResting)
        {
            body.RunSkill(FIRST);
            Assert.True(m_arena.RunUntil(() => body.skill.isChargeTime, 5));
        }
        body.RunSkill(slot);
        Assert.True(m_arena.RunUntil(() => !body.skill.IsRunningAnySkill(), 5));
        Assert.Equal(expected, body.skill.chargeSecondCount.CurrentValue, 0.6f);
        Assert.False(body.skill.isSkillRunningBind);
    }

    /// <summary>Its user has let go of the first skill, which stays on the ground.</summary>
    [Fact]
    public void WhoStepsBackFromALastingSkillIsFreeAtOnce()
    {
        var body = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, SkillID.SlipperyPeel]);
        body.RunSkill(FIRST);
        Assert.True(m_arena.RunUntil(() => !body.skill.isSkillRunningBind, 2));
        body.RunSkill(BACK_STEP);
        Assert.True(m_arena.RunUntil(() => !body.skill.isSkillRunningBind, 1));
        Assert.True(m_arena.RunUntil(() => body.skill.isChargeTime, 6));
        Assert.Equal(8, body.skill.chargeSecondCount.CurrentValue, 0.1f);
    }

    [Fact]
    public void ALastingSkillThatEndsMeanwhileCutsNoStepShort()
    {
        var body = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, SkillID.SlipperyPeel]);
        body.RunSkill(FIRST);
        // Six seconds bring the first skill close to its end, so that the rest begins while the
        // step back is still under way. The step must go on then and keep hold of its user.
        m_arena.Run(6);
        body.RunSkill(BACK_STEP);
        Assert.True(m_arena.RunUntil(() => body.skill.isChargeTime, 1));
        Assert.Equal((true, true), (body.skill.isSteppingBack, body.skill.isSkillRunningBind));
        Assert.True(m_arena.RunUntil(() => !body.skill.isSkillRunningBind, 1));
    }

    [Fact]
    public void NothingHurtsDuringAStepBack()
    {
        var body = Add();
        var life = body.parameter.calc.hp;
        body.RunSkill(BACK_STEP);
        body.ApplyDamage(0.5f, isTrueDamage: true);
        Assert.Equal(life, body.parameter.calc.hp);
        Assert.True(m_arena.RunUntil(() => !body.skill.IsRunningAnySkill(), 1));
        // The same blow again, to show that it was the step that kept it off before.
        body.ApplyDamage(0.5f, isTrueDamage: true);
        Assert.True(body.parameter.calc.hp < life);
    }

    [Fact]
    public void ABlowThatIsAvoidedDoesNothingElseEither()
    {
        var (body, enemy) = (Add(), m_arena.Add(Side.Enemy, new(0, 0, 8), [SkillID.SoftSwat, SkillID.TuckIn], stones: static result => result.passivePotentialParameter.debuffProbPercent = 20));
        // Turned about, as the enemy stands at Z 8 and has to strike back towards the origin.
        enemy.transform.rotation = Rotations.About(Vector3.UnitY, 180);
        enemy.RunSkill(FIRST);
        Assert.True(m_arena.RunUntil(static () => SkillObjectManager.instance.running.Count > 0, 2));
        body.RunSkill(BACK_STEP);
        Assert.True(m_arena.RunUntil(static () => SkillObjectManager.instance.running.Count == 0, 2));
        Assert.True(body.skill.isSteppingBack); // it has come too early otherwise
        Assert.False(body.condition.IsActive());
    }

    [Fact]
    public void WhoFallsInTheMidstOfARunLiesWhereItFell()
    {
        var body = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, SkillID.RailDash]);
        body.RunSkill(FIRST);
        // It has to die well into the run, when a skill that went on moving it would carry it
        // further.
        Assert.True(m_arena.RunUntil(() => body.transform.position.Z > 3, 2));
        var place = body.transform.position;
        body.ApplyDeath();
        m_arena.Run(2);
        Assert.Equal(0, Vector3.Distance(place, body.transform.position), 0.1f);
    }

    [Fact]
    public void WhatTheFlusteredDoInsteadHurtsTheirFriendsButNotThemselves()
    {
        var (body, friend) = (Add(), m_arena.Add(Side.Self, new(0, 0, 1)));
        // The friend stands one unit ahead, within reach: it loses life, while the striker keeps
        // all of its own.
        body.RunSkill((int)SkillIndex.Condition_Panic);
        m_arena.Run(3);
        Assert.Equal((true, false), (body.parameter.IsFullHP(), friend.parameter.IsFullHP()));
    }

    [Fact]
    public void EmptyPlacesOfTheBoardLeaveNoGap()
    {
        // One ordinary skill and three unique ones go in, the second unique being Invalid. DarnIt
        // moves up from the third place to SECOND, which leaves Uniq_2 empty, and running an empty
        // slot does nothing.
        var body = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, SkillID.YarnToss, SkillID.Invalid, SkillID.DarnIt]);
        Assert.Equal((3, 2), (body.skill.skillCount, body.skill.GetUniqSkillCount()));
        Assert.Equal(SkillID.DarnIt, body.skill.GetSkillSequence(SECOND)!.header.id);
        Assert.Null(body.skill.GetSkillSequence((int)SkillIndex.Uniq_2));
        body.RunSkill((int)SkillIndex.Uniq_2);
        Assert.False(body.skill.IsRunningAnySkill());
    }

    /// <summary>
    /// Two unique skills, as several tests ask whether the second is held up by the first.
    /// </summary>
    private CharacterComponent Add(Action<Kelvo.Potential.PotentialCalculator.Result>? stones = null) =>
        m_arena.Add(Side.Self, default, [SkillID.SoftSwat, SkillID.PillowPounce, SkillID.YarnToss], stones: stones);
}
