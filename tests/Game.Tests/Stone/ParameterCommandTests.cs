/*
 * Checks that a command made by CommandFactory from an id and a description changes the right
 * total by the right amount. Most tests build a command with Create or Execute, run it on a new
 * PotentialParameter and compare the result with Changed, which names the totals that are no
 * longer 0. The rest cover how elements are drawn, what a second Initialize keeps, knockback data,
 * clamping to bounds and copying. Tests that execute valid commands or draw elements open a
 * Session first.
 */
namespace Kelvo.Potential;

using Xunit;

public sealed class ParameterCommandTests
{
    /// <summary>
    /// Song is element 3, which is why typed totals are expected under "3." and the single
    /// condition command under "condition 3".
    /// </summary>
    private const int TYPE = (int)Element.Song;

    public static TheoryData<int, string> Targets()
    {
        // The position in the list is the numeric CommandID, so a name inserted in the middle
        // shifts the ones after it. Position 24 names attackValue a second time because two ids
        // add to the same total.
        var targets = new TheoryData<int, string>();
        string[] names =
        [
            "attackValue", "attackPercent", "hpValue", "hpPercent", "chargeSecond", "chargeSecondPercent", "skillLoopNum", "distance",
            "distancePercent", "skillObjectExtendNum", "skillAttackValue", "skillAttackPercent", "nwayNum", "regenerationValue",
            "regenerationPercent", "3.attackValue", "?.attackPercent", "3.hpValue", "3.hpPercent", "3.chargeSecond", "3.chargeSecondPercent",
            "lifeGainOnHitValue", "lifeGainOnKillValue", "moveSpeedPercent", "attackValue", "homingValue", "criticalChancePercent",
            "criticalDamagePercent", "revivalTimePercent", "revivalRecoverPercent", "modelScalePercent", "condition 3", "buffProbPercent",
            "buffTimePercent", "debuffProbPercent", "debuffTimePercent", "knockBackDistancePercent", "knockBackOtherDistancePercent",
            "healPercent", "buffSharePercent", "lifeGainOnHitPercent", "lifeGainOnKillPercent", "3.skillAttackPercentSkillType",
            "3.chargeSecondPercentSkillType", "3.damageBlockPercentSkillType", "criticalChanceBlockPercent", "waveRecoverPercent",
            "chargeSecondPercentNormalSkill", "condition 2 4 6 8", "condition 9 10 11 12 13 14 15",
        ];
        for (var id = 0; id < names.Length; id++)
            targets.Add(id, names[id]);
        return targets;
    }

    [Theory]
    [MemberData(nameof(Targets))]
    public void EveryPropertyAddsToItsOwnTotal(int id, string expected)
    {
        using var session = Session.Begin();
        var total = new PotentialParameter();
        // The value 2.9 stays above 0 even when an integer total cuts it to 2, so the changed
        // total shows up in either case.
        Execute((CommandID)id, new(2.9f, TYPE, 1, true), total);
        // The "?" row belongs to the command that draws its element despite the given one, so the
        // index is looked up in the result. If no element changed, FindIndex gives -1 and the
        // comparison fails.
        Assert.Equal(expected.Replace("?", $"{Array.FindIndex(total.glimTypeValues, values => values.attackPercent != 0)}"), Changed(total));
    }

    [Theory]
    [InlineData(CommandID.Parameter_HpValueType, true)]
    [InlineData(CommandID.Parameter_AttackPercentType, false)] // this one always draws
    public void ElementIsDrawnOnlyIfNoneIsGiven(CommandID id, bool keepsGiven)
    {
        using var session = Session.Begin();
        var drawn = new HashSet<Element>();
        var kept = true;
        for (var seed = 0; seed < 200; seed++)
        {
            Rng.Seed(seed);
            // An element of -1 asks for a draw, while the next line passes a valid one that may or
            // may not be respected.
            drawn.Add(Create(id, new(1, -1, 1, true)).glimType);
            kept &= Create(id, new(1, TYPE, 1, true)).glimType == (Element)TYPE;
        }
        // The 200 seeds have to reach 17 different elements between them, and Soot must not be one
        // of them.
        Assert.Equal(17, drawn.Count);
        Assert.DoesNotContain(Element.Soot, drawn);
        // One seed that replaces the given element is enough to turn kept to false.
        Assert.Equal(keepsGiven, kept);
    }

    [Fact]
    public void NewValueKeepsElementAndCondition()
    {
        var (typed, condition) = (Create(CommandID.Parameter_HpValueType, new(40, 3, 1, true)), Create(CommandID.Parameter_ConditionProbPercent, new(-0.5f, 9, 1, true)));
        // With -1 and a last argument of false, Initialize takes the new value and rank but leaves
        // the element as it was. The condition command below does the same with its condition.
        typed.Initialize(new(50, -1, 2, false));
        condition.Initialize(new(-0.6f, -1, 2, false));
        Assert.Equal((Element.Song, 50, 2), (typed.glimType, typed.GetValue(), typed.rank));
        Assert.Equal((ConditionType.Poison, -0.6f), (condition.conditionType, condition.GetValue()));
    }

    [Theory]
    [InlineData(CommandID.Parameter_ConditionProbPercent, -1)]
    [InlineData(CommandID.Parameter_ConditionProbPercent, 17)]
    [InlineData(CommandID.Parameter_HpValueType, 18)]
    public void UnknownElementOrConditionIsWorthNothing(CommandID id, int about)
    {
        var total = new PotentialParameter();
        // A condition of -1 is not drawn as an element of -1 would be; it adds nothing, like the
        // numbers 17 and 18 past the end.
        Execute(id, new(1, about, 1, true), total);
        Assert.Equal("", Changed(total));
    }

    [Theory]
    [InlineData(CommandID.AdditionalEffect_Knockback_Distance, 1.5f, 3.5f, 1f)]
    [InlineData(CommandID.AdditionalEffect_Knockback_Second, 0.5f, 2f, 1.5f)]
    public void PushGrowsInOneOfItsMeasures(CommandID id, float value, float distance, float second)
    {
        var command = (IAdditionalEffectCommand)Create(id, new(value, -1, 2, true));
        var push = (AdditionalEffectCommandData_Knockback)command.CreateAdditionalEffectCommandData();
        // New push data starts with a distance of 2 and 1 second, and the command adds to one of
        // them: 2 + 1.5 = 3.5, or 1 + 0.5 = 1.5.
        command.Execute(push);
        Assert.Equal((distance, second, id), (push.distance, push.second, command.id));
    }

    [Fact]
    public void BoundsAreCutToWholeNumbers()
    {
        var range = new PotentialParameterRangeData { m_hpValue = new() { m_min = 0.9f, m_max = 99.9f }, m_hpPercent = new() { m_min = -0.5f, m_max = 0.5f } };
        // These bounds are held once for all elements; element 4 below stands for the rest and is
        // raised from -1 to -0.25.
        range.m_glimTypeValues.m_daamgeBlockPercentSkillType.m_min = -0.25f;
        var total = new PotentialParameter { hpValue = 130, hpPercent = 0.7f, attackValue = 5 };
        total.glimTypeValues[4].damageBlockPercentSkillType = -1;
        range.Clamp(total);
        // The upper bound 99.9 is cut to 99 for the whole number, while the percentage keeps 0.5.
        // The attack value falls from 5 to 0 because its bounds were left unset.
        Assert.Equal((99, 0.5f, 0, -0.25f), (total.hpValue, total.hpPercent, total.attackValue, total.glimTypeValues[4].damageBlockPercentSkillType));
    }

    [Fact]
    public void CopyHasEveryTotalOfItsOwn()
    {
        using var session = Session.Begin();
        var total = new PotentialParameter();
        // Ids below AdditionalEffectStartIndex give commands that can be cast to
        // IParameterCommand, as Execute requires.
        foreach (var id in Enum.GetValues<CommandID>().Where(id => id < CommandID.AdditionalEffectStartIndex))
            Execute(id, new(2, TYPE, 1, true), total);
        var copy = total.Copy();
        Assert.Equal(Changed(total), Changed(copy));
        // Typed and condition totals sit in arrays and are not counted here. A new number field
        // that a command fills changes the 37.
        Assert.Equal(37, typeof(PotentialParameter).GetFields().Count(field => field.GetValue(copy) is int and not 0 or float and not 0f));
        // Writing to the copy and then reading the source shows that the element records were
        // copied too, and not just the array that holds them.
        copy.glimTypeValues[TYPE].hpValue = copy.hpValue = 0;
        Assert.Equal((2, 2), (total.glimTypeValues[TYPE].hpValue, total.hpValue));
    }

    private static ICommand Create(CommandID id, ICommandDescription description)
    {
        CommandFactory.CreateCommand(out var command, id, description);
        return command;
    }

    private static void Execute(CommandID id, ICommandDescription description, PotentialParameter total) =>
        ((IParameterCommand)Create(id, description)).Execute(total);

    /// <summary>The names of all totals that are not 0.</summary>
    private static string Changed(PotentialParameter total)
    {
        // The names come from reflection over public fields, so renaming a total changes the
        // expected strings. The result is an empty string if nothing changed.
        var scalars = Scalars(total, "");
        var typed = total.glimTypeValues.Index().SelectMany(entry => Scalars(entry.Item, $"{entry.Index}."));
        var conditions = total.conditionPercent.Index().Where(entry => entry.Item != 0).Select(entry => entry.Index).ToList();
        // Conditions are joined into one entry, such as "condition 2 4 6 8", and left out when
        // none is set.
        return string.Join(", ", [.. scalars, .. typed, .. conditions.Count > 0 ? ["condition " + string.Join(" ", conditions)] : Array.Empty<string>()]);

        static IEnumerable<string> Scalars(object record, string prefix) => record.GetType().GetFields()
            .Where(field => field.GetValue(record) is int and not 0 or float and not 0f).Select(field => prefix + field.Name);
    }
}
