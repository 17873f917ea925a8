namespace Engine;

/// <summary>
/// A file of assets. Opening reads only its list; each asset is read when it is first asked for, and everyone who asks gets
/// the same object. Whoever opens a bundle closes it.
/// </summary>
public sealed class Bundle
{
    /// <summary>The first four bytes of the file: "PIB2".</summary>
    public const uint MAGIC = 0x32424950;

    private sealed class State
    {
        public readonly Dictionary<string, Bundle> open = [];
        public readonly Dictionary<string, BundleRequest> opening = [];

        /// <summary>Bundles that nobody has opened, but whose assets are used by others. They close with their last user.</summary>
        public readonly Dictionary<string, Bundle> borrowed = [];

        public string folder = s_folder;
    }

    private static State state => Session.Get<State>();

    private static readonly string s_folder = FindFolder();
    private static readonly string s_sceneType = ContentTypeName.Of(typeof(SceneAsset));

    private sealed class Slot(BundleFile.Entry entry)
    {
        public readonly BundleFile.Entry entry = entry;
        private Asset? m_loaded;
        private WeakReference<Asset>? m_used;

        public Asset? loaded
        {
            get => m_loaded ?? (m_used?.TryGetTarget(out var used) == true ? loaded = used : null);
            set => (m_loaded, m_used) = (value, null);
        }

        /// <summary>From now on it is only found as long as somebody else keeps it.</summary>
        public void LetGo()
        {
            if (loaded is { } asset)
                (m_loaded, m_used) = (null, new(asset));
        }

        /// <summary>What a thread beside has read or loaded ahead: the bytes or the asset itself.</summary>
        public Background.Job<object>? ahead;
    }

    private readonly BundleFile m_file;
    private readonly ILookup<string, Slot> m_slots;

    private readonly List<Bundle> m_borrowed = [];
    private int m_borrowerCount;

    public string path => m_file.path;
    public string name => Path.GetFileName(path);
    public IEnumerable<string> assetNames => m_slots.Select(slots => slots.Key);

    /// <summary>Where bundles lie whose path is not absolute.</summary>
    public static string folder { get => state.folder; set => state.folder = value; }

    /// <summary>Scenes are called by their path alone, so each is known as long as its bundle is open.</summary>
    private readonly SceneAsset[] m_scenes;

    private Bundle(BundleFile file)
    {
        m_file = file;
        m_slots = file.entries.Select(entry => new Slot(entry)).ToLookup(slot => slot.entry.name);
        m_scenes = [.. file.entries.Where(static entry => entry.type == s_sceneType).Select(entry => new BundledScene(this, entry.name))];
        foreach (var scene in m_scenes)
            Scenes.Register(scene);
    }

    /// <summary>
    /// None if there is no such bundle or it is damaged. One that is open already is the same object, also if it is still being opened
    /// elsewhere.
    /// </summary>
    public static Bundle? Open(string path)
    {
        path = Path.GetFullPath(path, folder);
        try
        {
            return state.open.GetValueOrDefault(path) ?? Register(path, BundleFile.Open(path));
        }
        catch (Exception error) when (error is InvalidDataException or IOException)
        {
            Log.Error(error, "Opening a bundle");
            return null;
        }
    }

    /// <summary>As <see cref="Open"/>, but the file is read beside the game thread.</summary>
    public static BundleRequest OpenAsync(string path)
    {
        path = Path.GetFullPath(path, folder);
        if (state.open.TryGetValue(path, out var open))
            return new(open);
        if (!state.opening.TryGetValue(path, out var request))
            state.opening[path] = request = new(path, Background.Run(() => BundleFile.Open(path)));
        return request;
    }

    /// <summary>None if the bundle has no asset of this name and class.</summary>
    public T? Load<T>(string asset) where T : Asset => Find<T>(asset) is { } slot ? (T)Load(slot) : null;

    /// <summary>As <see cref="Load{T}"/>; the asset and all it uses are read beside the game thread.</summary>
    public AssetRequest LoadAsync<T>(string asset) where T : Asset
    {
        var slot = Find<T>(asset);
        if (slot is null || slot.loaded.IsAlive())
            return new(slot?.loaded);
        var ahead = new HashSet<Slot>();
        ReadAhead(slot, ahead);
        return new([.. ahead.Select(one => one.ahead!)], () => Load(slot));
    }

    /// <summary>
    /// What was loaded stays usable unless it is to be destroyed too. Loads that are under way are finished first: who waits for
    /// them need not know who else closes the bundle.
    /// </summary>
    public void Close(bool destroyLoaded)
    {
        if (!destroyLoaded)
            foreach (var slot in m_slots.SelectMany(static slots => slots))
                if (slot.ahead != null)
                    FinishLoad(slot);
        if (state.open.GetValueOrDefault(path) == this)
            state.open.Remove(path);
        foreach (var scene in m_scenes)
            Scenes.Unregister(scene);
        m_file.Dispose();
        foreach (var other in m_borrowed)
            if (--other.m_borrowerCount == 0 && state.borrowed.GetValueOrDefault(other.path) == other)
            {
                state.borrowed.Remove(other.path);
                other.Close(destroyLoaded: false);
            }
        m_borrowed.Clear();
        if (destroyLoaded)
            foreach (var slot in m_slots.SelectMany(slots => slots))
                if (slot.loaded.IsAlive())
                    slot.loaded.Unload();
    }

    /// <summary>
    /// Forgets what was loaded and nothing in the game uses any more, also from bundles that stay open. The garbage collector finds
    /// that out, which takes a while: do it behind a covered screen.
    /// </summary>
    public static void UnloadUnusedAssets()
    {
        var slots = state.open.Values.Concat(state.borrowed.Values).SelectMany(static bundle => bundle.m_slots).SelectMany(static slots => slots).ToList();
        slots.ForEach(static slot => slot.LetGo());
        // It would stop all other games of the process, too. There it comes by itself.
        if (!Session.isOnlyOne)
            return;
        GC.Collect();
        slots.ForEach(static slot => _ = slot.loaded); // is kept again
    }

    /// <summary>
    /// A published game has its bundles beside it, or where macOS wants all that is no code; a program just built is told by a
    /// text file where they lie.
    /// </summary>
    private static string FindFolder()
    {
        var (program, pointer) = (AppContext.BaseDirectory, Path.Combine(AppContext.BaseDirectory, "bundles.txt"));
        var resources = Path.Combine(program, "..", "Resources", "bundles");
        return Path.Combine(File.Exists(pointer) ? File.ReadAllText(pointer).Trim() : Directory.Exists(resources) ? resources : Path.Combine(program, "bundles"), "AssetBundle");
    }

    internal static void CloseAll()
    {
        foreach (var bundle in state.open.Values.ToArray())
            bundle.Close(destroyLoaded: true);
    }

    internal static Bundle? Finish(string path, Background.Job<BundleFile?> job)
    {
        state.opening.Remove(path);
        if (job.error is not null)
            Log.Error(job.error, "Opening a bundle");
        return Register(path, job.result);
    }

    private static Bundle? Register(string path, BundleFile? file)
    {
        if (state.open.TryGetValue(path, out var earlier))
        {
            file?.Dispose();
            return earlier;
        }
        if (state.borrowed.Remove(path, out var borrowed))
        {
            file?.Dispose();
            return state.open[path] = borrowed;
        }
        return file is null ? null : state.open[path] = new(file);
    }

    private Slot? Find<T>(string asset) =>
        m_slots[asset].FirstOrDefault(slot => AssetLoader.Of(slot.entry.type).type.IsAssignableTo(typeof(T)));

    private void FinishLoad(Slot slot)
    {
        try
        {
            slot.ahead!.Wait();
            Load(slot);
        }
        catch (Exception error)
        {
            // The bundle has to close all the same.
            Log.Error(error, $"Loading '{slot.entry.name}' from the bundle '{name}'");
        }
    }

    private Asset Load(Slot slot)
    {
        if (slot.loaded.IsAlive())
            return slot.loaded;
        var ahead = slot.ahead is { hasEnded: true } job ? job.result : null;
        slot.ahead = null;
        var asset = ahead as Asset ?? AssetLoader.Of(slot.entry.type).load(DataOf(slot, ahead as byte[] ?? m_file.Read(slot.entry)));
        Publish(slot, asset);
        return asset;
    }

    private AssetData DataOf(Slot slot, byte[] bytes) => new(slot.entry.name, bytes, index => Reference(slot.entry.references[index]), asset => Publish(slot, asset));

    private static void Publish(Slot slot, Asset asset)
    {
        asset.name = slot.entry.name;
        slot.loaded = asset;
    }

    private Asset? Reference(BundleFile.Reference reference)
    {
        var bundle = Borrow(reference.bundle);
        var slot = bundle?.Find(reference);
        return slot is null ? null : bundle!.Load(slot);
    }

    private Slot? Find(BundleFile.Reference reference) => m_slots[reference.name].FirstOrDefault(slot => slot.entry.type == reference.type);

    /// <summary>
    /// The bundle of a used asset. Its owner may have closed it or not opened it yet: then it is opened for as long as this
    /// one is open, so that no picture is missing.
    /// </summary>
    private Bundle? Borrow(string name)
    {
        var path = Path.Combine(Path.GetDirectoryName(this.path)!, name);
        if (path == this.path)
            return this;
        if (state.open.TryGetValue(path, out var open))
            return open;
        if (!state.borrowed.TryGetValue(path, out var borrowed))
        {
            if (BundleFile.Open(path) is not { } file)
                return null;
            state.borrowed[path] = borrowed = new(file);
        }
        if (!m_borrowed.Contains(borrowed))
        {
            m_borrowed.Add(borrowed);
            borrowed.m_borrowerCount++;
        }
        return borrowed;
    }

    private void ReadAhead(Slot slot, HashSet<Slot> ahead)
    {
        if (slot.loaded.IsAlive() || !ahead.Add(slot))
            return;
        slot.ahead ??= Background.Run<object>(() =>
        {
            var loader = AssetLoader.Of(slot.entry.type);
            var bytes = m_file.Read(slot.entry);
            return loader.loadsAnywhere ? loader.load(DataOf(slot, bytes)) : bytes;
        });
        foreach (var reference in slot.entry.references)
            if (Borrow(reference.bundle) is { } bundle && bundle.Find(reference) is { } used)
                bundle.ReadAhead(used, ahead);
    }
}
