namespace Kelvo.Save;

/// <summary>A point in time, in the local time of the device.</summary>
public sealed class TimeParameter : ICheckedRecord
{
    [Key(0)] public long ticks { get; set; }

    public DateTime GetTime() => new(ticks);
    public void SetTime(DateTime time) => ticks = time.Ticks;

    string? ICheckedRecord.FindFault() => FindFault(ticks);

    internal static string? FindFault(long ticks) =>
        ticks >= DateTime.MinValue.Ticks && ticks <= DateTime.MaxValue.Ticks ? null : $"{ticks} is no point in time";
}
