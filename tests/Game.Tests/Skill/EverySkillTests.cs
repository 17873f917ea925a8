/*
 * Uses skills in a simulated arena and collects what goes wrong as sentences in m_faults, so that
 * one run names all failing skills instead of stopping at the first. Try uses a skill once and
 * compares what happened with what SkillFacts reads from the skill's file. CountHits measures the
 * damage and the duration of one use, and the tests about power, reach, fans and repetition
 * compare its results. Both give the user the tested skill in slot Uniq_0 and destroy the two
 * creatures afterwards, because the uses within a test share one arena. The test with slow frames
 * stands apart: it sets up its own pair and asserts directly.
 */
namespace Kelvo.Battle.Skill;

using Xunit;

/// <summary>All skills of the game, used by one real creature on another that stands where the skill just reaches it.</summary>
public sealed class EverySkillTests
{
    /// <summary>Of how far a skill reaches.</summary>
    private const float USUAL_REACH = 0.8f;

    /// <summary>
    /// xUnit creates the class anew for each test case, so a row of a theory starts with an empty
    /// arena, while the skills looped over within a case follow one another in the same one.
    /// </summary>
    private readonly Arena m_arena = new();
    /// <summary>
    /// Filled by the tests, by Try and, in the first test, by logged errors. A test has to end with
    /// the assertion that it is empty, or its findings are lost.
    /// </summary>
    private readonly List<string> m_faults = [];

    /// <summary>
    /// The side is the user's, and the target gets the other one. The last number is extra reach as
    /// a share, which Try clamps to what the potential data allows.
    /// </summary>
    [Theory]
    [InlineData(MonsterNo.Peepling, 1, Side.Self)] // the smallest
    [InlineData(MonsterNo.Knitabob, 1, Side.Enemy)]
    [InlineData(MonsterNo.Draughund, 1, Side.Self)] // low and long
    [InlineData(MonsterNo.Maelurn, 1.6f, Side.Enemy)] // the tallest, as a boss
    [InlineData(MonsterNo.Peepling, 1, Side.Self, 1)] // with more reach than any stones give
    public void DoesWhatItSaysAndLeavesNothingBehind(MonsterNo species, float size, Side side, float reach = 0)
    {
        // An error that is logged while a skill runs counts as a fault too. The handler is removed
        // before the assertion, since a failing assertion throws and would leave it attached to
        // the log for the tests that follow.
        Log.written += Note;
        for (var skill = (SkillID)0; skill < SkillID.Max; skill++)
            Try(skill, species, size, side, reach);
        Log.written -= Note;
        Assert.Empty(m_faults);

        void Note(LogLevel level, string line)
        {
            if (level == LogLevel.Error)
                m_faults.Add(line);
        }
    }

    /// <summary>What screens say about a skill's attack is what a target has to expect, and more than it would have taken in ordinary attacks meanwhile.</summary>
    [Fact]
    public void HitsAsOftenAsItSaysAndPays()
    {
        // Sets the bar for what a skill has to earn: a user that is busy for 3 s could have made 3
        // / 1.2 = 2.5 ordinary attacks, so the skill has to deal at least as much as 2.5 of them.
        const float PAT_SECONDS = 1.2f; // between two, at the most
        var patPower = m_arena.game.skillDataResourceSet.datas[(int)SkillID.SoftSwat].damagePercent;
        // Ids below the length of the table are ordinary attacks, which are the yardstick here and
        // not measured themselves.
        for (var skill = (SkillID)SkillUtility.NORMAL_SKILL_TABLE.Length; skill < SkillID.Max; skill++)
        {
            // Skills without damage have to be skipped before CountHits, which divides by the
            // damage of one full hit. Past this line says is not null.
            if (skill is SkillID.Panic or SkillID.Paralysis || m_arena.game.skillDataResourceSet.datas[(int)skill] is not { damagePercent: > 0 } says)
                continue;
            var (hits, seconds) = CountHits(skill, says.damagePercent);
            // Hits are damage divided by the damage of one full hit, so they are rarely whole.
            // With 3 announced, 2.3 still passes and 2.2 does not.
            if (MathF.Abs(hits - says.hits) > 0.75f)
                m_faults.Add($"{skill} hits {hits:0.0} times instead of {says.hits}.");
            if (hits * says.damagePercent < patPower * seconds / PAT_SECONDS)
                m_faults.Add($"{skill} takes {seconds:0.0} s for {hits * says.damagePercent:0.00} times the attack: ordinary attacks would do more.");
        }
        Assert.Empty(m_faults);
    }

    /// <summary>
    /// The boss stands at 99 % of the skill's distance beyond both radii, so broad bodies test
    /// whether the reach is counted from the edge of a body and not from its middle.
    /// </summary>
    [Theory]
    [InlineData(MonsterNo.Knitabob, MonsterNo.Gormlorn, 2)]
    [InlineData(MonsterNo.Draughund, MonsterNo.Galleander, 1.6f)] // both are broad
    public void HitsABossAsSoonAsItReaches(MonsterNo user, MonsterNo boss, float size)
    {
        // One hit of any strength is enough here; how many there are is tested elsewhere with the
        // usual reach.
        for (var skill = (SkillID)0; skill < SkillID.Max; skill++)
            if (skill is not (SkillID.Panic or SkillID.Paralysis or SkillID.SlipperyPeel) && m_arena.game.skillDataResourceSet.datas[(int)skill] is { damagePercent: > 0 } says &&
                CountHits(skill, says.damagePercent, boss, 0.99f, size: size, user: user).hits == 0)
                m_faults.Add($"{skill} falls short.");
        Assert.Empty(m_faults);
    }

    /// <summary>Where a skill begins depends on the body. What falls out of the sky has to come down to the ground for a boss, too.</summary>
    [Theory, InlineData(1), InlineData(1.6f)]
    public void HitsTheSmallestWhoeverHasLearnedIt(float size)
    {
        // Walks the species from number 1 and stops at the first number without data, so a gap in
        // the numbering would end the test early.
        for (var user = (MonsterNo)1; m_arena.game.glimbleDataManager.GetGlimbleData(user) is { } species; user++)
            foreach (var skill in species.m_skillIDs)
                if (skill is not SkillID.Invalid && m_arena.game.skillDataResourceSet.datas[(int)skill] is { damagePercent: > 0 } says &&
                    CountHits(skill, says.damagePercent, MonsterNo.Peepling, 0.98f, user: user, userSize: size).hits == 0)
                    m_faults.Add($"{user}'s {skill} misses.");
        Assert.Empty(m_faults);
    }

    /// <summary>More things that fly must not fly past on both sides, not even of a small one that only just comes into reach.</summary>
    [Fact]
    public void FanStonesMakeNoSkillWeaker()
    {
        for (var skill = (SkillID)0; skill < SkillID.Max; skill++)
        {
            if (m_arena.game.skillDataResourceSet.datas[(int)skill] is not { isEnablePotential_Nway: true } says)
                continue;
            // The measure for all counts of stones: if a skill hits 4 times without any, it must
            // still hit 3 times with them, which is 0.75 of 4.
            var plain = CountHits(skill, says.damagePercent).hits;
            // Begins at 0 although plain has no stones either, because the second check, with the
            // small target at 98 % of the distance, needs that case as well.
            for (var stones = 0; stones <= 4; stones++)
            {
                if (CountHits(skill, says.damagePercent, fans: stones).hits is var hits && hits < 0.75f * plain)
                    m_faults.Add($"{skill} hits {hits:0.0} times with {stones} more, and {plain:0.0} times without.");
                if (CountHits(skill, says.damagePercent, MonsterNo.Peepling, 0.98f, stones).hits == 0)
                    m_faults.Add($"{skill} misses a small one with {stones} more.");
            }
        }
        Assert.Empty(m_faults);
    }

    /// <summary>Nobody stands and waits until a cloud has gone, only to make another one.</summary>
    [Fact]
    public void RepeatingASkillTakesItsUserTwiceAsLong()
    {
        for (var skill = (SkillID)0; skill < SkillID.Max; skill++)
        {
            if (!m_arena.game.skillDataResourceSet.datas[(int)skill].isEnablePotential_Continue)
                continue;
            // Only the seconds matter here, so any power above zero will do and 1 stands in for
            // the skill's own. One repeat means two uses in a row.
            var (once, twice) = (CountHits(skill, 1).seconds, CountHits(skill, 1, repeats: 1).seconds);
            // Waiting for the first use to fade would show as extra time. If one use takes 1.5 s,
            // two may take up to 3.3 s.
            if (twice > 2 * once + 0.3f)
                m_faults.Add($"{skill} takes {once:0.0} s, and {twice:0.0} s when it is repeated.");
        }
        Assert.Empty(m_faults);
    }

    /// <summary>A push must not carry the target out of the way of the blow that follows.</summary>
    [Fact]
    public void RepeatingASkillHitsTwice()
    {
        for (var skill = (SkillID)0; skill < SkillID.Max; skill++)
        {
            if (m_arena.game.skillDataResourceSet.datas[(int)skill] is not { isEnablePotential_Continue: true, damagePercent: > 0 } says)
                continue;
            // The repeated run counts the hits of both uses together. A perfect repetition would
            // double them; 1.4 leaves room for some that miss, so 5 hits have to become at least
            // 7.
            var (once, twice) = (CountHits(skill, says.damagePercent).hits, CountHits(skill, says.damagePercent, repeats: 1).hits);
            if (twice < 1.4f * once)
                m_faults.Add($"{skill} hits {once:0.0} times, and {twice:0.0} times when it is repeated.");
        }
        Assert.Empty(m_faults);
    }

    /// <summary>
    /// The number is the share of the skill's distance that lies between the two bodies: at 0.02
    /// they almost touch, at 0.85 the target is near the end of the reach.
    /// </summary>
    [Theory]
    [InlineData(SkillID.PearlToss, 0.02f)] // would fly past
    [InlineData(SkillID.ShadowHop, 0.1f)]
    [InlineData(SkillID.KiteSwoop, 0.85f)] // would swing too wide
    public void HitsHoweverSlowTheFramesAre(SkillID skill, float reach)
    {
        // In a frame this long a fast object covers a lot of ground at once, so a check only at
        // the places where it stops could miss a small target in between.
        m_arena.frame = 1 / 15f;
        var user = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, skill], MonsterNo.Peepling);
        var target = m_arena.Add(Side.Enemy, default, level: 100, species: MonsterNo.Peepling);
        // The user stands at the origin, so the Z coordinate is the distance between the centres:
        // both radii plus the chosen share of the skill's distance.
        target.transform.position = new(0, 0, user.entry.radius + target.entry.radius + reach * user.skill.GetDistance((int)SkillIndex.Uniq_0));
        var isHit = false;
        target.onDamage.Subscribe(_ => isHit = true);
        m_arena.Run(0.2f);
        user.RunSkill((int)SkillIndex.Uniq_0);
        // Waits for the first damage and fails when none has come after 5 s.
        Assert.True(m_arena.RunUntil(() => isHit, 5));
    }

    /// <summary>How many hits of full power one target takes that stands well within reach, and how long the user is busy.</summary>
    private (float hits, float seconds) CountHits(SkillID skill, float power, MonsterNo species = MonsterNo.Knitabob, float reach = USUAL_REACH, int fans = 0, float size = 1, int repeats = 0,
        MonsterNo user = MonsterNo.Knitabob, float userSize = 1)
    {
        // Critical hits would count as more than one full hit, so the stones push their chance
        // down. Fans and repeats go in the same way as a player's stones would bring them.
        var body = m_arena.Add(Side.Self, default, [SkillID.SoftSwat, skill], user, size: userSize, stones: result =>
            (result.passivePotentialParameter.criticalChancePercent, result.passivePotentialParameter.nwayNum, result.passivePotentialParameter.skillLoopNum) = (-1, fans, repeats));
        var target = m_arena.Add(Side.Enemy, default, level: 100, species: species, size: size);
        // The gap between the bodies is a share of the skill's own distance, so the same reach
        // means the same thing for short and long skills and for bodies of any size.
        target.transform.position = new(0, 0, body.entry.radius + target.entry.radius + reach * body.skill.GetDistance((int)SkillIndex.Uniq_0));
        (target.parameter.max.hp, target.parameter.calc.hp) = (20_000_000, 10_000_000);
        // The target starts at half of a huge life, which leaves room for damage and for recovery.
        // What it recovers is summed up here, because it would otherwise hide damage in the final
        // difference.
        var (healed, isFinished) = (0, false);
        target.onRecover.Subscribe(amount => healed += amount);
        body.skill.onSkillFinished.Subscribe(_ => isFinished = true);
        m_arena.Run(2 * Arena.FRAME);
        body.RunSkill((int)SkillIndex.Uniq_0);
        // Time is counted in frames and multiplied by Arena.FRAME, so the seconds would be wrong
        // in a test that changes the arena's frame length.
        var start = Time.frame;
        // The time ends when the user is free again, but the damage is counted until the skill has
        // finished and its last object is gone. A cloud that stays behind thus adds hits without
        // adding seconds. Running into a time limit is not reported here; Try checks that skills
        // end.
        m_arena.RunUntil(() => !body.skill.isSkillRunningBind, 12);
        var seconds = (Time.frame - start) * Arena.FRAME;
        m_arena.RunUntil(() => isFinished, 12);
        m_arena.RunUntil(static () => SkillObjectManager.instance.running.Count == 0, 13);

        var element = SkillUtility.GetSkillHeader(skill).type;
        // The damage of one full hit, from attack, power, the user's bonus for the element and the
        // affinity of the element to both types of the target.
        var expected = body.parameter.calc.attack * power * DamageCalculator.CalculatePercentType(body.parameter, element, m_arena.common.settings.damage)
            * m_arena.game.glimbleDataManager.GetTypeAffinityData().GetPercent(element, target.parameter.type1, target.parameter.type2);
        // The number has to match the life set above. If the target ends with 9,999,600 after
        // recovering 100, it has lost 500; with 200 expected for a hit, that makes 2.5 hits.
        var lost = 10_000_000 + healed - target.parameter.calc.hp;
        // The next pair is placed around the same origin, so this one has to be gone before it
        // comes.
        EngineObject.Destroy(body.sceneObject);
        EngineObject.Destroy(target.sceneObject);
        m_arena.Run(0.1f);
        return (lost / expected, seconds);
    }

    /// <summary>
    /// Lets one creature use the skill from the farthest distance and adds a fault for anything
    /// promised that does not happen, and for anything left behind.
    /// </summary>
    private void Try(SkillID skill, MonsterNo species, float size, Side side, float reach)
    {
        // Stones take chance out of what it causes.
        var user = m_arena.Add(side, default, [SkillID.SoftSwat, skill], species, size: size,
            stones: result =>
            {
                (result.passivePotentialParameter.debuffProbPercent, result.passivePotentialParameter.distancePercent) = (20, reach);
                // The 20 and the reach are only requests; clamping brings them into the ranges of
                // the potential data, so the skill is tested with values that stones can give.
                m_arena.game.potentialDataManager.parameterRangeData.Clamp(result.passivePotentialParameter);
            });
        var target = m_arena.Add(side == Side.Self ? Side.Enemy : Side.Self, default, level: 100);
        target.transform.position = new(0, 0, GetFarthestReach(skill, user, target));
        target.parameter.max.hp = target.parameter.calc.hp = 100_000; // outlives them all
        // At full life a heal could not be seen.
        user.parameter.calc.hp /= 2;
        var (hp, says) = (user.parameter.calc.hp, SkillFacts.Read(m_arena.common.skillDataManager.Load(skill)));

        // The flags are set with |= and stay set, so a condition that is over before the skill
        // ends still counts.
        var (hits, hasCaused, hasRaised, isFinished) = (0, false, false, false);
        target.onDamage.Subscribe(_ => hits++);
        target.onConditionChange.Subscribe(active => hasCaused |= active.Count > 0);
        user.onConditionChange.Subscribe(active => hasRaised |= active.Count > 0);
        user.skill.onSkillFinished.Subscribe(_ => isFinished = true);
        m_arena.Run(2 * Arena.FRAME);
        user.RunSkill((int)SkillIndex.Uniq_0);
        Check(m_arena.RunUntil(() => isFinished, 12), "does not come to its end");

        // A file may hold hits while the skill's entry in the resource set has no power; then no
        // damage is demanded.
        var power = m_arena.game.skillDataResourceSet.datas[(int)skill].damagePercent;
        // A check passes when the thing happened or was not promised. Something that happens
        // without being promised is not reported, except for the decoy below, where both sides
        // must agree.
        Check(hits > 0 || !says.hurts || power == 0, "hurts nobody");
        Check(hasCaused || !says.causes, "causes nothing");
        Check(hasRaised || !says.raises, "raises nothing");
        Check(user.parameter.calc.hp > hp || !says.heals, "heals nothing");
        // The user started at the origin, so the length of its position is the way it has gone. A
        // step of up to 1 does not count as moving.
        Check(user.transform.position.Length() > 1 || !says.moves, "moves nobody");
        // Has to come before the wait below, by whose end the decoy is gone.
        Check(SkillObjectManager.instance.running.Any(static left => left is SkillObject_Decoy) == says.leavesDecoy, "has no decoy, or one too many");

        // The three counts are added, so the sum is zero only when hit objects, tweens and
        // sequences have all ended.
        Check(m_arena.RunUntil(static () => SkillObjectManager.instance.running.Count + Tweens.count + StepRunner.running.Count == 0, 13), "leaves hits, tweens or sequences behind");
        EngineObject.Destroy(user.sceneObject);
        EngineObject.Destroy(target.sceneObject);
        // Gives effects that fade out two seconds to disappear before the scenes are searched for
        // them.
        m_arena.Run(2);
        var effects = Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<EffectBase>()).ToList();
        Check(effects.Count == 0, $"leaves {string.Join(", ", effects.Select(static effect => effect.effectType))} behind");
        // Leftovers are removed after they are reported, or the next skill would be blamed for
        // them.
        foreach (var effect in effects)
            EffectManager.instance.Delete(effect);

        void Check(bool isRight, string fault)
        {
            if (!isRight)
                m_faults.Add($"{skill} {fault}.");
        }
    }

    /// <summary>As far away as a creature would use the skill from. What happens in place of a skill only has to reach its neighbours.</summary>
    private static float GetFarthestReach(SkillID skill, CharacterComponent user, CharacterComponent target)
    {
        var (own, other) = (Blackboard.instance.GetObjectData(user.sceneObject.id)!.radius, Blackboard.instance.GetObjectData(target.sceneObject.id)!.radius);
        // With radii of 0.5 and 0.4 and a distance of 3 this gives 0.9 + 2.95 = 3.85. A distance
        // shorter than the user's own radius is raised to it: 0.2 becomes 0.5, and the result is
        // 1.35. The 0.05 keeps the target just inside the limit.
        return own + other + (skill == SkillID.Panic ? 0 : MathF.Max(user.skill.GetDistance((int)SkillIndex.Uniq_0), own) - 0.05f);
    }

    /// <summary>What a skill's file says that the skill does.</summary>
    private sealed class SkillFacts
    {
        public bool hurts;
        /// <summary>
        /// A condition that an additional effect puts on whoever is hit, while raises stands for
        /// one that the user puts on itself.
        /// </summary>
        public bool causes;
        public bool raises;
        public bool heals;
        public bool moves;
        public bool leavesDecoy;

        /// <summary>
        /// Reads the records in the order in which they are stored. The parser moves offset past
        /// each one, so records of no interest have to be parsed too, or the next would be read
        /// from the wrong place.
        /// </summary>
        public static SkillFacts Read(byte[] file)
        {
            var facts = new SkillFacts();
            var (offset, factory) = (0, new SkillCommandFactory());
            SkillDataParser.ParseSkillDataHeader(out var header, file, ref offset);
            for (byte sequence = 0; sequence < SkillDataParser.SEQUENCE_NUM; sequence++)
            {
                SkillDataParser.ParseCommandNum(out var commandNum, out var effectNum, file, ref offset);
                for (byte i = 0; i < commandNum; i++)
                {
                    SkillDataParser.ParseSkillCommandDataHeader(out var command, file, ref offset);
                    SkillDataParser.ParseSkillCommandData(out var executor, command, header.id, sequence, i, file, ref offset, factory);
                    // One matching command in any sequence sets a fact for the whole skill. Hit
                    // objects without damage do not count as hurting.
                    facts.hurts |= executor is SkillCommand_CreateSkillObject_Onetime { data.damagePercent: > 0 } or SkillCommand_CreateSkillObject_Continue { data.damagePercent: > 0 };
                    facts.raises |= executor is SkillCommand_ConditionSelf;
                    facts.heals |= executor is SkillCommand_ChangeHP { data.type: SkillCommandData_ChangeHP.Type.Heal };
                    facts.moves |= executor is SkillCommand_CharaMove;
                    facts.leavesDecoy |= executor is SkillCommand_CreateSkillObject_Decoy;
                }
                for (byte i = 0; i < effectNum; i++)
                {
                    SkillDataParser.ParseAdditionalEffectCommandDataHeader(out var effect, file, ref offset);
                    SkillDataParser.ParseAdditionalEffectCommandData(out var executor, effect, header.id, sequence, i, file, ref offset, factory);
                    facts.causes |= executor is AdditionalEffectCommand_Condition;
                }
            }
            return facts;
        }
    }
}
