/*
 * Pins down the arithmetic behind experience, rare colours, line bonuses, stat bonuses and element
 * affinity. The expected numbers are worked out by hand from small inputs, so a changed formula or
 * rounding shows up here. Most inputs are built in the test itself, without the creature tables.
 */
namespace Kelvo.Glimble;

using Xunit;

public sealed class CalculatorTests
{
    /// <summary>
    /// The expected values are (level + 1) to the power of 2.5, cut to a whole number: level 3
    /// gives 4^2.5 = 32. Level 100 has no next level and gives 0.
    /// </summary>
    [Theory]
    [InlineData(1, 5)]
    [InlineData(2, 15)]
    [InlineData(3, 32)]
    [InlineData(10, 401)]
    [InlineData(50, 18574)]
    [InlineData(99, 100000)]
    [InlineData(100, 0)]
    public void EveryLevelTakesMore(int level, int expected) => Assert.Equal(expected, ExpCalculator.CalculateNextExp(level));

    [Fact]
    public void StageGivesLessThanItsCurveTheHigherItIs()
    {
        var tuning = new Kelvo.Misc.MiscData.Battle.Result { m_expCalclateRate_A = 0.5f, m_expCalclateRate_B = 0.01f };
        // Rate B is taken off once for each stage after the first, so stage 10 has 0.5 - 0.09 =
        // 0.41, and 401.3 * 0.41 * 1.5 is cut to 246.
        Assert.Equal((int)(MathF.Pow(11, 2.5f) * (0.5f - 0.01f * 9) * 1.5f), ExpCalculator.CalculateStageExp(10, tuning, goodsPercent: 1.5f));
    }

    /// <summary>
    /// With id 0, an upper half of 1 is still rare and one of 16 is not; 16 values out of 65536 are
    /// one in 4096.
    /// </summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(0, 0x00010000, true)]
    [InlineData(0, 0x00100000, false)]
    public void RareColourIsOneOf4096(uint id, uint rnd, bool expected) => Assert.Equal(expected, Calculator.IsRareColor(id, rnd));

    [Fact]
    public void ColourCanBeForced()
    {
        using var session = Session.Begin();
        Engine.Rng.Seed(3);
        for (var i = 0; i < 1000; i++)
        {
            var (id, rnd) = (Engine.Rng.NextBits(), Engine.Rng.NextBits());
            var (normal, rare) = (Calculator.AdjustRareColorRandomForNormal(id, rnd), Calculator.AdjustRareColorRandomForRare(id, rnd));
            Assert.False(Calculator.IsRareColor(id, normal));
            Assert.True(Calculator.IsRareColor(id, rare));
            Assert.Equal(rnd, Calculator.IsRareColor(id, rnd) ? rare : normal); // what fits already stays
        }
    }

    [Theory]
    [InlineData(0u, 1, 2, 0x200u)]
    [InlineData(0x200u, 1, 5, 0u)]
    [InlineData(0x010201u, 3, 2, 0x010202u)] // a line that does not exist counts as the first
    public void LineBonusTakesAByte(uint bits, int line, int choice, uint expected) =>
        Assert.Equal(expected, Calculator.SetBingoPropertyIndex(bits, line, choice));

    [Fact]
    public void StonesRaiseStats()
    {
        var passive = new PotentialParameter { hpValue = 10, attackValue = 5, hpPercent = 0.5f, attackPercent = 0.1f, moveSpeedPercent = 0.25f };
        passive.glimTypeValues[(int)Element.Ember].hpValue = 20;
        passive.glimTypeValues[(int)Element.Tide].hpPercent = 0.25f;
        passive.glimTypeValues[(int)Element.Wool].hpValue = 1000;
        var link = new PotentialParameter { attackValue = 7, hpPercent = 0.25f };
        var (original, result) = (new ParameterVariable { hp = 100, attack = 50, moveSpeed = 2 }, new ParameterVariable { damageRatio = 3 });

        // Flat values are added before the summed percentages apply: hp is (100 + 10 + 20) * (1 +
        // 0.5 + 0.25 + 0.25) = 260, and attack is (50 + 5 + 7) * 1.1, cut to 68. The Wool bonus is
        // left out because the creature has neither element as Wool. The damageRatio of 3 already
        // in the result must survive.
        Calculator.CalculatePotentialForVariable(result, original, Element.Ember, Element.Tide, passive, [link]);
        Assert.Equal((260, 68, 2.5f, 3f), (result.hp, result.attack, result.moveSpeed, result.damageRatio));

        // For one element its bonus counts once; without stats the stones' own worth is left.
        Calculator.CalculatePotentialForVariable(result, null, Element.Ember, Element.Ember, passive, null);
        // Hp is (10 + 20) * 1.5 = 45 and attack 5 * 1.1, cut to 5. Speed has no flat bonus, so its
        // percentage works on 0.
        Assert.Equal((45, 5, 0f), (result.hp, result.attack, result.moveSpeed));
    }

    [Fact]
    public void ElementsCountOnceForEachOfTheDefender()
    {
        var table = new TypeAffinityData { m_table = new TypeAboutAffinity[324], m_percents = [0, -0.25f, 0, 0.5f] };
        Array.Fill(table.m_table, TypeAboutAffinity.Normal);
        // The attacker picks the column and the defender the row, 18 elements wide; swapping them
        // is a different entry, as the third check below shows.
        table.m_table[(int)Element.Rain + (int)Element.Ember * 18] = TypeAboutAffinity.Advantage;
        table.m_table[(int)Element.Rain + (int)Element.Leaf * 18] = TypeAboutAffinity.Disadvantage;

        Assert.Equal(1.5f, table.GetPercent(Element.Rain, Element.Ember, Element.Ember));
        // Advantage and Disadvantage add up on top of 1: 1 + 0.5 - 0.25 = 1.25. With Ember twice,
        // the 0.5 counts once.
        Assert.Equal(1.25f, table.GetPercent(Element.Rain, Element.Ember, Element.Leaf));
        Assert.Equal(1f, table.GetPercent(Element.Ember, Element.Rain, Element.Rain));
        Assert.Equal(TypeAboutAffinity.Normal, table.GetAffinity(Element.None, Element.None));
    }
}
