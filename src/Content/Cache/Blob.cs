namespace Content.Cache;

/// <summary>Bytes that are known by what they are and read only when somebody needs them.</summary>
public sealed class Blob
{
    private readonly Func<byte[]> m_read;

    internal Blob(string hash, int length, Func<byte[]> read) => (this.hash, this.length, m_read) = (hash, length, read);

    internal Blob(byte[] bytes) : this(Facts.Hash(bytes), bytes.Length, () => bytes) { }

    public string hash { get; }
    public int length { get; }
    public byte[] bytes => m_read();
}
