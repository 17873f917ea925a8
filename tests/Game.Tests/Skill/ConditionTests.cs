/*
 * Checks how states such as buffs and ailments take hold of a body, add up, shut each other out
 * and end. The constructor builds a table of types and a body with simple numbers; Apply then
 * writes one row of the state table and applies it, and Step moves the time on and updates the
 * condition. The results are read from the condition or from the calculated values of the body,
 * which it changes. Chance comes from the shared random generator, whose state some tests save and
 * restore to know a draw beforehand.
 */
namespace Kelvo.Tests.Skill;

using Xunit;
using Condition = Kelvo.Glimble.Condition.Condition;
using Parameter = Kelvo.Glimble.Parameter;

public sealed class ConditionTests
{
    private readonly Parameter m_body = new() { m_type1 = Element.Wool, m_type2 = Element.Rain };
    private readonly ConditionTypeDataSet m_types = new();
    private readonly ConditionDataSet m_states = new();
    private readonly Condition m_condition;
    /// <summary>
    /// Filled by the callback, in the order in which effects are shown.
    /// </summary>
    private readonly List<ConditionType> m_shown = [];

    public ConditionTests()
    {
        Session.Begin();
        m_condition = new((effect, _) => m_shown.Add((ConditionType)effect)); // the table below gives each type its own number as effect
        m_body.m_max.attack = 100;
        m_body.m_max.moveSpeed = 2;
        // The calculated values start as a copy of the base values, so both must be filled in
        // before this.
        m_body.m_calc.Set(m_body.m_max);
        // The categories rest on the order of the enum: from Poison on they are ailments, and
        // before it odd numbers are buffs and even ones debuffs. A type inserted in between would
        // shift them.
        for (var type = ConditionType.None; type < ConditionType.Max; type++)
            m_types.m_datas.Add(new()
            {
                m_id = (int)type,
                m_category = type >= ConditionType.Poison ? ConditionTypeData.Category.BadStatus
                    : (int)type % 2 == 1 ? ConditionTypeData.Category.Buff : ConditionTypeData.Category.Debuff,
                m_groupID = type is ConditionType.Sleep or ConditionType.Freeze or ConditionType.Sleep_Force ? ConditionTypeData.SPECIAL_GROUP : 0,
                m_force = type == ConditionType.Sleep_Force,
                m_effectType = (Effect.Types)type,
            });
        // Limits for the factors: an attack of 100 can only move between 20 and 200.
        var range = new ConditionParameter.Data { min = 0.2f, max = 2 };
        m_condition.Initialize(m_states, m_types, new()
        {
            m_attackRatioClamp = range,
            m_damageRatioClamp = range,
            m_moveSpeedClamp = range,
            m_resistBadConditionClamp = new() { min = -1, max = 1 },
        }, m_body);
    }

    [Fact]
    public void ChanceCountsInHundredDraws()
    {
        m_body.m_max.resistPercent = m_body.m_calc.resistPercent = 0.2f;
        var seen = new HashSet<int>();
        while (seen.Count < 100)
        {
            // The draw is looked at first and the generator is then set back, so that Apply gets
            // the very same number.
            var state = Rng.state;
            var draw = Rng.Range(0, 100);
            seen.Add(draw);
            Rng.state = state;
            // A chance of 0.3 means that the draws 0 to 29 succeed and 30 to 99 do not. The loop
            // goes on until each of the hundred has been seen.
            Apply(ConditionID.DamageDown, ConditionType.DamageDebuff, ratio: 0.5f); // 0.5 - 0.2
            Assert.Equal(draw < 30, m_condition.IsActive());
            m_condition.Clear();
        }
    }

    [Theory] // the state there already, the new one, whether it takes hold and what is left of the old one
    [InlineData(ConditionType.Sleep, ConditionType.Freeze, false, true)] // one group
    [InlineData(ConditionType.Sleep, ConditionType.Sleep_Force, true, false)] // sweeps all ailments away
    [InlineData(ConditionType.Poison, ConditionType.Sleep_Force, true, false)]
    [InlineData(ConditionType.DamageBuff, ConditionType.Sleep_Force, true, true)] // but no buffs
    [InlineData(ConditionType.Poison, ConditionType.Sleep, true, true)]
    public void GroupsShutEachOtherOut(ConditionType first, ConditionType second, bool isSecondActive, bool isFirstActive)
    {
        Apply(ConditionID.DamageUp, first, isForce: true);
        // With a ratio of 0 the second state could not succeed by chance; it gets in by force
        // alone. What still keeps it out is the group. It has its own ID because Apply replaces
        // the row of an ID.
        Apply(ConditionID.DamageDown, second, isForce: true, ratio: 0);
        Assert.Equal((isSecondActive, isFirstActive), (m_condition.IsActive(second), m_condition.IsActive(first)));
    }

    [Fact]
    public void ImmuneBodyStillCostsADraw()
    {
        // Rain is the second type of the body, so this makes it immune to Burn.
        m_types.GetData(ConditionType.Burn).m_resistType_2 = (int)Element.Rain;
        var before = Rng.state;
        Apply(ConditionID.Burn, ConditionType.Burn);
        Assert.False(m_condition.IsActive());
        Assert.NotEqual(before, Rng.state);

        before = Rng.state;
        // Force skips the draw, but not the immunity.
        Apply(ConditionID.Burn, ConditionType.Burn, isForce: true);
        Assert.False(m_condition.IsActive());
        Assert.Equal(before, Rng.state);
    }

    [Fact]
    public void TipsNameWhomAnAilmentSpares()
    {
        const int FIRST_TIP = 29; // the others follow in the order of the ailments
        new SceneObject("Resources").Add<ResourceManager>();
        new SceneObject("Messages").Add<MessageManager>();
        var types = resources.GetAsset<ConditionTypeDataSet>("datas_glimble", "ConditionTypeDataSet");
        // The tip's number is 29 plus the distance from Poison, so the second ailment has tip 30.
        // The order of the enum and that of the texts must stay the same.
        for (var type = ConditionType.Poison; type <= ConditionType.Stillbind; type++)
            Assert.Contains(DataPath.TYPENAME.At(types.GetData(type).m_resistType_1).text, DataPath.TIPS_TEXT.At(FIRST_TIP + type - ConditionType.Poison).text);
    }

    [Fact]
    public void StatesAddUpWithinLimits()
    {
        Apply(ConditionID.DamageUp, ConditionType.DamageBuff, a: 0.5f);
        Assert.Equal(150, m_body.calc.attack);
        // The factor is 1 + 0.5 - 0.25, which gives 125. The damage over time is 55 * 0.1 = 5.5,
        // cut down to 5.
        Apply(ConditionID.Burn, ConditionType.Burn, a: 0.1f, b: 0.25f, attack: 55);
        Assert.Equal((125, 5), (m_body.calc.attack, m_body.calc.damageOfTimeValue));
        // 1 + 0.5 + 5 - 0.25 would be 6.25, so the upper limit of 2 applies.
        Apply(ConditionID.DamageUp2, ConditionType.DamageBuff, a: 5);
        Assert.Equal(200, m_body.calc.attack);
        Apply(ConditionID.Paralysis, ConditionType.Paralysis, a: 0.5f);
        Assert.Equal(1, m_body.calc.moveSpeed);
        // Freeze stops the body altogether, although the lower limit of 0.2 would leave a speed of
        // 0.4.
        Apply(ConditionID.Freeze, ConditionType.Freeze);
        Assert.Equal(0, m_body.calc.moveSpeed);

        m_condition.Clear();
        Assert.Equal((100, 2f, 0), (m_body.calc.attack, m_body.calc.moveSpeed, m_body.calc.damageOfTimeValue));
    }

    [Fact]
    public void FifthOfAKindReplacesTheOneThatEndsFirst()
    {
        // Each value is double the one before, so the sum tells which one is missing. It is 0.02:
        // two states end after 3 seconds, and the earlier of them gives way.
        foreach (var (value, time) in new[] { (0.01f, 5f), (0.02f, 3f), (0.04f, 3f), (0.08f, 9f), (0.16f, 7f) })
            Apply(ConditionID.DamageUp, ConditionType.DamageBuff, a: value, time: time);
        Assert.Equal(0.01f + 0.04f + 0.08f + 0.16f, m_condition.GetDataSum(ConditionType.DamageBuff, Condition.ValueType.A), 0.0001f);
    }

    [Fact]
    public void StateRunsOut()
    {
        Apply(ConditionID.SpeedUp, ConditionType.SpeedBuff, a: 0.5f, time: 1);
        Apply(ConditionID.DamageUp, ConditionType.DamageBuff, a: 0.5f, time: 2);
        Assert.False(Step(0.3f));
        Assert.Equal(0.7f, m_condition.GetActiveTimeRatio(ConditionType.SpeedBuff), 0.0001f);
        Step(0.3f);
        Step(0.3f);
        // The fourth step reaches 1.2 seconds and ends the state of one second. Only then does the
        // update return true.
        Assert.True(Step(0.3f));
        Assert.Equal([ConditionType.DamageBuff], m_condition.GetActiveTypes());
        Assert.Equal((2f, 150), (m_body.calc.moveSpeed, m_body.calc.attack));
    }

    /// <summary>It would hurt for ever: only what is there can run out.</summary>
    [Fact]
    public void AStateOfWhichStonesLeaveNoTimeNeverBegins()
    {
        // The time is multiplied by the percentage: 10 * -0.2 is below zero. Had the state begun,
        // the damage would be 100 * 0.1 = 10.
        Apply(ConditionID.Poison, ConditionType.Poison, a: 0.1f, attack: 100, change: static args => args.debuffTimePercent = -0.2f);
        Assert.Equal(0, m_body.calc.damageOfTimeValue);
    }

    [Theory]
    [InlineData(ConditionType.Sleep, false, false)]
    [InlineData(ConditionType.Freeze, false, false)]
    [InlineData(ConditionType.Sleep_Force, false, true)]
    [InlineData(ConditionType.Poison, true, true)]
    public void SomeStatesForbidSkillsOrMovement(ConditionType type, bool canSkill, bool canMove)
    {
        // The ID is the same for each case, since Apply ties it to the type that is given.
        Apply(ConditionID.Poison, type);
        Assert.Equal((canSkill, canMove), (m_condition.CanSkill(0), m_condition.CanMove()));
    }

    [Fact]
    public void TongueTiedSealsOneUniqueSkill()
    {
        var sealedSlots = new HashSet<int>();
        for (var i = 0; i < 50; i++)
        {
            m_condition.Clear();
            Apply(ConditionID.Stillbind, ConditionType.Stillbind, skillNum: 2);
            // Exactly one slot may be sealed in each round. With two unique skills it is slot 1 or
            // 2, and never slot 0. Fifty rounds make it all but certain that both turn up.
            sealedSlots.Add(Assert.Single(Enumerable.Range(0, (int)SkillIndex.SpecialMax), slot => !m_condition.CanSkill(slot)));
        }
        Assert.Equal([1, 2], sealedSlots.Order());
    }

    [Theory]
    [InlineData(ConditionType.Panic, (int)SkillIndex.Condition_Panic)]
    [InlineData(ConditionType.Paralysis, (int)SkillIndex.Condition_Paralysis)]
    public void SkillsGoWrongHalfOfTheTime(ConditionType type, int otherSlot)
    {
        Assert.Equal(2, m_condition.TrySkillChange(2));
        Apply(ConditionID.Panic, type);
        var changed = Enumerable.Range(0, 1000).Count(_ => m_condition.TrySkillChange(2) == otherSlot);
        // About 500 changes are expected, with a standard deviation of about 16, so the limits lie
        // more than four deviations away.
        Assert.InRange(changed, 430, 570);
    }

    [Fact]
    public void SharedBuffGoesOneStepOnly()
    {
        var shared = new List<Condition.BuffShareData>();
        m_condition.onBuffShare.Subscribe(shared.Add);
        // The shared time already includes the bonus: 8 * 1.5 = 12 seconds.
        Apply(ConditionID.DamageUp, ConditionType.DamageBuff, a: 0.5f, time: 8, change: args => (args.buffSharePercent, args.buffTimePercent) = (0.5f, 1.5f));
        var data = Assert.Single(shared);
        Assert.Equal((ConditionID.DamageUp, 12f, 0.5f), (data.dataID, data.time, data.buffSharePercent));

        m_condition.Clear();
        // The same body now plays the receiver. It gets half of 0.5, so the attack is 125, and the
        // time is the 12 seconds it was sent, not the 8 of the table.
        Apply(ConditionID.DamageUp, ConditionType.DamageBuff, a: 0.5f, time: 8, isForce: true,
            change: args => (args.isReceiveShare, args.buffSharePercent, args.buffShareTime) = (true, data.buffSharePercent, data.time));
        Assert.Equal(125, m_body.calc.attack);
        Step(0.3f);
        Assert.Equal(11.7f / 12, m_condition.GetActiveTimeRatio(ConditionType.DamageBuff), 0.0001f);
        // The subscription is still there, so a buff passed on by the receiver would have made a
        // second entry.
        Assert.Single(shared);
    }

    [Fact] // The latest does, as long as it lasts: whoever is awake again must not go on snoring.
    public void AilmentsRemindOfThemselvesEveryThreeSeconds()
    {
        Apply(ConditionID.Poison, ConditionType.Poison, time: 13);
        Apply(ConditionID.Sleep, ConditionType.Sleep, time: 5);
        Apply(ConditionID.Panic, ConditionType.Panic, time: 30); // has no reminder of its own
        // 80 steps of 0.25 are 20 seconds. The first three entries come from applying. At 3
        // seconds Sleep is reminded of, at 6, 9 and 12 Poison, because Sleep ended at 5, and from
        // 15 on nothing, because Poison ended at 13.
        for (var i = 0; i < 80; i++)
            Step(0.25f);
        Assert.Equal(
            [ConditionType.Poison, ConditionType.Sleep, ConditionType.Panic, ConditionType.Sleep, ConditionType.Poison, ConditionType.Poison, ConditionType.Poison], m_shown);
    }

    [Fact]
    public void IconsFollowTheActiveTypes()
    {
        var root = new SceneObject("icons");
        var icons = new[] { "a", "b", "c" }.Select(name => new SceneObject(name, new RectTransform(), root.transform).Add<Image>()).ToArray();
        var backgrounds = new[] { "d", "e", "f" }.Select(name => new SceneObject(name, new RectTransform(), root.transform).Add<Image>()).ToArray();
        Apply(ConditionID.Poison, ConditionType.Poison, time: 1);
        Apply(ConditionID.DamageUp, ConditionType.DamageBuff, time: 2);
        Step(0.25f);
        // The sprites are looked up by type, so the array needs a place for each, even if it is
        // empty.
        Condition.ChangeIcons(m_condition.GetActiveTypes(), new Sprite?[(int)ConditionType.Max], icons, backgrounds);
        m_condition.UpdateIcons(icons);
        Assert.Equal([true, true, false], backgrounds.Select(background => background.sceneObject.isActive));
        // The buff comes first although Poison was applied first: it has 1.75 of 2 seconds left,
        // Poison 0.75 of 1. The third icon has no state and keeps its full amount.
        Assert.Equal([0.875f, 0.75f, 1], icons.Select(icon => icon.fillAmount));
    }

    private bool Step(float seconds)
    {
        // The time has to move before the update, which takes the elapsed time from the game loop.
        // The result tells whether a state has run out.
        GameLoop.Step(seconds);
        return m_condition.UpdateCondition();
    }

    private void Apply(
        ConditionID id, ConditionType type, float a = 0, float b = 0, float time = 10, float ratio = 1, int attack = 0, int skillNum = 0,
        bool isForce = false, Action<Condition.ApplyConditionArguments>? change = null)
    {
        // An ID has one row at a time. States that are already active keep the values they began
        // with, so a test can use an ID again with other numbers.
        m_states.m_datas.RemoveAll(state => state.m_id == id);
        m_states.m_datas.Add(new() { m_id = id, m_type = type, m_Value_A = a, m_Value_B = b, m_time = time, m_ratio = ratio });
        var args = new Condition.ApplyConditionArguments
        {
            dataID = id,
            activeRatio = 1,
            attackValue = attack,
            skillNum = skillNum,
            isForce = isForce,
            potentialResult = new PotentialCalculator.Result(),
        };
        // Runs last, so a test can override what was set above.
        change?.Invoke(args);
        m_condition.ApplyCondition(args);
    }
}
