namespace Kelvo.KvAnimator.ControllerParameter;

/// <summary>The controller that all creatures share. Its other states and triggers are called only by <see cref="Glimble.GlimbleAnimationComponent"/>.</summary>
public static class M_base
{
    public const int LAYER_BASE_LAYER = 0;
    public const int LAYER_UNIQ_LAYER = 1;

    /// <summary>What happens to the skin: hit, worn out, growing up.</summary>
    public const int LAYER_MATERIAL_LAYER = 2;

    public static readonly int PARAMETER_SPEED = Crc32.Of("SPEED");
    public static readonly int PARAMETER_ISDEAD = Crc32.Of("ISDEAD");
}

/// <summary>The controller of the rings under a team.</summary>
public static class Base_glimring
{
    public static readonly int PARAMETER_ISCHARGE = Crc32.Of("ISCHARGE");
    public static readonly int STATE_HASH_CHARGE = Crc32.Of("CHARGE");
}

/// <summary>The controller of Brim at the end of the story.</summary>
public static class Drone
{
    public static readonly int STATE_HASH_DRONE_WAKEUP = Crc32.Of("DRONE_WAKEUP");
}

/// <summary>The controller of the cloth between the places of the staff roll.</summary>
public static class Wipe_endroll
{
    public static readonly int STATE_HASH_WIPE_ENDROLL_IN = Crc32.Of("In");
    public static readonly int STATE_HASH_WIPE_ENDROLL_OUT = Crc32.Of("Out");
}
