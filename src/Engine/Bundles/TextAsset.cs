namespace Engine;

using System.Text;

/// <summary>A file taken into the bundle as it is.</summary>
public sealed class TextAsset(byte[] bytes) : Asset, IBundled<TextAsset>, ILoadsAnywhere
{
    public readonly byte[] bytes = bytes;
    public string text => Encoding.UTF8.GetString(bytes);

    public static TextAsset Load(AssetData data) => new(data.bytes);
}
