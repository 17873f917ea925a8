namespace Content.Balance;

using System.Collections.Frozen;
using Kelvo.Battle.Skill;
using Kelvo.Glimble;
using Kelvo.Item;
using Kelvo.Potential;
using Limits = Kelvo.Glimble.Constants;

/// <summary>One species with what the balance makes of it.</summary>
internal sealed class BalancedSpecies
{
    public const int RATES = 8;

    /// <summary>Special ones are those of legend.</summary>
    public static readonly FrozenDictionary<string, Color> colours = new Dictionary<string, Color>
    {
        ["red"] = Color.Red,
        ["blue"] = Color.Blue,
        ["yellow"] = Color.Yellow,
        ["grey"] = Color.Grey,
        ["special"] = Color.Legend,
    }.ToFrozenDictionary();

    private readonly CreatureBalance m_balance;
    private readonly CreatureBalance.Form m_form;
    private readonly CreatureBalance.Rarity m_rarity;
    private readonly CreatureBalance.Role m_role;

    private readonly CreatureBalance.Patch m_patch;

    /// <summary>Shares of what is ordinary.</summary>
    private readonly float m_life, m_attack;

    public BalancedSpecies(CreatureBalance balance, SpeciesRow row)
    {
        m_balance = balance;
        this.row = row;
        m_form = balance.forms.Single(form => form.name == row.form);
        m_rarity = balance.rarities.Single(rarity => rarity.name == row.rarity);
        m_role = balance.roles.Single(role => role.name == row.role);

        var sizes = balance.creatures.Where(other => other.form == row.form).Select(other => other.size_m).Order().ToList();
        var sturdiness = 1 + Math.Clamp(balance.sturdyWhenLarge * MathF.Log2(row.size_m / sizes[sizes.Count / 2]), -0.1f, 0.1f);
        var strength = m_form.strength * m_rarity.strength;
        (m_life, m_attack) = (strength * m_role.hp * sturdiness, strength * m_role.attack / sturdiness);

        m_patch = balance.patches.Single(patch => patch.grows == m_role.grows);
        if (Array.Find(balance.creatures, other => other.next.Contains(row.name)) is not { } younger)
            return;

        // Who grows into a tank would hit more softly than before, and wait for an hour for the next place of its patch, when the
        // player has looked forward to the opposite. Life pays for the attack.
        var before = new BalancedSpecies(balance, younger);
        var least = balance.leastGrowth * before.m_attack;
        if (m_attack < least)
            (m_life, m_attack) = (m_life * m_attack / least, least);
        if (before.m_patch.GetPlaces(before.growsAt) > m_patch.GetPlaces(before.growsAt))
            m_patch = before.m_patch;
    }

    public SpeciesRow row { get; }

    /// <summary>The level at which it grows into the next. Rare young ones are the first friends.</summary>
    private int growsAt => m_form.level > 0 ? m_form.level
        : row.rarity == "rare" ? m_balance.firstFriends
        : m_balance.homes.First(home => home.names.Contains(row.home)).level;

    public int GetHp(int level) => Hp(m_balance.hp.birth) + Hp(m_balance.hp.level) * level;
    public int GetAttack(int level) => Attack(m_balance.attack.birth) + Attack(m_balance.attack.level) * level;

    public GlimbleData CreateData() => new()
    {
        m_monsterNo = (MonsterNo)row.number,
        m_hpBasis = Hp(m_balance.hp.birth),
        m_hpGrow = Hp(m_balance.hp.level),
        m_attackBasis = Attack(m_balance.attack.birth),
        m_attackGrow = Attack(m_balance.attack.level),
        m_type1 = row.element_1,
        m_type2 = row.element_2,
        // Who has grown comes only to those who have met it.
        m_visitWeightDefault = row.stage == 1 ? (int)(m_rarity.visits * m_form.visits) : 0,
        m_visitWeight = (int)(2 * m_rarity.visits * m_form.visits),
        m_cookTableID = m_rarity.cookTable,
        m_cookAllWeight = (int)(m_rarity.dishes * m_form.visits),
        m_cookColorWeight = (int)(m_rarity.dishes * m_form.visits),
        m_cookTypeWeight = (int)(m_rarity.dishes * m_form.visits),
        m_cookLegendWeight = m_rarity.feast,
        m_color = colours[row.colour_group],
        m_Rate = Math.Min(m_form.rate + m_rarity.rate, RATES - 1),
        m_meleePercent = m_role.melee,
        m_growType = m_patch.grows,
        m_slotTypeWeightAttack = m_role.attackPlaces,
        m_slotTypeWeightHp = m_role.hpPlaces,
        m_slotTypeWeightMulti = m_role.anyPlaces,
        m_skillIDs = [.. ChooseSkills()],
    };

    public EvolutionData CreateEvolution()
    {
        var data = new EvolutionData { m_monsterNo = (MonsterNo)row.number, m_evolveLevel = growsAt };
        foreach (var (index, name) in row.next.Index())
            data.m_nextMonsterNos[index] = Enum.Parse<MonsterNo>(name);
        return data;
    }

    public BingoData CreateBonuses()
    {
        var data = new BingoData();
        for (var line = 0; line < Limits.BingoMax; line++)
            foreach (var (choice, bonus) in m_balance.bonuses.Where(bonus => bonus.role == row.role && bonus.row == line + 1).Take(Limits.BingoPropertyMax).Index())
            {
                data.GetCommandIDs(line)[choice] = bonus.property;
                data.GetValues(0, line)[choice] = bonus.value;
                data.GetValues(1, line)[choice] = (float)ElementOf(bonus.property);
                data.GetWeights(line)[choice] = bonus.weight;
            }
        return data;
    }

    private ushort Hp(float ordinary) => (ushort)MathF.Round(ordinary * m_life);
    private ushort Attack(float ordinary) => (ushort)MathF.Round(ordinary * m_attack);

    /// <summary>A bonus for one element is for the species' own; protection is against one that beats it.</summary>
    private Type ElementOf(CommandID property) => property == CommandID.Parameter_DamageBlockPercentSkillType
        ? m_balance.elements.First(element => element.beats.Contains(row.element_1)).element
        : row.element_1;

    /// <summary>
    /// The skills that suit its elements, role and form best, more of the first element than of the second. Chance, but always
    /// the same, tells species apart that are alike in all of that.
    /// </summary>
    private IEnumerable<SkillID> ChooseSkills()
    {
        var own = m_balance.skills.Where(skill => skill.only == row.name).ToList();
        var left = GlimbleData.SKILL_ID_NUM - own.Count;
        var second = row.element_1 == row.element_2 ? 0 : left * 2 / 5;
        return own.Concat(Best(row.element_1, left - second)).Concat(Best(row.element_2, second))
            .OrderBy(skill => skill.tier).ThenBy(skill => skill.id).Select(skill => (SkillID)skill.id);

        IEnumerable<CreatureBalance.LearnableSkill> Best(Type element, int num) => m_balance.skills
            .Where(skill => skill.element == element && skill.only == "").OrderByDescending(Rate).Take(num);
    }

    private float Rate(CreatureBalance.LearnableSkill skill)
    {
        var taste = m_balance.tastes.Single(taste => taste.kind == skill.kind).Of(row.role);
        var wantedTier = row.form switch { "young" => 1, "growing" => 2, _ => 3 };
        var chance = (uint)(row.number * 0x9E3779B1 ^ skill.id * 0x85EBCA77) % 1000 / 1000f;
        return taste - MathF.Abs(skill.tier - wantedTier) + 2 * chance;
    }
}
