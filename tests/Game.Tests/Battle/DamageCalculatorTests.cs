/*
 * Checks the numbers of a blow on its way from attacker to defender: strength, stones, element,
 * critical chance, sharing among bodies, nature and the price of a skill in health. Attack creates
 * a blow and Defend turns one into damage taken. Both read the same board of stones, so a test
 * fills it for the side that it is about. Each test has fields of its own, because xUnit creates
 * the class anew for each case.
 */
namespace Kelvo.Battle.Damage;

using Xunit;

public class DamageCalculatorTests
{
    private readonly CreatureFixture m_fixture = new();
    private readonly PotentialParameter m_board = new();
    private readonly PotentialParameter m_link = new();
    /// <summary>
    /// Shares that are added to 1 according to how two elements meet; an advantage gives 0.5 and so
    /// a factor of 1.5.
    /// </summary>
    private readonly TypeAffinityData m_affinity = new() { m_percents = [0, -0.25f, 0, 0.5f] };

    [Theory] // attack 100, half of it as skill damage
    [InlineData(Element.Leaf, 0, 0, 50)]
    [InlineData(Element.Wool, 0, 0, 55)] // its own element
    [InlineData(Element.Leaf, 7, 0.5f, 85)]
    [InlineData(Element.Leaf, 0, -2, 0)]
    public void TheAttackerCountsItsStones(Element skillType, int stoneValue, float stonePercent, int expected)
    {
        m_board.skillAttackValue = stoneValue;
        m_link.glimTypeValues[(int)skillType].skillAttackPercentSkillType = stonePercent;
        // In the third row 100 x 0.5 + 7 makes 57, and 57 x 1.5 makes 85.5, cut to 85. In the last
        // one the stones would turn the factor negative, and the damage stops at 0.
        Assert.Equal(expected, Attack(skillType).value);
    }

    [Theory]
    [InlineData(0.5f, 0, 0, 5 * 1.75f)]
    [InlineData(0.5f, 0, 40, 40)] // a chance of the skill's own replaces it, unscaled
    public void StonesRaiseTheCriticalChance(float board, float add, float overwrite, float expected)
    {
        (m_board.criticalChancePercent, m_link.criticalChancePercent) = (board, 0.25f);
        // The shares of both stone sources are added before they scale the basic chance: 5 x (1 +
        // 0.5 + 0.25) is 8.75.
        Assert.Equal(expected, Attack(Element.Leaf, add, overwrite).criticalChancePercent);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(99.001f, 0, 1000)]
    [InlineData(50, -1, 0)]
    [InlineData(50, 1, 1000)]
    public void CriticalHitsHaveTheirLimits(float chance, float block, int expected)
    {
        var hit = new Blow { criticalChancePercent = chance, criticalDamagePercent = 2 };
        // A thousand rolls show that the limits hold without exception: just above 99 has to hit
        // each time, and 0 not once. The ratio is checked too, so a critical hit also has to hand
        // on its doubled damage.
        Assert.Equal(expected, Enumerable.Range(0, 1000).Count(_ => DamageCalculator.CalculateCriticalPercent(hit, block, out var ratio) && ratio == 2));
    }

    [Fact]
    public void EachFurtherBodyTakesLess()
    {
        // The count starts at 1, and 120 divides evenly by 1, 2 and 3.
        var hit = new Blow { value = 120 };
        var taken = new List<int>();
        for (; hit.hitCount <= 3; hit.hitCount++)
            taken.Add(Defend(hit));
        Assert.Equal([120, 60, 40], taken);
    }

    [Theory]
    [InlineData(false, 0, 1.5f, 150)] // wool loses to spice
    [InlineData(false, -0.5f, 0.75f, 75)]
    [InlineData(false, -3, 0, 0)]
    [InlineData(true, -3, 1, 100)] // nothing helps against true damage
    public void TheDefenderCountsElementAndStones(bool isTrueDamage, float block, float factor, int expected)
    {
        // Only checks that the row agrees with itself; the factor is there to show the sum. In the
        // second row it is 1.5 x (1 - 0.5) = 0.75, a product and not a sum of shares.
        Assert.Equal(expected, (int)(factor * 100));
        // All pairs of the 18 elements are neutral but the one set next, so no other entry can
        // lend its factor to the result.
        m_affinity.m_table = [.. Enumerable.Repeat(TypeAboutAffinity.Normal, 18 * 18)];
        m_affinity.m_table[(int)Element.Spice] = TypeAboutAffinity.Advantage;
        m_board.glimTypeValues[(int)Element.Spice].damageBlockPercentSkillType = block;
        Assert.Equal(expected, Defend(new() { value = 100, skillType = Element.Spice, isTrueDamage = isTrueDamage }));
    }

    [Fact]
    public void AHitTellsHowItCameAbout()
    {
        m_board.skillAttackValue = 7;
        // A chance of 100 leaves nothing to luck, so the critical factor is sure to be in the
        // text.
        var blow = Attack(Element.Wool, overwrite: 100);
        blow.criticalDamagePercent = 2;
        blow.hitCount = 3;
        var hit = DamageCalculator.CalculateHit(blow, m_fixture.Creature(), new(), m_affinity, new());
        // 57 x 1.1 x 2 / 3 comes to 41.8 and is shown as 41. The defender gets empty stones
        // instead of the board, or the attacker's would count for it too.
        Assert.Equal($"{m_fixture.Creature().name}'s {SkillID.Invalid}: 41 = (100 strength x 0.5 skill + 7 stones) x 1.1 own element x 2 critical x 0.33 shared", hit.ToString());
    }

    [Fact]
    public void NatureSpreadsTheDamage()
    {
        var spread = new DamageFluctuationData { m_datas = [new() { m_min = -0.2f, m_max = 0.1f, m_targets = [Seikaku.Salty], m_normalSkillProb = 100 }] };
        // The damage may lie between 800 and 1100. With 500 draws it is all but certain that some
        // come within 20 of each end, which shows that the whole range is used.
        List<int> salty = [.. Enumerable.Range(0, 500).Select(_ => (int)DamageCalculator.CalculateFluctuationDamage(1000, Seikaku.Salty, spread))];
        Assert.InRange(salty.Min(), 800, 820);
        Assert.InRange(salty.Max(), 1080, 1100);
        // No row names this nature, so its damage stays as it is.
        Assert.Equal(1000, DamageCalculator.CalculateFluctuationDamage(1000, Seikaku.Minty, spread));
        Assert.True(spread.LotteryRunNormalSkill(Seikaku.Salty) && !spread.LotteryRunNormalSkill(Seikaku.Minty) && !spread.LotteryIkaku(Seikaku.Salty));
    }

    [Theory]
    [InlineData(0.5f, 11, 5)]
    [InlineData(1, 11, 10)]
    [InlineData(3, 1, 0)]
    public void ASkillNeverCostsTheLastPoint(float share, int hp, int expected)
    {
        var body = new Body();
        // Half of 11 is 5.5, cut to 5. The whole 11 would be deadly and becomes 10, and whoever
        // has a single point pays 0 but still receives a blow.
        Assert.Equal(expected, body.ApplyUseHP(share, hp, new SceneObject("body").transform));
        Assert.Equal((expected, true), (body.taken!.value, body.taken.isTrueDamage));
    }

    private Blow Attack(Element skillType, float add = 0, float overwrite = 0)
    {
        var creature = m_fixture.Creature();
        creature.m_calc.attack = 100;
        return DamageCalculator.CreateDamage(creature, m_board, m_link, skillType, SkillIndex.Uniq_0, 0.5f, add, overwrite, hub.miscData.battle.damage);
    }

    /// <summary>
    /// The board stands for the defender's stones here.
    /// </summary>
    private int Defend(Blow hit) => DamageCalculator.CalculateDamage(out _, hit, m_fixture.Creature(), m_board, m_affinity, new());

    /// <summary>
    /// Keeps the blow that it is given. The other two members do nothing, because the price of a
    /// skill has to arrive as a blow.
    /// </summary>
    private sealed class Body : IDamageable
    {
        public Blow? taken;

        public int ApplyUseHP(float nowHPRatio) => 0;
        public void ApplyDamage(float hpRatio, bool isTrueDamage) { }
        public void ApplyDamage(Blow damage) => taken = damage;
    }
}
