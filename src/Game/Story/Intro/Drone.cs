namespace Kelvo.Intro;

/// <summary>What Brim does in the opening.</summary>
public static class Drone
{
    public static readonly int STATE_HASH_DRONE_START = Crc32.Of("drone_start");
    public static readonly int STATE_HASH_DRONE_WAKEUP = Crc32.Of("drone_wakeup");
    public static readonly int STATE_HASH_DRONE_FLY = Crc32.Of("drone_fly");
}
