namespace Kelvo.Battle.Character;

public sealed partial class CharacterComponent
{
    /// <summary>What a controller says about a new body.</summary>
    public sealed class Description
    {
        public required CommonDescription common;

        /// <summary>The body keeps it and changes its life. Its stones have been applied.</summary>
        public required Parameter parameter;

        /// <summary>May come later.</summary>
        public RootNode? btRootNode;

        public required AIStatus aiStatus;
        public required CharacterSettingParameter characterSettingParameter;

        /// <summary>In place of the usual gauge.</summary>
        public Template? usePrefabGauge;

        /// <summary>It dies without a motion.</summary>
        public bool isIgnoreDeadMotion;

        /// <summary>Its gauge stays.</summary>
        public bool isIgnoreHPGaugeOut;

        /// <summary>What would kill it leaves one point of life.</summary>
        public bool isIgnoreDead;
    }

    /// <summary>What all bodies of a battle share.</summary>
    public sealed class CommonDescription
    {
        /// <summary>What is fought, the tables of this battle, and what was gathered.</summary>
        public required BattleInput input;

        public required MiscData.Battle settings;
        public required EffectDataSet effects;
        public required SaveData save;
        public required GlimbleDataManager glimbleDataManager;
        public required GlimbleObjectFactory glimbleObjectFactory;
        public required ConditionDataSet glimbleConditionDataSet;
        public required ConditionTypeDataSet glimbleConditionTypeDataSet;
        public required ConditionParameter glimbleConditionParameter;

        /// <summary>By condition type.</summary>
        public List<Sprite?> glimbleConditionSprites = [];
        public Dictionary<ConditionType, Sprite?> glimbleConditionLSizeSprites = [];

        // One of each for a battle: they read every skill once.
        public required SkillDataManager skillDataManager;
        public SkillCommandFactory skillCommandFactory = new();

        public required PotentialCalculator potentialCalculator;
        public required PotentialDataManager potentialDataManager;

        public Template? prefabGauge;
        public Template? prefabGaugeSelf;
        public Template? prefabGaugeBoss;

        /// <summary>The player's book of creatures.</summary>
        public GlimbleMemory? glimbleMemory;
    }
}
