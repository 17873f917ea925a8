namespace Engine;

using System.Numerics;

/// <summary>
/// Sun, sky and haze of a place. The last one that was switched on holds for everything that is drawn; without any it is a
/// sunny morning. Colours may exceed 1.
/// </summary>
public sealed class Scenery : Component
{
    private static List<Scenery> enabled => Session.Get<List<Scenery>>();
    private static readonly Scenery s_morning = new();

    /// <summary>The light in which menus show creatures, wherever the player is.</summary>
    public static readonly Scenery studio = new() { sunDirection = new(.45f, .85f, .5f), hazeGrows = 0 };

    public static Scenery current => enabled.Count > 0 ? enabled[^1] : s_morning;

    /// <summary>Towards the sun.</summary>
    [Authored] public Vector3 sunDirection = new(-.45f, .85f, -.5f);

    [Authored] public Vector3 sun = new(1.02f, .90f, .74f);
    [Authored] public Vector3 sky = new(.50f, .60f, .82f);
    [Authored] public Vector3 ground = new(.42f, .36f, .30f);

    [Authored] public Vector3 haze = new(.62f, .78f, .90f);

    /// <summary>Distance at which the haze begins, and how much of what lies behind it is lost with each unit.</summary>
    [Authored] public float hazeBegins = 90, hazeGrows = .004f;

    [Authored] public Vector3 shallowWater = new(.16f, .62f, .62f);
    [Authored] public Vector3 deepWater = new(.035f, .24f, .46f);

    [Authored] public Vector3 foam = new(.93f, .96f, .98f);

    /// <summary>Colour of the picture from its upper to its lower edge where nothing is drawn.</summary>
    [Authored] public Color skyTop = new(.33f, .69f, .91f), skyBottom = new(.93f, .85f, .78f);

    /// <summary>Shine of bright places, darkness of the corners, strength of colours.</summary>
    [Authored] public float bloom = .5f, vignette = .22f, colorStrength = 1.04f;

    /// <summary>Trees and tents stay whole, even if somebody is behind them: nobody has to be found here.</summary>
    [Authored] public bool isSolid;

    protected internal override void OnEnabled() => enabled.Add(this);
    protected internal override void OnDisabled() => enabled.Remove(this);
}
