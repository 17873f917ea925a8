namespace Kelvo.Tests.Play;

/// <summary>How somebody plays.</summary>
public enum Way
{
    /// <summary>Lets the team choose its skills, and takes over only where it has lost twice.</summary>
    Auto,

    /// <summary>Uses skills where they pay, and steps back from strong ones.</summary>
    Sense,

    /// <summary>The same, but never steps back.</summary>
    Still,

    /// <summary>
    /// Fights like <see cref="Sense"/>, but always fills the largest pot that can be paid, takes along whoever is strongest until that has
    /// failed twice somewhere, and looks at the awards only when nothing else is left to do.
    /// </summary>
    Greedy,
}

/// <summary>What has happened in one game, in numbers. Minutes count what was played, not what was waited for.</summary>
public sealed class Diary
{
    /// <param name="power">What the map tells.</param>
    /// <param name="team">Who was there, by the numbers that are theirs for life.</param>
    public sealed record Battle(double minute, DungeonID place, int stage, int level, int power, bool isNew, bool isWon, int seconds, double teamLevel, int teamPower, uint[] team, int steps);

    public sealed record Guest(double minute, int level, double teamLevel);
    public sealed record Dish(double minute, int size);
    public sealed record Training(double minute, int before, int after);

    public int seed { get; init; }
    public Way way { get; init; }
    public MonsterNo friend { get; set; }
    public uint friendId { get; set; }
    public List<Battle> battles { get; init; } = [];
    public List<Guest> guests { get; init; } = [];
    public List<Dish> dishes { get; init; } = [];
    public List<Training> trainings { get; init; } = [];

    /// <summary>The minutes at which somebody in the team has grown into somebody new.</summary>
    public List<double> growths { get; init; } = [];

    private readonly Dictionary<uint, ushort> m_species = [];

    public int CountDefeats(DungeonID? place) => battles.Count(battle => !battle.isWon && battle.place == place);

    /// <summary>Called before and after whatever may let them grow.</summary>
    public void Look(IEnumerable<SaveCharacterData> team, double minute)
    {
        foreach (var friend in team)
        {
            if (m_species.TryGetValue(friend.id, out var before) && before != friend.monsterNo)
                growths.Add(minute);
            m_species[friend.id] = friend.monsterNo;
        }
    }

    /// <summary>How often the battery was charged for tickets, and how often there were none and the player went away.</summary>
    public int charges { get; set; }
    public int waits { get; set; }

    /// <summary>Charges that awards have brought: those for cooking, and all others.</summary>
    public int chargesOfCooking { get; set; }
    public int chargesOfOthers { get; set; }

    public bool hasEnded { get; set; }

    /// <summary>Errors that the game has logged, and why it could not go on.</summary>
    public List<string> faults { get; init; } = [];
}
