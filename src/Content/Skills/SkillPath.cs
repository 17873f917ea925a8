namespace Content.Skills;

/// <summary>A skill's name without what neither file names nor code like: "Baker's Dozen" is BakersDozen.</summary>
public static class SkillPath
{
    public static string Of(string name) => string.Concat(name.Split(' ', '-').Where(word => word != "").Select(word => char.ToUpperInvariant(word[0]) + word[1..])).Replace("'", "");
}
