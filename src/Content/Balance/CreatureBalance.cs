namespace Content.Balance;

using Kelvo.Glimble;
using Kelvo.Potential;
using Limits = Kelvo.Glimble.Constants;

/// <summary>The file content/datas_glimble/creatures.yaml, in which every field is explained.</summary>
public sealed class CreatureBalance
{
    private const string FILE = "datas_glimble/creatures.yaml";

    public SpeciesRow[] creatures = [];
    public Growth hp = new();
    public Growth attack = new();
    public float sturdyWhenLarge;
    public Form[] forms = [];
    public float leastGrowth;
    public Home[] homes = [];
    public int firstFriends;
    public Rarity[] rarities = [];
    public Role[] roles = [];
    public Patch[] patches = [];
    public Training training = new();
    public RowBonus[] bonuses = [];
    public Element[] elements = [];
    public float strong;
    public float weak;
    public LearnableSkill[] skills = [];
    public SkillTaste[] tastes = [];

    public static CreatureBalance Read(ContentBuild build)
    {
        var balance = build.Tree<CreatureBalance>(FILE);
        SpeciesCheck.Run(balance, build);
        return balance;
    }

    public sealed class Growth
    {
        public float birth;
        public float level;
    }

    public sealed class Form
    {
        public string name = "";
        public float strength;
        public int level;
        public float visits;
        public int rate;
    }

    public sealed class Home
    {
        public int level;
        public string[] names = [];
    }

    public sealed class Rarity
    {
        public string name = "";
        public float strength;
        public int visits;
        public int dishes;
        public int feast;
        public int cookTable;
        public int rate;
    }

    public sealed class Role
    {
        public string name = "";
        public float hp;
        public float attack;
        public byte melee;
        public GrowType grows;
        public int attackPlaces;
        public int hpPlaces;
        public int anyPlaces;
    }

    public sealed class Patch
    {
        public GrowType grows;
        public int first;
        public int full;
        public float bend;

        /// <returns>How many are open at that level, and as a fraction the way to the next one.</returns>
        public float GetPlaces(int level) => first + (Limits.PotentialSlotMax - first) * MathF.Pow(MathF.Min(1, (level - 1f) / (full - 1)), bend);
    }

    public sealed class Training
    {
        public float exp;
        public float expPerRate;
        public float idea;
        public float ideaPerLevel;
        public float ideaPerRate;
    }

    public sealed class RowBonus
    {
        public string role = "";
        public int row;
        public CommandID property;
        public float value;
        public int weight;
    }

    public sealed class Element
    {
        public Type element;
        public Type[] beats = [];
    }

    public sealed class LearnableSkill
    {
        public int id;
        public Type element;
        public string kind = "";
        public int tier;

        /// <summary>The only species that learns it.</summary>
        public string only = "";
    }

    public sealed class SkillTaste
    {
        public string kind = "";
        public int tank;
        public int brawler;
        public int shooter;
        public int helper;
        public int runner;

        public int Of(string role) => role switch
        {
            "tank" => tank,
            "brawler" => brawler,
            "shooter" => shooter,
            "helper" => helper,
            _ => runner,
        };
    }
}
