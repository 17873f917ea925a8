namespace Kelvo;

/// <summary>
/// The one owner of all bundles that are open. A bundle lies in one of three registries, by how long it stays; the assets that
/// were loaded from it are kept until the next scene change.
/// </summary>
public sealed class ResourceManager : SingletonMonoBehaviourBase<ResourceManager>
{
    private BundleManifest? m_dependManifest;
    private readonly Dictionary<string, Bundle> m_bundles = new(32);
    private readonly Dictionary<string, Bundle> m_staticBundles = new(16);
    private readonly Dictionary<string, Bundle> m_retentionBundles = new(16);
    private readonly Dictionary<string, Asset> m_objects = new(256);
    private bool m_initialized;
    private bool m_isLoadingStaticGameBundle;
    private bool m_isLoadedStaticGameBundle;

    /// <summary>Runs when the bundles are open that every scene needs.</summary>
    internal Func<Flow>? makeResidents { get; set; }

    /// <summary>Runs when the bundles are open that every scene of play needs.</summary>
    internal Func<Flow>? makeResidentsOfPlay { get; set; }

    /// <summary>An asset on its way.</summary>
    public sealed class LoadAsyncRequest
    {
        public bool isDone { get; internal set; }

        /// <summary>None until done, and none if there is no such asset.</summary>
        public Asset? asset { get; internal set; }

        /// <summary>What has arrived, where the game cannot do without it.</summary>
        public T Get<T>() where T : Asset => asset as T
            ?? throw new InvalidOperationException($"A {typeof(T).Name} {(isDone ? "is missing. Build the content again." : "is asked for before it has arrived.")}");
    }

    public sealed record AssetBundleLoadDesc(string bundle_path, string asset_path, Action<Asset?>? onFinish = null, AssetBundleLoadType loadType = AssetBundleLoadType.Normal);

    /// <summary>Opens what every scene needs and then calls back; at once if it has run before.</summary>
    public async Flow Initialize()
    {
        if (m_initialized)
            return;
        m_initialized = true;
        keepOldInstance = true;
        LoadManifest();
        await Step.All(
            LoadBundleAsyncWithCache("messages_grammar", AssetBundleLoadType.Static),
            LoadBundleAsyncWithCache("textures_common", AssetBundleLoadType.Static));
        foreach (var bundle in (string[])["prefabs_window_general", "resident", "prefabs_titlelogo", "prefabs_commonui"])
            await LoadBundleAsyncWithCache(bundle, AssetBundleLoadType.Static);
        if (makeResidents != null)
            await makeResidents();
        Scenes.Keep(sceneObject);
    }

    /// <summary>Opens what every scene of play needs, once.</summary>
    public async Flow LoadStaticResourceCoroutine()
    {
        // A second title may ask while the first one's request is still under way.
        await Step.Until(() => !m_isLoadingStaticGameBundle);
        if (!m_isLoadedStaticGameBundle)
            await LoadStaticGameBundleCoroutine();
    }

    private async Flow LoadStaticGameBundleCoroutine()
    {
        m_isLoadingStaticGameBundle = true;
        using var end = Disposable.Create(() => m_isLoadingStaticGameBundle = false);
        await Step.All(
            LoadBundleAsyncWithCache("textures_stone", AssetBundleLoadType.Static),
            LoadBundleAsyncWithCache("textures_glimbleicons", AssetBundleLoadType.Static),
            LoadBundleAsyncWithCache("textures_skillicons", AssetBundleLoadType.Static));
        await LoadBundleAsyncWithCache("fbx_monsters", AssetBundleLoadType.Static);
        await LoadBundleAsyncWithCache("fbx_effects", AssetBundleLoadType.Static);
        if (makeResidentsOfPlay != null)
            await makeResidentsOfPlay();
        m_isLoadedStaticGameBundle = true;
    }

    private void LoadManifest()
    {
        Log.Info($"Load Manifest {platform} : {platform}");
        m_dependManifest = FindManifest();
    }

    private static string platform => Device.info.platform switch { "windows" => "Windows", "macos" => "macOS", _ => "Linux" };
    private static BundleManifest? FindManifest() => Bundle.Open(platform)?.Load<BundleManifest>(BundleManifest.NAME);

    /// <summary>Half a download starts well, and would end somewhere in the middle of play.</summary>
    /// <exception cref="InvalidDataException">A bundle is missing or cut short.</exception>
    public static void CheckBundles()
    {
        foreach (var bundle in FindManifest()?.bundles ?? throw new InvalidDataException($"The list of bundles is missing from '{Bundle.folder}'."))
            using (BundleFile.Open(Path.Combine(Bundle.folder, bundle.name)) ?? throw new InvalidDataException($"The bundle '{bundle.name}' is missing from '{Bundle.folder}'."))
            {
            }
    }

    /// <summary>Loads an asset now; none if the bundle or the asset is missing or of another kind.</summary>
    public T? LoadAssetBundle<T>(string bundle_path, string asset_path, AssetBundleLoadType loadType = AssetBundleLoadType.Normal) where T : Asset
    {
        if (LoadAssetFormCache(bundle_path, asset_path) is { } cached)
            return cached as T;
        var asset = LoadBundle(bundle_path, loadType)?.Load<T>(asset_path);
        CacheAsset(bundle_path, asset_path, asset);
        return asset;
    }

    /// <summary>The same for an asset that the game cannot do without.</summary>
    public T GetAsset<T>(string bundle_path, string asset_path, AssetBundleLoadType loadType = AssetBundleLoadType.Normal) where T : Asset =>
        LoadAssetBundle<T>(bundle_path, asset_path, loadType) ?? throw new InvalidOperationException($"'{bundle_path}/{asset_path}' is missing. Build the content again.");

    /// <summary>Starts to load an asset; the request is done already if the asset is in the cache.</summary>
    public LoadAsyncRequest LoadAssetBundleAsync<T>(string bundle_path, string asset_path, Action<Asset?>? onFinish = null, AssetBundleLoadType loadType = AssetBundleLoadType.Normal) where T : Asset
    {
        var request = new LoadAsyncRequest();
        Run(LoadAsset<T>(bundle_path, asset_path, request, onFinish, loadType));
        return request;
    }

    /// <summary>The same as a flow; returns nothing if there is no such asset.</summary>
    public async Flow<T?> LoadAssetBundleAsyncCoroutine<T>(string bundle_path, string asset_path, AssetBundleLoadType loadType = AssetBundleLoadType.Normal) where T : Asset
    {
        var request = LoadAssetBundleAsync<T>(bundle_path, asset_path, loadType: loadType);
        await Step.Until(() => request.isDone);
        return request.asset as T;
    }

    /// <summary>Loads many assets: their bundles one after another, then all assets side by side.</summary>
    public async Flow LoadAssetBundleAsyncCoroutine<T>(LoadAsyncRequest[] reqs, IReadOnlyList<AssetBundleLoadDesc> descs) where T : Asset
    {
        foreach (var desc in descs)
            await LoadBundleAsyncWithCache(desc.bundle_path, desc.loadType);
        for (var i = 0; i < reqs.Length; i++)
            reqs[i] = LoadAssetBundleAsync<T>(descs[i].bundle_path, descs[i].asset_path, descs[i].onFinish, descs[i].loadType);
        await Step.Until(() => Array.TrueForAll(reqs, static request => request.isDone));
    }

    public async Flow LoadSameAssetBundleAsyncCoroutine<T>(Action<LoadAsyncRequest[]> onFinish, string bundle_path, IReadOnlyList<string> asset_paths, AssetBundleLoadType loadType = AssetBundleLoadType.Normal) where T : Asset
    {
        var requests = new LoadAsyncRequest[asset_paths.Count];
        await LoadAssetBundleAsyncCoroutine<T>(requests, [.. asset_paths.Select(asset => new AssetBundleLoadDesc(bundle_path, asset, loadType: loadType))]);
        onFinish(requests);
    }

    private async Flow LoadAsset<T>(string bundle_path, string asset_path, LoadAsyncRequest request, Action<Asset?>? onFinish, AssetBundleLoadType loadType) where T : Asset
    {
        var asset = LoadAssetFormCache(bundle_path, asset_path);
        if (asset == null)
        {
            if (LoadBundleFromCache(bundle_path) == null)
                await LoadBundleAsyncWithCache(bundle_path, loadType);
            // A bundle that can't be opened has nothing to wait for: the request ends without an asset.
            if (LoadBundleFromCache(bundle_path)?.LoadAsync<T>(asset_path) is { } loading)
            {
                await Step.Until(() => loading.isDone);
                asset = loading.asset;
            }
            CacheAsset(bundle_path, asset_path, asset);
        }
        request.asset = asset;
        request.isDone = true;
        onFinish?.Invoke(asset);
    }

    /// <summary>Opens a bundle and what it needs; null if it is missing.</summary>
    public async Flow<Bundle?> LoadBundleAsyncWithCache(string bundle_path, AssetBundleLoadType loadType)
    {
        if (LoadBundleFromCache(bundle_path) is not { } bundle)
        {
            var names = new List<string> { bundle_path };
            LoadBundleDependAsyncWithCache(bundle_path, names);
            foreach (var name in names)
                await LoadBundleAsyncCoroutine(name, loadType);
            bundle = LoadBundleFromCache(bundle_path)!;
        }
        return bundle;
    }

    private void LoadBundleDependAsyncWithCache(string bundle_path, List<string> names)
    {
        foreach (var name in m_dependManifest?.GetAllDependencies(bundle_path) ?? [])
            if (LoadBundleFromCache(name) == null && !names.Contains(name))
            {
                names.Add(name);
                LoadBundleDependAsyncWithCache(name, names);
            }
    }

    private async Flow LoadBundleAsyncCoroutine(string name, AssetBundleLoadType loadType)
    {
        if (LoadBundleFromCache(name) != null)
            return;
        var opening = Bundle.OpenAsync(name);
        await Step.Until(() => opening.isDone);
        CacheBundle(name, opening.bundle, loadType);
    }

    private Bundle? LoadBundle(string name, AssetBundleLoadType loadType)
    {
        if (LoadBundleFromCache(name) is { } open)
            return open;
        var bundle = Bundle.Open(name);
        CacheBundle(name, bundle, loadType);
        LoadBundleDepend(name, loadType);
        return bundle;
    }

    /// <summary>Opens what a bundle needs, and has what is open already stay at least as long as asked.</summary>
    private void LoadBundleDepend(string bundle_path, AssetBundleLoadType loadType)
    {
        foreach (var name in m_dependManifest?.GetAllDependencies(bundle_path) ?? [])
        {
            if (LoadBundleFromCache(name) is not { } open)
            {
                CacheBundle(name, Bundle.Open(name), loadType);
                LoadBundleDepend(name, loadType);
            }
            else if (loadType == AssetBundleLoadType.Static && (m_bundles.Remove(name) || m_retentionBundles.Remove(name))
                || loadType == AssetBundleLoadType.Retention && m_bundles.Remove(name))
                CacheBundle(name, open, loadType);
        }
    }

    private Bundle? LoadBundleFromCache(string name) =>
        m_staticBundles.GetValueOrDefault(name) ?? m_retentionBundles.GetValueOrDefault(name) ?? m_bundles.GetValueOrDefault(name);

    /// <summary>Keeps a bundle, unless another load has brought it in meanwhile: then it is the same object.</summary>
    private void CacheBundle(string name, Bundle? bundle, AssetBundleLoadType loadType)
    {
        if (bundle == null || LoadBundleFromCache(name) != null)
            return;
        var registry = loadType switch
        {
            AssetBundleLoadType.Static => m_staticBundles,
            AssetBundleLoadType.Retention => m_retentionBundles,
            _ => m_bundles,
        };
        registry.Add(name, bundle);
    }

    /// <summary>Closes a bundle and what it needs, unless they stay for the whole run.</summary>
    public void UnloadAssetBundle(string bundle_path, bool unloadAllLoadedObject)
    {
        UnLoadBundleCore(bundle_path, unloadAllLoadedObject);
        foreach (var name in m_dependManifest?.GetAllDependencies(bundle_path) ?? [])
            UnLoadBundleCore(name, unloadAllLoadedObject);
    }

    private void UnLoadBundleCore(string name, bool unloadAllLoadedObject)
    {
        if (m_bundles.Remove(name, out var bundle) || m_retentionBundles.Remove(name, out bundle))
            bundle.Close(unloadAllLoadedObject);
    }

    /// <summary>The clean-up when a scene goes: forgets the assets and closes the bundles that were opened for the scene.</summary>
    public void Destroy()
    {
        m_objects.Clear();
        foreach (var bundle in m_bundles.Values)
            bundle.Close(destroyLoaded: true);
        m_bundles.Clear();
    }

    /// <summary>The bundle that holds a bank of sounds and its clips.</summary>
    public static string BundleOfSounds(string bankName) => "sounds_" + bankName;

    private static string GetAssetCacheKey(string bundle_path, string asset_path) => bundle_path + "_" + asset_path;

    private Asset? LoadAssetFormCache(string bundle_path, string asset_path) =>
        m_objects.GetValueOrDefault(GetAssetCacheKey(bundle_path, asset_path)) is { isDestroyed: false } asset ? asset : null;

    /// <summary>An asset whose bundle was closed with it has left a dead entry, which gives way.</summary>
    private void CacheAsset(string bundle_path, string asset_path, Asset? asset)
    {
        if (asset != null)
            m_objects[GetAssetCacheKey(bundle_path, asset_path)] = asset;
    }
}
