namespace Engine;

/// <summary>A scene that is read from its bundle when it is first called for.</summary>
internal sealed class BundledScene(Bundle bundle, string path) : SceneAsset(path, [])
{
    private AssetRequest? m_request;

    public override bool isReady => (m_request ??= bundle.LoadAsync<SceneAsset>(path)).isDone;

    public override IReadOnlyList<SceneObject> prototypes => ((SceneAsset?)m_request?.asset)?.prototypes ?? [];
}
