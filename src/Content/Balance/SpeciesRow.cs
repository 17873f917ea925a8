namespace Content.Balance;

using Kelvo.Glimble;

/// <summary>A row of content/datas_glimble/species.csv. Everything else about a species is derived from it.</summary>
public sealed class SpeciesRow
{
    public int number;
    public string name = "";
    public string family = "";
    public int stage;

    /// <summary>Names with a / between them: more life, balance, more attack.</summary>
    public string evolves_into = "";

    public Type element_1;
    public Type element_2;
    public string colour_group = "";
    public string body_plan = "";
    public float size_m;
    public string idea = "";

    // Colours as RRGGBB: the usual ones and the rare ones.
    public string main = "";
    public string accent = "";
    public string main_rare = "";
    public string accent_rare = "";

    public string temper = "";
    public string home = "";
    public string role = "";
    public string rarity = "";

    public string[] next => evolves_into == "" ? [] : evolves_into.Split('/');

    /// <summary>How far it has grown: young, growing, grown, or single for one that never does.</summary>
    public string form => (stage, next.Length > 0) switch
    {
        (1, true) => "young",
        (1, false) => "single",
        (_, true) => "growing",
        _ => "grown",
    };
}
