namespace Engine;

/// <summary>
/// What the kinds of assets become when they are loaded. The content compiler writes each asset with its kind; whoever
/// owns a kind registers here how to read it.
/// </summary>
public static class AssetKinds
{
    private sealed record Kind(Func<string, Type> typeOf, Func<AssetData, Asset> load);

    private static readonly Dictionary<string, Kind> s_kinds = new()
    {
        ["table"] = new(ContentTypeName.Find, LoadTable),
        ["bytes"] = new(_ => typeof(TextAsset), data => new TextAsset(data.bytes)),
    };

    /// <summary>From now on assets of this kind are loaded so. Called on a background thread too.</summary>
    public static void Register<T>(string kind, Func<AssetData, T> load) where T : Asset =>
        s_kinds[kind] = new(_ => typeof(T), load);

    /// <summary>The class of the object that this asset becomes.</summary>
    internal static Type TypeOf(string kind, string type) => Find(kind).typeOf(type);

    internal static Asset Load(AssetData data)
    {
        var asset = Find(data.kind).load(data);
        asset.name = data.name;
        return asset;
    }

    private static Kind Find(string kind) => s_kinds.GetValueOrDefault(kind) ??
        throw new InvalidDataException($"Nobody has registered how to load assets of the kind '{kind}' (AssetKinds.Register).");

    private static DataAsset LoadTable(AssetData data) => (DataAsset)new ValueReader(data.bytes).Read(typeof(DataAsset))!;
}
