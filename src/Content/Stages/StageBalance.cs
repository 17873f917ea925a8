namespace Content.Stages;

using Kelvo.Battle;
using Kelvo.Battle.AI;
using Kelvo.Battle.Field;
using Kelvo.Glimble;
using Kelvo.Sound;
using Kelvo.Stage;
using DropType = Kelvo.Battle.Drop.EnemyType;

/// <summary>The numbers of content/datas_stage/stages.yaml.</summary>
public sealed class StageBalance
{
    public Place[] stages = [];
    public Growth[] stones = [];
    public Growth[] power = [];
    public float[] stagePower = []; // of the stages of a place, the last with its boss
    public Growth largeWaves = new(); // places from this level on send some, and it takes so much more to win there
    public Strength ordinary = new();
    public Strength boss = new();
    public float company; // those who come with a boss or before it, beside others of their place
    public int[] grownFrom = [];
    public Knowledge[] skills = [];
    public Role[] roles = [];
    public Rarity[] rarities = [];
    public Looks looks = new();
    public EnemySpawnObject.SpawnMode[] entrances = []; // of waves with several groups, in turn
    public EnemySpawnObject.SpawnMode[] bossEntrances = []; // of bosses, by their place, in turn

    /// <summary>A row of places.csv: a dungeon, who lives there and where it leads.</summary>
    public sealed class Place
    {
        public DungeonID dungeon;
        public string home = ""; // as the species table calls it; empty for the one that borrows from all others
        public int[] levels = []; // of its stages
        public MonsterNo[] boss = []; // the last one waits in the last stage
        public MonsterNo[] company = []; // who comes with the boss, if not anybody from here
        public float bossSize; // if it is unlike that of other bosses
        // Beside other bosses: its skills and its company are worth more or less. Strong blows can be stepped back from, a long life can't.
        public float bossLife;
        public float bossAttack;
        public int[] bossStones = []; // its own, beside those of all bosses
        public float strength; // of the others here: some species fight better or worse than their numbers
        public int seconds;
        public int drops; // row of the ingredients that are common here: a colour of the dish that draws whom the place favours
        public string chips = ""; // the set of chips that its fields are made of
        public EventID music;
        public EventID bossMusic;
    }

    public sealed class Growth
    {
        public int level;
        public float factor;
    }

    public sealed class Strength
    {
        public float life;
        public float attack;
        public float size;
        public int[] stones = []; // of enemy_stones.csv
        public int[] skillStones = []; // beside each of its skills
    }

    public sealed class Knowledge
    {
        public int level;
        public int num;
        public int tier; // the highest of them
    }

    public sealed class Role
    {
        public string name = "";
        public EnemySpawnPoint.Type group;
        public EnemyType temper;
        public int[] stones = [];
    }

    public sealed class Rarity
    {
        public string name = "";
        public int weight;
        public DropType drops;
        public bool runs;
        public int from; // this stage level on
    }

    public sealed class Looks
    {
        public int places;
        public int num;
        public float weight;
        public float again; // how likely the look of last time is, beside the others
    }
}
