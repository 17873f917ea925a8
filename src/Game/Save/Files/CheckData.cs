namespace Kelvo.Save;

/// <summary>Stands before the root in every save and tells whether the root is whole.</summary>
public sealed class CheckData
{
    public const int HASH_LENGTH = 32;

    [Key(0, length = HASH_LENGTH)] public byte[] hashBytes { get; set; } = new byte[HASH_LENGTH];
    [Key(1)] public int version { get; set; }
}
