/*
 * Holds the game's tuning numbers as one tree: the data asset owns one object for each feature,
 * and most of these pair public fields, which take the data, with getters for the readers. The
 * getters hand out the very same objects and arrays, not copies, so a write through one of them
 * shows up for all readers. Nearly all groups only store their numbers and leave the arithmetic to
 * whoever reads them. Logic sits in the name limits, which depend on the language, and in the
 * training ratios, which depend on a rate.
 */
namespace Kelvo.Misc;

/// <summary>
/// The loose numbers of the whole game, in a group for each feature: prices, limits, intervals, colours and places.
/// Read once at the start and never changed. What content/resident/MiscData.yaml says counts; the values here hold for what it leaves out.
/// </summary>
public sealed partial class MiscData : DataAsset
{
    /// <summary>
    /// Every group starts as an object of its own, so a reader can go through a group that the data
    /// leaves out. It then finds the starting values written below: 5 for the battery's maximum,
    /// but 0 for a number without one, such as a shop price.
    /// </summary>
    public FriendlyShop m_friendlyShop = new();
    public Tips m_tips = new();
    public Cooking m_cooking = new();
    public StageLevel m_stageLevel = new();
    public Trade m_trade = new();
    public CharmCustom m_charmCustom = new();
    public StoneCustom m_stoneCustom = new();
    public InputSettingDataSet m_inputSettingDataSet = new();
    public Battle m_battle = new();
    public Battery m_battery = new();
    public FsGiftTicket m_fsGiftTicket = new();
    public CharacterStorage m_characterStorage = new();
    public PotentialStorage m_potentialStorage = new();
    public OpenCooking m_openCooking = new();
    public ChallengeDungeon m_challengeDungeon = new();
    public Potential m_potential = new();
    public StageDropItem m_stageDropItem = new();
    public SpecialTraining m_specialTraining = new();
    public VisitGlimblePosition m_visitGlimblePosition = new();
    public BaseCampHowTo m_baseCampHowTo = new();
    public WorldMapHowTo m_worldMapHowTo = new();
    public WorldMapDropItemColor m_worldMapDropItemColor = new();
    public Achievement m_achievement = new();
    public Fade m_fade = new();
    public GlimbleStatus m_glimbleStatus = new();
    public StageCommon m_stageCommon = new();

    public FriendlyShop friendlyShop => m_friendlyShop;
    public Tips tips => m_tips;
    public Cooking cooking => m_cooking;
    public StageLevel stageLevel => m_stageLevel;
    public Trade trade => m_trade;
    public CharmCustom charmCustom => m_charmCustom;
    public StoneCustom stoneCustom => m_stoneCustom;
    public InputSettingDataSet inputSettingDataSet => m_inputSettingDataSet;
    public Battle battle => m_battle;
    public Battery battery => m_battery;
    public FsGiftTicket fsGiftTicket => m_fsGiftTicket;
    public CharacterStorage characterStorage => m_characterStorage;
    public PotentialStorage potentialStorage => m_potentialStorage;
    public OpenCooking openCooking => m_openCooking;
    public ChallengeDungeon challengeDungeon => m_challengeDungeon;
    public Potential potential => m_potential;
    public StageDropItem stageDropItem => m_stageDropItem;
    public SpecialTraining specialTraining => m_specialTraining;
    public VisitGlimblePosition visitGlimblePosition => m_visitGlimblePosition;
    public BaseCampHowTo baseCampHowTo => m_baseCampHowTo;
    public WorldMapHowTo worldMapHowTo => m_worldMapHowTo;
    public WorldMapDropItemColor worldMapDropItemColor => m_worldMapDropItemColor;
    public Achievement achievement => m_achievement;
    public Fade fade => m_fade;
    public GlimbleStatus glimbleStatus => m_glimbleStatus;
    public StageCommon stageCommon => m_stageCommon;

    /// <summary>Prices of the ticket shop, in gift tickets.</summary>
    public sealed class FriendlyShop
    {
        /// <summary>
        /// Nothing in this group has a starting value: a price or volume that the data leaves out
        /// is 0.
        /// </summary>
        public int m_ballStoragePrice;
        public int m_stoneStoragePrice;
        public int m_ballStorageAddVolume;
        public int m_stoneStorageAddVolume;
        public int m_premiumBallCount; // how many items make an offer the premium one

        public int ballStragePrice => m_ballStoragePrice;
        public int stoneStragePrice => m_stoneStoragePrice;
        public int ballStrageAddVolume => m_ballStorageAddVolume;
        public int stoneStrageAddVolume => m_stoneStorageAddVolume;
        public int premiumBallCount => m_premiumBallCount;
    }

    public sealed class Tips
    {
        public float m_wait; // seconds a loading tip stays

        public float wait => m_wait;
    }

    public sealed class Cooking
    {
        public int m_ticketCount;
        /// <summary>
        /// The product can be a fraction, and no rounding happens here: 0.5 with 3 stages to wait
        /// gives 1.5 tickets, which the reader has to turn into a whole number.
        /// </summary>
        public float m_ticketCoef; // gift tickets for each stage a pot still has to wait

        public int ticketCount => m_ticketCount;
        public float ticketCoef => m_ticketCoef;
    }

    /// <summary>Levels that dropped ingredients add to a stage.</summary>
    public sealed class StageLevel
    {
        public float m_Ratio;
        public float m_RankAddValue;
        public float m_ValuePow;
        public float m_addMax;
        public int m_defaultValue;
        public float m_pressLineFirst;
        public float m_changeValueInterval;
        /// <summary>
        /// Empty rather than null without data, so a loop over it simply does nothing; taking the
        /// first entry needs a look at the length. The entries stay in the order of the data, as
        /// nothing here sorts them.
        /// </summary>
        public ChangeValueParam[] m_changeValueParam = [];

        public float ratio => m_Ratio;
        public float rankAddValue => m_RankAddValue;
        public float valuePow => m_ValuePow;
        public float addMax => m_addMax;
        public int defaultValue => m_defaultValue;
        public float pressLineFirst => m_pressLineFirst;
        public float changeValueInterval => m_changeValueInterval;
        public ChangeValueParam[] changeValueParams => m_changeValueParam;
    }

    /// <summary>
    /// Nearly the same shape as StageLevel, but with fields of its own, so tuning one leaves the
    /// other alone. The limit differs in type too: a whole number here, a float there.
    /// </summary>
    public sealed class Trade
    {
        public int m_ValueMax;
        public float m_Ratio;
        public float m_RankAddValue;
        public float m_ValuePow;
        public int m_defaultValue;
        public float m_pressLineFirst;
        public float m_changeValueInterval;
        public ChangeValueParam[] m_changeValueParam = [];

        public int valueMax => m_ValueMax;
        public float ratio => m_Ratio;
        public float rankAddValue => m_RankAddValue;
        public float valuePow => m_ValuePow;
        public int defaultValue => m_defaultValue;
        public float pressLineFirst => m_pressLineFirst;
        public float changeValueInterval => m_changeValueInterval;
        public ChangeValueParam[] changeValueParams => m_changeValueParam;
    }

    /// <summary>
    /// One step that ties a press line to a change of value. StageLevel and Trade both use this
    /// type, so a field added or renamed here changes the data of both.
    /// </summary>
    public sealed class ChangeValueParam
    {
        public float m_changePressLine;
        public int m_changeValue;

        public float changePressLine => m_changePressLine;
        public int changeValue => m_changeValue;
    }

    public sealed class CharmCustom
    {
        /// <summary>
        /// Grows with the number of closed places: 0.25 gives 0.5 for two of them and reaches 1 at
        /// four. No cap is applied here.
        /// </summary>
        public float m_nonOpenNumFactor; // chance of opening a place, for each closed one
        public int m_openCost;
        public int m_moveCost;
        public int m_forgetCost;

        public float nonOpenNumFactor => m_nonOpenNumFactor;
        public int openCost => m_openCost;
        public int moveCost => m_moveCost;
        public int forgetCost => m_forgetCost;
    }

    public sealed class StoneCustom
    {
        /// <summary>
        /// The division makes the result smaller for higher ranks: 0.6 gives 0.6 at rank 1 and 0.2
        /// at rank 3. The rank must be above 0 for a finite result.
        /// </summary>
        public float m_nonOpenFactor; // divided by the stone's rank
        public float m_rankFactor;
        public int m_changeCost;
        public int m_addCost;
        public int m_removeCost;

        public float nonOpenFactor => m_nonOpenFactor;
        public float rankFactor => m_rankFactor;
        public int changeCost => m_changeCost;
        public int addCost => m_addCost;
        public int removeCost => m_removeCost;
    }

    public sealed class InputSettingDataSet
    {
        public InputSettingData m_glimbleNameData = new();
        public InputSettingData m_playerNameData = new();

        public enum Type { GlimbleName, PlayerName }

        /// <summary>
        /// Returns the shared object itself. A value outside the two names gives null, and so would
        /// a new member of Type until it gets a line of its own here.
        /// </summary>
        public InputSettingData? GetData(Type type) => type switch
        {
            Type.GlimbleName => m_glimbleNameData,
            Type.PlayerName => m_playerNameData,
            _ => null,
        };

        public sealed class InputSettingData
        {
            /// <summary>
            /// The limit for the languages with wide characters; all others get twice as much. A 6
            /// means 6 characters in Japanese and 12 in English, so raising it by 1 raises the
            /// English limit by 2.
            /// </summary>
            public int m_characterLimit;

            /// <summary>Languages with wide characters get by with half as many.</summary>
            public int GetCharacterLimit(Language language) =>
                language is Language.Japanese or Language.Korea or Language.ChineseSimplified or Language.ChineseTraditional
                    ? m_characterLimit : m_characterLimit * 2;
        }
    }

    /// <summary>The charge that expeditions use up.</summary>
    public sealed class Battery
    {
        /// <summary>
        /// With the starting values, an empty battery takes 5 times 30, or 150 minutes, to fill up.
        /// </summary>
        public int m_recoverIntervalMinute = 30; // for one point
        public int m_batteryMax = 5; // before the bonuses of goods
        public int m_batteryMin;
        public int m_giftTicketNum = 5; // price of a full charge
        /// <summary>
        /// Has to stay above the full charge including the bonuses, or rewards have no room left:
        /// 99 against a plain maximum of 5 leaves 94 points.
        /// </summary>
        public int m_batterySaveMax = 99; // rewards may charge beyond the full charge, up to here

        public int recoverIntervalMinute => m_recoverIntervalMinute;
        public int batteryMax => m_batteryMax;
        public int batteryMin => m_batteryMin;
        public int giftTicketNum => m_giftTicketNum;
        public int batterySaveMax => m_batterySaveMax;
    }

    public sealed class FsGiftTicket
    {
        /// <summary>
        /// Shorter than a day on purpose of the count: after 18 hours the interval is over, so
        /// coming back at the same time the next day, or up to six hours earlier, is enough.
        /// </summary>
        public int m_oneDayIntervalHour = 18;
        /// <summary>
        /// Upper bound for the tickets, with m_min, which starts at 0, as the lower one. Both are
        /// only stored here; keeping a count between them is up to the code that changes it.
        /// </summary>
        public int m_max = 99999;
        public int m_min;
        public int m_baseValue; // daily tickets before the bonuses of goods

        public int oneDayIntervalHour => m_oneDayIntervalHour;
        public int max => m_max;
        public int min => m_min;
        public int basevalue => m_baseValue;
    }

    /// <summary>How much fits in, and by how much an extension adds to it.</summary>
    public abstract class Storage
    {
        /// <summary>
        /// The three numbers belong together: from 50, in steps of 50, it takes 7 extensions to
        /// reach 400. If the step does not divide the distance evenly, the last extension would go
        /// past the maximum: with steps of 100, the fourth one leads to 450.
        /// </summary>
        public int m_maxCapacity = 400;
        public int m_defaultCapacity = 50;
        public int m_addCapacity = 50;

        public int maxCapacity => m_maxCapacity;
        public int defaultCapacity => m_defaultCapacity;
        public int addCapacity => m_addCapacity;
    }

    /// <summary>
    /// Adds nothing to Storage, but as a type of its own it lets the data give characters other
    /// numbers than potentials. A change to the starting values in Storage reaches both.
    /// </summary>
    public sealed class CharacterStorage : Storage;

    public sealed class PotentialStorage : Storage;

    /// <summary>What a new save can cook with.</summary>
    public sealed class OpenCooking
    {
        public DungeonID m_dungeonID;
        public int m_stageNum;
        /// <summary>
        /// This list and the next two start empty, so without data a new save has no pot, recipe or
        /// volume open.
        /// </summary>
        public int[] m_firstOpenPotID = [];
        public int[] m_firstOpenRecipeID = [];
        public int[] m_firstOpenVolumeID = [];

        public DungeonID dungeonID => m_dungeonID;
        public int stageNum => m_stageNum;
        public int[] firstOpenPotID => m_firstOpenPotID;
        public int[] firstOpenRecipeID => m_firstOpenRecipeID;
        public int[] firstOpenVolumeID => m_firstOpenVolumeID;
    }

    public sealed class ChallengeDungeon
    {
        public int m_intervalHour = 22;

        public int intervalHour => m_intervalHour;
    }

    public sealed class Potential
    {
        public StoneGraphic m_stoneGraphic = new();

        public StoneGraphic stoneGraphic => m_stoneGraphic;

        /// <summary>How many thresholds a stone has reached picks its picture.</summary>
        public sealed class StoneGraphic
        {
            /// <summary>
            /// Three thresholds tell four cases apart, since a stone may have reached none of them.
            /// With 2, 4 and 6, a rank of 1 counts 0, a rank of 4 counts 2 and a rank of 9 counts
            /// 3. There must be one picture more than thresholds.
            /// </summary>
            public int[] m_rankThresholds = [];
            public int[] m_rarityThresholds = [];

            public int[] rankThresholds => m_rankThresholds;
            public int[] rarityThresholds => m_rarityThresholds;
        }
    }

    public sealed class StageDropItem
    {
        public int m_maxWeight = 6;

        public int maxWeight => m_maxWeight;
    }

    /// <summary>What supporters are worth in training.</summary>
    public sealed class SpecialTraining
    {
        public Exp m_exp = new();
        public Skill m_skill = new();

        public Exp exp => m_exp;
        public Skill skill => m_skill;

        public sealed class Exp
        {
            public float typeRatio;
            public float groupRatio;
            public float[] lowestExpRatios = [];

            /// <summary>
            /// Uses the rate as an index from 0. With ratios 0.1, 0.2 and 0.3, rate 1 gives 0.2,
            /// and rate 7 is cut to index 2 and gives 0.3. Needs at least one ratio and no negative
            /// rate, as an index of -1 throws.
            /// </summary>
            public float GetLowestExpRatio(int glimbleRate) => AtRate(lowestExpRatios, glimbleRate);
        }

        public sealed class Skill
        {
            public float typeRatio;
            public float groupRatio;
            public float learnCountRatio;
            public float[] lowestLearnRatios = [];

            /// <summary>
            /// Works like GetLowestExpRatio but on its own list, which may have another length and
            /// so another rate from which the last ratio holds.
            /// </summary>
            public float GetLowestLearnRatio(int glimbleRate) => AtRate(lowestLearnRatios, glimbleRate);
        }

        // Rates past the end count like the last one.
        private static float AtRate(float[] ratios, int glimbleRate) => ratios[Math.Min(glimbleRate, ratios.Length - 1)];
    }

    /// <summary>Where visitors stand at the camp.</summary>
    public sealed class VisitGlimblePosition
    {
        public Cooking m_cooking = new();
        public Time m_time = new();
        public Tutorial m_tutorial = new();
        public DLC m_dlc = new();

        public Cooking cooking => m_cooking;
        public Time time => m_time;
        public Tutorial tutorial => m_tutorial;
        public DLC dlc => m_dlc;

        /// <summary>
        /// Within VisitGlimblePosition the plain name Cooking means this class and hides the group
        /// of pot tickets that MiscData also calls Cooking.
        /// </summary>
        public sealed class Cooking
        {
            public CookingGroup[] cookingGroups = [new(), new(), new(), new()]; // one for each pot
        }

        public sealed class CookingGroup
        {
            /// <summary>
            /// Three places for each pot, so the four groups make twelve in all, each an object of
            /// its own.
            /// </summary>
            public Point[] points = [new(), new(), new()];
        }

        public sealed class Time
        {
            public Point[] points = [new()];
        }

        public sealed class Tutorial
        {
            public Point[] points = [new(), new()];
        }

        public sealed class DLC
        {
            public Point[] points = [new(), new(), new(), new(), new()];
        }

        /// <summary>
        /// A class, so whoever takes a point shares it: moving it would move it for all later
        /// readers.
        /// </summary>
        public sealed class Point
        {
            public Vector3 position;
            /// <summary>
            /// Set explicitly because a quaternion left at its default has four zeros, which is no
            /// rotation at all.
            /// </summary>
            public Quaternion rotation = Quaternion.Identity;
        }
    }

    /// <summary>When the camp explains something new.</summary>
    public sealed class BaseCampHowTo
    {
        /// <summary>
        /// The count must exceed this number: with 3, the fourth open stage is the first that is
        /// enough.
        /// </summary>
        public int timeVisitStageNum = 3; // more stages than these open in the first dungeon
        public Work recipeWork = Work.Dungeon00_00; // this dungeon cleared
        public int cookingRateNum = 1; // this pot volume open

        public int TimeVisitStageNum => timeVisitStageNum;
        public Work RecipeWork => recipeWork;
        public int CookingRateNum => cookingRateNum;
    }

    public sealed class WorldMapHowTo
    {
        public Work extraStageWork = Work.Dungeon00_10;

        public Work ExtraStageWork => extraStageWork;
    }

    public sealed class WorldMapDropItemColor
    {
        public Color redItem = new(1, 0, 0);
        public Color blueItem = new(0, 0, 1);
        /// <summary>
        /// Not the plain sum of red and green: green is slightly below 1 and there is a trace of
        /// blue, so a comparison with (1, 1, 0) fails.
        /// </summary>
        public Color yellowItem = new(1, 0.92156863f, 0.015686275f);
        public Color grayItem = new(0.5f, 0.5f, 0.5f);

        public Color RedItem => redItem;
        public Color BlueItem => blueItem;
        public Color YellowItem => yellowItem;
        public Color GrayItem => grayItem;
    }

    public sealed class Achievement
    {
        public float m_receiveWaitSecond; // how long the dialog of a received reward stays

        public float receiveWaitSecond => m_receiveWaitSecond;
    }

    public sealed class Fade
    {
        /// <summary>
        /// Unlike the item colours of the world map, these have no starting value: without data
        /// both are the default of Color, and the fade takes 0 seconds.
        /// </summary>
        public Color m_defaultColorStart;
        public Color m_defaultColorEnd;
        public float m_defaultSecond;

        public Color defaultColorStart => m_defaultColorStart;
        public Color defaultColorEnd => m_defaultColorEnd;
        public float defaultSecond => m_defaultSecond;
    }

    public sealed class GlimbleStatus
    {
        public Color m_evolveMulColor;

        public Color evolveMulColor => m_evolveMulColor;
    }

    public sealed class StageCommon
    {
        /// <summary>
        /// The position in the list is the id, so it needs an entry for each id up to the highest
        /// in use: ids up to 3 need four colours. An entry put in the middle shifts the colours of
        /// all later dungeons.
        /// </summary>
        public Color[] m_dungeonColor = []; // by dungeon id

        public Color[] dungeonColor => m_dungeonColor;
    }
}
