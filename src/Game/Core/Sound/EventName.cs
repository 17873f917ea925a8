namespace Kelvo.Sound;

/// <summary>How a sound's name becomes its number.</summary>
public static class EventName
{
    /// <summary>The 32-bit FNV-1 hash of the name in lower case.</summary>
    public static EventID GetID(string name)
    {
        var hash = 2166136261u;
        foreach (var letter in name)
            hash = unchecked(hash * 16777619) ^ char.ToLowerInvariant(letter);
        return (EventID)hash;
    }
}
