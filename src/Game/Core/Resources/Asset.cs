namespace Kelvo;

using System.Diagnostics.CodeAnalysis;

/// <summary>
/// An asset that code itself names: <c>new Asset&lt;Template&gt;("prefabs_basecamp/Canvas_cook")</c>. The build stops if there is
/// no such one, so whoever loads it always gets it.
/// </summary>
public sealed class Asset<T>([ConstantExpected] string path, AssetBundleLoadType loadType = AssetBundleLoadType.Normal) where T : Asset
{
    private readonly string m_bundle = path[..path.IndexOf('/', StringComparison.Ordinal)];
    private readonly string m_name = path[(path.IndexOf('/', StringComparison.Ordinal) + 1)..];

    /// <summary>Now, or from the cache.</summary>
    public T Load() => resources.GetAsset<T>(m_bundle, m_name, loadType);

    /// <summary>Loads it without holding up the frame: afterwards <see cref="Load"/> costs nothing.</summary>
    public Flow Prepare() => resources.LoadAssetBundleAsyncCoroutine<T>(m_bundle, m_name, loadType);
}
