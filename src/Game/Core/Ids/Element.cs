namespace Kelvo.Glimble;

/// <summary>What a creature or a skill is made of. No creature carries Soot.</summary>
public enum Type
{
    Wool, Ember, Rain, Song, Grain, Bark, Leaf, Dusk, Stone, Spice, Breeze, Zest, Brass, Sugar, Tide, Frost, Soot, Petal,
    None,
}
