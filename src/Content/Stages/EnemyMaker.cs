namespace Content.Stages;

using Content.Balance;
using Kelvo.Battle.AI;
using Kelvo.Battle.Field;
using Kelvo.Battle.Skill;
using Kelvo.Glimble;
using Kelvo.Stage;
using DropType = Kelvo.Battle.Drop.EnemyType;
using Limits = Kelvo.Glimble.Constants;

/// <summary>Makes the enemies of a place out of the species that live there.</summary>
internal sealed class EnemyMaker(StageBalance balance, IReadOnlyList<BalancedSpecies> species, CreatureBalance.LearnableSkill[] skills)
{
    private const int MELEE_HALF = 50;

    /// <summary>Who may appear in this group of a wave. Where nobody of a fitting role lives, anybody does.</summary>
    public EnemySet CreateSet(string home, int level, EnemySpawnPoint.Type group, float strength, IReadOnlyList<MonsterNo>? only = null)
    {
        var inhabitants = species.Where(one => only?.Contains(NumberOf(one)) ?? (one.row.home == home && balance.grownFrom[one.row.stage - 1] <= level))
            .Where(one => balance.rarities.Any(rarity => rarity.name == one.row.rarity && rarity.from <= level)).ToList();
        var fitting = inhabitants.Where(one => RoleOf(one).group == group).ToList();
        return new()
        {
            m_registDatas = [.. (fitting.Count > 1 ? fitting : inhabitants).Select(one => new EnemySet.RegistData
            {
                m_enemyData = Create(one, level, isBoss: false, balance.ordinary.size, strength, strength),
                m_lotteryRate = RarityOf(one).weight,
            })],
        };
    }

    public EnemySet CreateBoss(MonsterNo number, int level, float size, float life, float attack, int[] stones) => new()
    {
        m_registDatas = [new() { m_enemyData = Create(species.First(one => NumberOf(one) == number), level, isBoss: true, size, life, attack, stones), m_lotteryRate = 1 }],
    };

    private EnemyData Create(BalancedSpecies one, int level, bool isBoss, float size, float life = 1, float attack = 1, int[]? ownStones = null)
    {
        var data = one.CreateData();
        var strength = isBoss ? balance.boss : balance.ordinary;
        var runs = !isBoss && RarityOf(one).runs;
        var skills = ChooseSkills(data, level, isBoss);
        int[] stones = isBoss ? [.. balance.boss.stones, .. ownStones ?? []] : RoleOf(one).stones;
        return new()
        {
            m_monsterNo = data.m_monsterNo,
            // The game adds what the first level gives.
            m_hpBasis = (int)(one.GetHp(1) * strength.life * life) - data.m_hpGrow,
            m_attackBasis = (int)(one.GetAttack(1) * strength.attack * attack) - data.m_attackGrow,
            m_seikaku = Seikaku.None,
            m_scale = size,
            m_normalSkillRangeType = data.m_meleePercent >= MELEE_HALF ? SkillRangeType.Melee : SkillRangeType.Range,
            m_uniqSkills = [.. Enumerable.Range(0, Limits.SkillUniqIndexMax).Select(skill =>
                new EnemyData.UniqSkiil
                {
                    m_skillID = skill < skills.Length ? skills[skill] : SkillID.Invalid,
                    m_enemyStoneID = [.. strength.skillStones, .. Enumerable.Repeat(-1, EnemyData.UniqSkiil.POTENTIAL_STONE_MAX - strength.skillStones.Length)],
                })],
            m_passiveStoneIDs = [.. stones, .. Enumerable.Repeat(-1, EnemyData.PassiveSlotNum - stones.Length)],
            m_AIType = runs ? EnemyType.Runaway : RoleOf(one).temper,
            m_dropType = isBoss ? DropType.S : RarityOf(one).drops,
        };
    }

    /// <summary>
    /// The strongest it may know by now, the best in last place. A boss knows one more, its own before all others; it never heals itself,
    /// since a share of so long a life is more than some teams can strike off in the meantime.
    /// </summary>
    private SkillID[] ChooseSkills(GlimbleData data, int level, bool isBoss)
    {
        var known = balance.skills.Last(step => step.level <= level);
        return [.. data.m_skillIDs.Where(id => id != SkillID.Invalid).Select(id => skills.First(skill => skill.id == (int)id))
            .Where(skill => isBoss ? skill.kind != "heal" : skill.tier <= known.tier)
            .OrderBy(skill => skill.only != "").ThenBy(skill => skill.tier).Select(skill => (SkillID)skill.id)
            .TakeLast(Math.Min(known.num + (isBoss ? 1 : 0), Limits.SkillUniqIndexMax))];
    }

    private StageBalance.Role RoleOf(BalancedSpecies one) => balance.roles.First(role => role.name == one.row.role);
    private StageBalance.Rarity RarityOf(BalancedSpecies one) => balance.rarities.FirstOrDefault(rarity => rarity.name == one.row.rarity) ?? balance.rarities[0];
    private static MonsterNo NumberOf(BalancedSpecies one) => (MonsterNo)one.row.number;
}
