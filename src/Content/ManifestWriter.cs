namespace Content;

using Engine;

/// <summary>Works out which bundles use which.</summary>
internal static class ManifestWriter
{
    private static readonly string[] s_platforms = ["Linux", "Windows", "macOS"];

    /// <summary>The manifest, once for each platform, since the game asks for it by the platform's name.</summary>
    public static IEnumerable<BuiltAsset> Write(IReadOnlyCollection<BuiltAsset> assets, ContentBuild build)
    {
        var direct = assets.ToLookup(asset => asset.bundle, asset => asset.references.Select(reference => reference.bundle));
        var reached = direct.ToDictionary(bundle => bundle.Key, bundle => Reach(bundle.Key, direct));
        var manifest = new BundleManifest
        {
            bundles = [.. reached.OrderBy(one => one.Key, StringComparer.Ordinal).Select(one => new BundleUses
            {
                name = one.Key,
                uses = [.. one.Value.Where(used => !reached[used].Contains(one.Key) || string.CompareOrdinal(one.Key, used) < 0).Order(StringComparer.Ordinal)],
            })],
        };
        foreach (var platform in s_platforms)
            build.AddTable(platform, BundleManifest.NAME, manifest);
        return build.assets;
    }

    private static HashSet<string> Reach(string bundle, ILookup<string, IEnumerable<string>> direct)
    {
        var reached = new HashSet<string>();
        Follow(bundle);
        reached.Remove(bundle);
        return reached;

        void Follow(string from)
        {
            foreach (var used in direct[from].SelectMany(names => names))
                if (reached.Add(used))
                    Follow(used);
        }
    }
}
