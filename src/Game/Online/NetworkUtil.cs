namespace Kelvo.Network;

using Engine;

public static class NetworkUtil
{
    public static readonly DateTime UNIX_EPOCH = DateTime.UnixEpoch;

    /// <summary>In the player's time zone.</summary>
    public static DateTime UnixTimeToDateTime(long i_UnixMsec) =>
        TimeZoneInfo.ConvertTimeFromUtc(UNIX_EPOCH.AddMilliseconds(i_UnixMsec), TimeZoneInfo.Local);

    /// <summary>For a new device: 32 hexadecimal digits.</summary>
    public static string GenerateUUID() => Guid.NewGuid().ToString("N");

    /// <summary>Of today, as the server reads them: 202607.</summary>
    internal static int GetYearAndMonth() => Time.localClock.Year * 100 + Time.localClock.Month;
}
