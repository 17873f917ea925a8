/*
 * Turns the authored settings of an enemy into the Parameter that it fights with. Deserialize has
 * CreateSpec describe the creature, creates a Parameter from that, scales its hp and attack for
 * the stage, then attaches the stones and applies what they add up to. The order matters, since
 * the stones are calculated only once all of them are attached. Deserialize assigns none of the
 * asset's own fields, so one asset can serve for several enemies.
 */
namespace Kelvo.Stage;

/// <summary>One enemy: the creature, its skills and stones, and how it fights.</summary>
public class EnemyData : DataAsset
{
    /// <summary>
    /// Deserialize reads this many entries from both m_passiveStoneIDs and PassiveSlots, so neither
    /// may be shorter.
    /// </summary>
    public const int PassiveSlotNum = 4;
    private const int NO_STONE = -1;

    /// <summary>Where the unique skills lie on the creature's board.</summary>
    public static readonly sbyte[] UniqueSkillSlots = [0, 4, 8];

    /// <summary>Where the link stones of each unique skill lie.</summary>
    public static readonly int[,] UniqueSkillStoneSlots = { { 1, 2, 3 }, { 5, 6, 7 }, { 9, 10, 11 } };

    /// <summary>
    /// These numbers overlap with those of the unique skills and their stones; Deserialize attaches
    /// passive stones with SlotType.Other and link stones with SlotType.SkillLink.
    /// </summary>
    public static readonly int[] PassiveSlots = [0, 1, 2, 3];

    public MonsterNo m_monsterNo;
    public byte m_formNo;
    public ushort m_tokusei;
    public int m_hpBasis;
    public int m_attackBasis;
    public Seikaku m_seikaku; // None is drawn by chance
    public float m_scale = 1;
    public SkillRangeType m_normalSkillRangeType;
    /// <summary>
    /// At most three, because the index of a skill also picks its entry in UniqueSkillSlots and its
    /// row in UniqueSkillStoneSlots.
    /// </summary>
    public UniqSkiil[] m_uniqSkills = [new(), new(), new()];
    public int[] m_passiveStoneIDs = [-1, -1, -1, -1];
    public CharacterSettingParameterPercent m_characterSettingParameterPercent = new();
    public Temper m_AIType;
    public Loot m_dropType;

    public MonsterNo monsterNo => m_monsterNo;
    public byte formNo => m_formNo;
    public ushort tokusei => m_tokusei;
    public int hpBasis => m_hpBasis;
    public int attackBasis => m_attackBasis;
    public Seikaku seikaku => m_seikaku;
    public float scale => m_scale;
    public SkillRangeType normalSkillRangeType => m_normalSkillRangeType;
    public UniqSkiil[] uniqSkills => m_uniqSkills;
    public CharacterSettingParameterPercent characterSettingParameterPercent => m_characterSettingParameterPercent;
    public Temper AIType => m_AIType;
    public Loot dropType => m_dropType;

    /// <summary>The enemy as it fights in a stage, with its stones. Draws from the engine's generator.</summary>
    public Parameter Deserialize(
        float hpPercent, float attackPercent, GlimbleDataManager glimbleDataManager, PotentialDataManager potentialDataManager,
        PotentialCalculator potentialCalculator)
    {
        // A null result means that no creature could be made from the spec, and loading stops here
        // with the name of the asset.
        var parameter = ParameterCreator.CreateParameter(CreateSpec(), glimbleDataManager, isParameterClamp: false) ??
            throw new InvalidDataException($"The enemy '{name}' is of no species. Give it a number.");
        // The cast drops the fraction: 1001 hp at 0.5 gives 500.
        parameter.m_original.hp = (int)(parameter.m_original.hp * hpPercent);
        parameter.m_original.attack = (int)(parameter.m_original.attack * attackPercent);
        parameter.ClearCalc();
        // Both are set after the scaling, so that they start from the stage's values and not from
        // the bare ones.
        parameter.m_potential.Set(parameter.m_original);
        parameter.m_max.Set(parameter.m_original);

        var stones = new Dictionary<int, byte[]>();
        // The skill picks the row and i the column: the last stone of the second skill (1, 2) goes
        // to slot 7.
        for (var skill = 0; skill < m_uniqSkills.Length; skill++)
            for (var i = 0; i < UniqSkiil.POTENTIAL_STONE_MAX; i++)
                Attach(m_uniqSkills[skill].enemyStoneID[i], PotentialType.SkillLink, UniqueSkillStoneSlots[skill, i], SlotType.SkillLink);
        for (var i = 0; i < PassiveSlotNum; i++)
            Attach(m_passiveStoneIDs[i], PotentialType.Passive, PassiveSlots[i], SlotType.Other);

        // Needs both the stones by id and the map of where they lie, so it comes after the last
        // Attach.
        parameter.ApplyPotential(potentialCalculator.Calculate(stones, parameter.potentialConnectMap));
        return parameter;

        void Attach(int id, PotentialType type, int slot, SlotType slotType)
        {
            // An empty place, or an id for which the creator has no stone, leaves the slot free
            // without an error.
            if (id == NO_STONE ||
                potentialDataManager.stoneCreator.CreateEnemyStone(id, type) is not { } stone)
                return;
            // The same id may lie in several slots: its data is kept once, but each slot is
            // attached. The map takes the id as a short, so ids have to fit one to match the keys
            // here.
            stones.TryAdd(id, stone);
            parameter.potentialConnectMap.AttachStone(slot, (short)id, slotType);
        }
    }

    private InitialSpec CreateSpec()
    {
        var spec = new InitialSpec
        {
            monsterNo = m_monsterNo,
            level = 1,
            formNo = m_formNo,
            hp = m_hpBasis,
            attack = m_attackBasis,
            seikaku = (byte)(m_seikaku == Seikaku.None ? Seikaku.Random : m_seikaku),
            activeSlotIndices = InitialSpec.ActiveSlotAll,
            skillRangeType = (byte)m_normalSkillRangeType,
            isFixUniqueSkill = true,
            rareRandom = InitialSpec.RareColorFalse,
        };
        // A skill keeps its index even if one before it is missing: with only the second set,
        // entry 1 is filled with slot 4 and entry 0 stays as the spec made it.
        for (var i = 0; i < m_uniqSkills.Length; i++)
            if (m_uniqSkills[i].skillID != SkillID.Invalid)
                (spec.uniqueSkill[i], spec.uniqueSkillSlot[i]) = ((ushort)m_uniqSkills[i].skillID, UniqueSkillSlots[i]);
        return spec;
    }

    public sealed class UniqSkiil
    {
        public const int POTENTIAL_STONE_MAX = 3;

        public SkillID m_skillID = SkillID.Invalid;
        /// <summary>
        /// Needs POTENTIAL_STONE_MAX entries, as Deserialize reads that many; -1 leaves a place
        /// empty.
        /// </summary>
        public int[] m_enemyStoneID = [-1, -1, -1];

        public SkillID skillID => m_skillID;
        public int[] enemyStoneID => m_enemyStoneID;
    }

    /// <summary>Factors on the settings that all enemies share.</summary>
    public sealed class CharacterSettingParameterPercent
    {
        public Regeneration m_regeneration = new();
        public Eye m_eye = new();
        public NavMeshAgent m_navMeshAgent = new();

        public Regeneration regeneration => m_regeneration;
        public Eye eye => m_eye;
        public NavMeshAgent navMeshAgent => m_navMeshAgent;

        public sealed class Regeneration
        {
            /// <summary>
            /// Both values here start at 0, while those of Eye and NavMeshAgent start at 1.
            /// </summary>
            public float m_intervalSecond;
            public float m_hpPercent;

            public float intervalSecond => m_intervalSecond;
            public float hpPercent => m_hpPercent;
        }

        public sealed class Eye
        {
            public float m_radius = 1;

            public float radius => m_radius;
        }

        public sealed class NavMeshAgent
        {
            public float m_speed = 1;
            public float m_acceleration = 1;
            public float m_angularSpeed = 1;

            public float speed => m_speed;
            public float acceleration => m_acceleration;
            public float angularSpeed => m_angularSpeed;
        }
    }
}
