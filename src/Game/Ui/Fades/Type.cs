namespace Kelvo.Fade;

/// <summary>How the screen is covered between two scenes.</summary>
public enum Type
{
    /// <summary>A colour that comes and goes.</summary>
    Alpha,

    Wipe, Wipe_M, Wipe_S, Wipe_Title, Wipe_Achievement, Wipe_Shop, Wipe_Option, Wipe_Tokkun, Wipe_Glimble,
    Wipe_Achievement_End, Wipe_Shop_End, Wipe_Option_End, Wipe_Tokkun_End, Wipe_Glimble_End, Max,
}
