/*
 * Holds the tuning numbers of battles as a tree of small classes under Battle, one for each topic.
 * Public fields starting with m_ carry the values, and read-only properties hand them on. Only
 * GetConditionColor, GetCollectUseTicketNum and valueB work something out here; the other members
 * just store or return a value.
 */
namespace Kelvo.Misc;

public sealed partial class MiscData
{
    /// <summary>
    /// Each group is created together with its owner, so a path such as
    /// drop.enemy.stageRankThreshold can be read on a new Battle and gives 0 where no starting
    /// value is written. Properties read their field at each call, so a later change to a field
    /// shows at once.
    /// </summary>
    public sealed class Battle
    {
        public GlimIconConditionColor m_glimIconConditionColor = new();
        public GameOver m_gameOver = new();
        public Drop m_drop = new();
        public Result m_result = new();
        public Damage m_damage = new();
        public Production m_production = new();
        public Team m_team = new();
        /// <summary>
        /// Both factors start at 1, which changes nothing in a product; without a written value
        /// they would start at 0.
        /// </summary>
        public float m_knockbackCoefSelf = 1;
        public float m_knockbackCoefEnemy = 1;

        public GlimIconConditionColor glimIconConditionColor => m_glimIconConditionColor;
        public GameOver gameOver => m_gameOver;
        public Drop drop => m_drop;
        public Result result => m_result;
        public Damage damage => m_damage;
        public Production production => m_production;
        public Team team => m_team;
        public float knockbackCoefSelf => m_knockbackCoefSelf;
        public float knockbackCoefEnemy => m_knockbackCoefEnemy;

        /// <summary>Tints a team member's icon while an ailment holds it.</summary>
        public sealed class GlimIconConditionColor
        {
            /// <summary>
            /// A tint that was not set holds the default Color, and GetConditionColor still answers
            /// true for it, because the answer depends on the type alone and not on the colour.
            /// </summary>
            public Color m_poison;
            public Color m_paralysis;
            public Color m_sleep;
            public Color m_freeze;
            public Color m_burn;
            public Color m_panic;
            public Color m_stillbind;

            /// <summary>White and false for a state without a tint of its own.</summary>
            public bool GetConditionColor(ConditionType type, out Color color)
            {
                // The nullable type lets the last arm say "no tint" with null, which no real
                // colour can be mistaken for. Sleep_Force has no arm of its own, so it ends there
                // and does not share the tint of Sleep.
                Color? tint = type switch
                {
                    ConditionType.Poison => m_poison,
                    ConditionType.Paralysis => m_paralysis,
                    ConditionType.Sleep => m_sleep,
                    ConditionType.Freeze => m_freeze,
                    ConditionType.Burn => m_burn,
                    ConditionType.Panic => m_panic,
                    ConditionType.Stillbind => m_stillbind,
                    _ => null,
                };
                // The colour is set on both paths, so a caller may use it without looking at the
                // result; the result tells a missing tint from one that happens to be white.
                color = tint ?? Color.white;
                return tint.HasValue;
            }
        }

        public sealed class GameOver
        {
            public int[] m_TicketRank = []; // stage levels above which collecting the drops costs one ticket more

            /// <summary>
            /// Adds one ticket for each threshold strictly below the level. With thresholds 10, 20
            /// and 30, level 20 costs 1 + 1 = 2, as 20 itself does not count, and level 21 costs 3.
            /// The order of the list does not matter, equal entries each add one, and an empty list
            /// gives 1.
            /// </summary>
            public int GetCollectUseTicketNum(int stageRank) => 1 + m_TicketRank.Count(threshold => threshold < stageRank);
        }

        public sealed class Drop
        {
            public PropertyNum m_propertyNum = new();
            public PassiveProperty m_passiveProperty = new();
            public Enemy m_enemy = new();

            public PropertyNum propertyNum => m_propertyNum;
            public PassiveProperty passiveProperty => m_passiveProperty;
            public Enemy enemy => m_enemy;
        }

        /// <summary>How many properties a dropped stone has.</summary>
        public sealed class PropertyNum
        {
            public float m_maxStageRankThreshold;
            public float m_medianStageRankThreshold;
            public float m_valueA;
            /// <summary>
            /// Upper and lower part of one ratio; they have no properties of their own and are
            /// handed out only as valueB.
            /// </summary>
            public float m_valueB_u;
            public float m_valueB_d;
            public int m_rareDropAroundNum; // clears of a stage until its last stone is a rare one

            public float maxStageRankThreshold => m_maxStageRankThreshold;
            public float medianStageRankThreshold => m_medianStageRankThreshold;
            public float valueA => m_valueA;
            public int rareDropAroundNum => m_rareDropAroundNum;
            /// <summary>
            /// Divided anew at each read: 1 and 4 give 0.25. Both parts start at 0 and must be set
            /// first, since a float division by 0 raises no exception but gives infinity, or NaN
            /// for 0 by 0.
            /// </summary>
            public float valueB => m_valueB_u / m_valueB_d;
        }

        /// <summary>Value and rank of a stone's property.</summary>
        public sealed class PassiveProperty
        {
            public float[] m_calcMinRatios = [];
            public int[] m_calcMinRatioStageLevels = [];
            public float m_stageRankThreshold; // stage levels above count like this one; also the highest rank
            public int m_rankIncrement;
            public float m_calcMaxValueA;
            public float m_calcRankdValueA;
            public float m_calcRankdValueB;

            /// <summary>
            /// This hands out the array itself and not a copy, so writing to an element changes the
            /// table for later readers too.
            /// </summary>
            public float[] calcMinRatios => m_calcMinRatios;
            public int[] calcMinRatioStagelevels => m_calcMinRatioStageLevels;
            public float stageRankThreshold => m_stageRankThreshold;
            public int rankIncrement => m_rankIncrement;
            public float calcMaxValueA => m_calcMaxValueA;
            public float calcRankdValueA => m_calcRankdValueA;
            public float calcRankdValueB => m_calcRankdValueB;
        }

        public sealed class Enemy
        {
            public float m_stageRankThreshold;

            public float stageRankThreshold => m_stageRankThreshold;
        }

        /// <summary>Experience and cooking after a battle, by the wave reached where it was not won.</summary>
        public sealed class Result
        {
            public float m_expCalclateRate_A;
            public float m_expCalclateRate_B;
            /// <summary>
            /// Game over and break have separate sets of values, so one can be tuned without the
            /// other. They start alike: an empty table, a highest ratio of 0.4 and a lower wave of
            /// 1.
            /// </summary>
            public float[] m_waveExpRatiosGameOver = [];
            public float m_expRatioMaxGameOver = 0.4f;
            public float[] m_waveExpRatiosBreak = [];
            public float m_expRatioMaxBreak = 0.4f;
            public int m_cookProgressLowerWaveGameOver = 1;
            public int m_cookProgressLowerWaveBreak = 1;

            public float expCalclateRate_A => m_expCalclateRate_A;
            public float expCalclateRate_B => m_expCalclateRate_B;
            public float[] waveExpRatiosGameOver => m_waveExpRatiosGameOver;
            public float expRatioMaxGameOver => m_expRatioMaxGameOver;
            public float[] waveExpRatiosBreak => m_waveExpRatiosBreak;
            public float expRatioMaxBreak => m_expRatioMaxBreak;
            public int cookProgressLowerWaveGameOver => m_cookProgressLowerWaveGameOver;
            public int cookProgressLowerWaveBreak => m_cookProgressLowerWaveBreak;
        }

        public sealed class Damage
        {
            /// <summary>
            /// The three names share the word Percent but their starting values differ in scale: 5
            /// for the chance, against 1.5 and 1.1 for the damage. Keep each on its own scale when
            /// tuning.
            /// </summary>
            public float m_criticalChancePercent = 5;
            public float m_criticalDamagePercent = 1.5f;
            public float m_matchGlimTypeDamagePercent = 1.1f;

            public float criticalChancePercent => m_criticalChancePercent;
            public float criticalDamagePercent => m_criticalDamagePercent;
            public float matchGlimTypeDamagePercent => m_matchGlimTypeDamagePercent;
        }

        public sealed class Production
        {
            public Spawn m_spawn = new();

            public Spawn spawn => m_spawn;
        }

        /// <summary>The camera's way to new enemies and back.</summary>
        public sealed class Spawn
        {
            /// <summary>
            /// Four separate objects, so changing the time or easing of one leaves the other three
            /// as they are.
            /// </summary>
            public ProductionCommon m_cameraMoveStart = new();
            public ProductionCommon m_cameraMoveEnd = new();
            public ProductionCommon m_cameraZoomStart = new();
            public ProductionCommon m_cameraZoomEnd = new();
            public float m_cameraZoomDistanceRatio = 1.5f;
            public float m_waitSecond = 0.5f;

            public ProductionCommon cameraMoveStart => m_cameraMoveStart;
            public ProductionCommon cameraMoveEnd => m_cameraMoveEnd;
            public ProductionCommon cameraZoomStart => m_cameraZoomStart;
            public ProductionCommon cameraZoomEnd => m_cameraZoomEnd;
            /// <summary>
            /// The spelling differs from that of the field, so search for both when tracing who
            /// uses the ratio.
            /// </summary>
            public float camearaZoomDistanceRatio => m_cameraZoomDistanceRatio;
            public float waitSecond => m_waitSecond;
        }

        public sealed class Team
        {
            public float m_backStepSecond;
            public int m_autoSkillUniqueProb; // percent

            public float backStepSecond => m_backStepSecond;
            public int autoSkillUniqueProb => m_autoSkillUniqueProb;
        }
    }

    /// <summary>One movement of a production.</summary>
    public sealed class ProductionCommon
    {
        /// <summary>
        /// Starts at 0 seconds, with linear easing, until a value is set.
        /// </summary>
        public float m_second;
        public EasingType m_easing = EasingType.linear;

        public float second => m_second;
        public EasingType easing => m_easing;
    }
}
