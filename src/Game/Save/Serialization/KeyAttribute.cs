namespace Kelvo.Save;

/// <summary>
/// Marks a stored property of a record. Keys are part of the file format: never renumber one, never give one away again.
/// They may have gaps.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class KeyAttribute(int key) : Attribute
{
    public int key { get; } = key;

    /// <summary>The only number of entries that a file may hold here; 0 if any number is right.</summary>
    public int length { get; init; }
}
