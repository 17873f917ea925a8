namespace Kelvo;

/// <summary>How long a bundle stays open.</summary>
public enum AssetBundleLoadType
{
    /// <summary>Until the next scene change.</summary>
    Normal,

    /// <summary>Until the program ends.</summary>
    Static,

    /// <summary>Until somebody unloads it.</summary>
    Retention,
}
