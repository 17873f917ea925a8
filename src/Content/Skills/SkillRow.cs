namespace Content.Skills;

using Kelvo.Glimble;

/// <summary>A line of the skill table: what is weighed against other skills. How the skill runs stands in its own text.</summary>
public sealed class SkillRow
{
    public int id;
    public string name = "";
    public Type element;

    /// <summary>The pattern that the skill follows.</summary>
    public string like = "";

    /// <summary>How far it reaches, from the edge of one body to that of the other.</summary>
    public float reach;

    /// <summary>The share of the user's attack that a hit deals.</summary>
    public float power;

    /// <summary>How many such hits one target takes from where the skill is usually used.</summary>
    public int hits = 1;

    /// <summary>Seconds until the next skill.</summary>
    public float rest;

    /// <summary>The picture on the skill's button.</summary>
    public string icon = "";

    /// <summary>The name of the skill's file, and in code.</summary>
    public string path => SkillPath.Of(name);
}
