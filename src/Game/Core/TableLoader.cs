namespace Kelvo.GameSystem;

/// <summary>
/// Loads tables of one bundle side by side, for the whole run of the program. A table that is missing stops the loading and is named.
/// </summary>
public sealed class TableLoader(string bundleName)
{
    private readonly List<Func<Bundle, (AssetRequest request, Action store)>> m_tables = [];

    public TableLoader Add<T>(string assetName, Action<T> store) where T : DataAsset
    {
        m_tables.Add(bundle =>
        {
            var request = bundle.LoadAsync<T>(assetName);
            return (request, () => store(request.asset as T ?? throw new InvalidDataException(
                $"The bundle '{bundleName}' has no {typeof(T).Name} '{assetName}'. Add it to the content and build again.")));
        });
        return this;
    }

    public async Flow Load()
    {
        var bundle = await resources.LoadBundleAsyncWithCache(bundleName, AssetBundleLoadType.Static)
            ?? throw new InvalidDataException($"The bundle '{bundleName}' is missing. Build the content again.");

        var loads = m_tables.Select(start => start(bundle)).ToList();
        await Step.Until(() => loads.All(load => load.request.isDone));
        foreach (var (_, store) in loads)
            store();
    }
}
