namespace Engine.Sound;

/// <summary>Events are told apart by a number that follows from their name, so that tables and records can hold it.</summary>
public static class SoundId
{
    /// <summary>FNV-1 over the lower-case ASCII letters of the name.</summary>
    public static uint Of(string name)
    {
        var id = 2166136261;
        foreach (var letter in name)
            id = id * 16777619 ^ char.ToLowerInvariant(letter);
        return id;
    }
}
