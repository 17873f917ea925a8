namespace Content.Balance;

using Engine;
using Kelvo.Glimble;

/// <summary>"creatures: species.csv" with the balance: the tables of all species, worked out from a few numbers for everybody.</summary>
[Kind("creatures")]
internal sealed class CreaturesKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build)
    {
        var balance = CreatureBalance.Read(build);
        var species = balance.creatures.Select(row => new BalancedSpecies(balance, row)).ToList();

        Add("GlimbleDataSet", new GlimbleDataSet { m_datas = [new(), .. species.Select(one => build.Mark(one.CreateData(), build.PlaceOf(one.row)))] });
        Add("BingoDataSet", new BingoDataSet { m_datas = [.. species.Select(one => one.CreateBonuses())] });
        Add("EvolveDataSet", new EvolutionDataSet { m_datas = [.. species.Where(one => one.row.next.Length > 0).Select(one => one.CreateEvolution())] });
        Add("EvolveGroupDataSet", CreateGroups(balance));
        Add("GlimbleTypeAffinityData", CreateAffinities(balance));
        Add("PotentialGrowDataSet", new PotentialGrowDataSet { m_datas = PerLevel(level => new PotentialGrowData { m_progresses = CreateProgresses(balance, level) }) });
        Add("TrainingExpDataSet", new TrainingExpDataSet { m_datas = PerLevel(level => new TrainingExpData { m_exps = PerRate(rate => (int)(GetExp(level) * (balance.training.exp + balance.training.expPerRate * rate))) }) });
        Add("TrainingSkillDataSet", new TrainingSkillDataSet { m_datas = PerLevel(level => new TrainingSkillData { m_ratio = PerRate(rate => balance.training.idea + balance.training.ideaPerLevel * level + balance.training.ideaPerRate * rate) }) });
        CheckSkills(balance, species, build, new(file.path));
        Console.Write(BalanceReport.Create(species));

        void Add(string name, DataAsset table) => build.AddTable(file.bundle, name, table);
    }

    private static void CheckSkills(CreatureBalance balance, List<BalancedSpecies> species, ContentBuild build, Place place)
    {
        var learnt = species.SelectMany(one => one.CreateData().m_skillIDs).Select(skill => (int)skill).ToHashSet();
        var missed = balance.skills.Select(skill => skill.id).Where(id => !learnt.Contains(id)).ToList();
        if (missed.Count > 0 && !build.hasErrors) // a wrong element leaves its skills to nobody
            build.Error(place, "NeverLearnt", $"Nobody learns {string.Join(", ", missed)}. Change the tastes for their kinds.");
    }

    private static T[] PerLevel<T>(Func<int, T> create) => [.. Enumerable.Range(Constants.LevelMin, Constants.LevelMax).Select(create)];

    private static T[] PerRate<T>(Func<int, T> create) => [.. Enumerable.Range(0, BalancedSpecies.RATES).Select(create)];

    /// <summary>What a creature of the level has just needed; the last level counts like the one before.</summary>
    private static int GetExp(int level) => ExpCalculator.CalculateNextExp(Math.Min(level, Constants.LevelMax - 1));

    private static EvolutionGroupDataSet CreateGroups(CreatureBalance balance)
    {
        var families = balance.creatures.Select(row => row.family).Distinct().ToList();
        return new() { m_monsterGroupIDs = [.. balance.creatures.Select(row => families.IndexOf(row.family))] };
    }

    private static TypeAffinityData CreateAffinities(CreatureBalance balance)
    {
        var beats = balance.elements.ToDictionary(row => row.element, row => row.beats);
        return new()
        {
            m_table = [.. AllTypes().SelectMany(defender => AllTypes().Select(attacker =>
                beats[attacker].Contains(defender) ? TypeAboutAffinity.Advantage
                : beats[defender].Contains(attacker) ? TypeAboutAffinity.Disadvantage
                : TypeAboutAffinity.Normal))],
            m_percents = [0, balance.weak, 0, balance.strong],
        };

        static IEnumerable<Type> AllTypes() => Enum.GetValues<Type>().Where(type => type != Type.None);
    }

    private static float[] CreateProgresses(CreatureBalance balance, int level) =>
        [.. Enum.GetValues<GrowType>().Select(type => balance.patches.Single(patch => patch.grows == type).GetPlaces(level))];
}
