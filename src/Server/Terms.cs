namespace Server;

/// <summary>The terms of service.</summary>
/// <param name="version">Raised, it makes every player agree again; 0: there are none.</param>
/// <param name="url">The page that shows them.</param>
public sealed record Terms(int version, string url)
{
    /// <summary>Nobody can have agreed to terms that are still to come.</summary>
    internal int GetAgreed(int claimed) => Math.Clamp(claimed, 0, version);
}
