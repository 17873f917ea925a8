namespace Content.Balance;

using Content.Sound;
using Content.Text;
using Kelvo.Glimble;

/// <summary>What a line of the species table names has to be known to the game's code and to the balance. All faults are told at once.</summary>
internal static class SpeciesCheck
{
    /// <exception cref="AggregateException">Something is unknown. Whatever is worked out from the table relies on it.</exception>
    public static void Run(CreatureBalance balance, ContentBuild build)
    {
        var faults = new List<ContentException>();
        var voices = build.Rows<Voice>(Voices.VOICES).Select(voice => voice.build).ToList();
        foreach (var (before, row) in balance.creatures.Index())
        {
            if (row.number != before + 1)
                Add(row, $"{row.name} is number {row.number} in the place of {before + 1}. The lines are in the order of their numbers, without gaps.");
            else if (!Enum.TryParse<MonsterNo>(row.name, out var known) || (int)known != row.number)
                Add(row, $"The code knows no species {row.number} called {row.name}. Add it to src/Game/Core/Ids/MonsterNo.cs, and let Max follow it.");
            foreach (var next in row.next.Where(next => !Array.Exists(balance.creatures, other => other.name == next)))
                Add(row, $"{row.name} grows into '{next}', but there is no such species. Correct the name or add it.");
            Need(row, "home", row.home, balance.homes.SelectMany(home => home.names));
            Need(row, "role", row.role, balance.roles.Select(role => role.name));
            Need(row, "rarity", row.rarity, balance.rarities.Select(rarity => rarity.name));
            Need(row, "body_plan", row.body_plan, voices);
            Need(row, "colour_group", row.colour_group, BalancedSpecies.colours.Keys);
        }
        if (faults.Count > 0)
            throw new AggregateException(faults);

        void Need(SpeciesRow row, string column, string name, IEnumerable<string> all)
        {
            if (!all.Contains(name))
                Add(row, $"'{name}' is no {column}. There are {string.Join(", ", all)}.");
        }

        void Add(SpeciesRow row, string text) => faults.Add(new(build.PlaceOf(row), "Species", text));
    }
}
