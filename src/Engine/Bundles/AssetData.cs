namespace Engine;

/// <summary>One asset as it lies in its bundle.</summary>
public sealed record AssetData(Bundle bundle, string name, string kind, string type, byte[] bytes);
