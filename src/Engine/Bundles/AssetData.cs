namespace Engine;

/// <summary>One asset as it lies in its bundle.</summary>
public sealed class AssetData
{
    private readonly Func<int, Asset?> m_reference;
    private readonly Action<Asset> m_publish;

    /// <summary>An asset that uses no others.</summary>
    public AssetData(string name, byte[] bytes) : this(name, bytes, static _ => null, static _ => { }) { }

    internal AssetData(string name, byte[] bytes, Func<int, Asset?> reference, Action<Asset> publish)
    {
        this.name = name;
        this.bytes = bytes;
        m_reference = reference;
        m_publish = publish;
    }

    public string name { get; }
    public byte[] bytes { get; }

    /// <summary>Another asset that this one uses, by its place in the list that the compiler wrote; loaded if need be.</summary>
    public Asset? Reference(int index) => m_reference(index);

    /// <summary>
    /// To be called before the first <see cref="Reference"/>: whoever is loaded on the way and refers back gets this object.
    /// </summary>
    public void Publish(Asset asset) => m_publish(asset);
}
