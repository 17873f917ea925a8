namespace Kelvo.Save;

/// <summary>A point in time, in the local time of the device.</summary>
public sealed class TimeParameter
{
    [Key(0)] public long ticks { get; set; }

    public DateTime GetTime() => new(ticks);
    public void SetTime(DateTime time) => ticks = time.Ticks;
}
