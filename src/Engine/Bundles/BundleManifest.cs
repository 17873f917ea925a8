namespace Engine;

/// <summary>
/// Which bundles each bundle uses. It is the asset "AssetBundleManifest" of the bundles "Linux", "Windows" and "macOS".
/// </summary>
public sealed class BundleManifest : DataAsset
{
    public const string NAME = "AssetBundleManifest";

    public BundleUses[] bundles = [];

    /// <summary>
    /// All bundles used directly or by way of others. Of bundles that use each other in a circle, only those earlier in the
    /// alphabet name the later ones, so that whoever follows the lists comes to an end.
    /// </summary>
    public IReadOnlyList<string> GetAllDependencies(string bundle) => Array.Find(bundles, one => one.name == bundle)?.uses ?? [];
}

public sealed class BundleUses
{
    public string name = "";
    public string[] uses = [];
}
