namespace Kelvo.Network;

public static class NetworkUtil
{
    public static readonly DateTime UNIX_EPOCH = DateTime.UnixEpoch;

    /// <summary>The beginning of the year 9999. No calendar knows later times, whatever a server tells.</summary>
    private const long LATEST = 253_370_764_800_000;

    /// <summary>In the player's time zone.</summary>
    public static DateTime UnixTimeToDateTime(long i_UnixMsec) =>
        TimeZoneInfo.ConvertTimeFromUtc(UNIX_EPOCH.AddMilliseconds(Math.Clamp(i_UnixMsec, 0, LATEST)), TimeZoneInfo.Local);

    /// <summary>For a new device: 32 hexadecimal digits.</summary>
    public static string GenerateUUID() => Guid.NewGuid().ToString("N");

    /// <summary>Of today, as the server reads them: 202607.</summary>
    internal static int GetYearAndMonth() => Time.localClock.Year * 100 + Time.localClock.Month;
}
