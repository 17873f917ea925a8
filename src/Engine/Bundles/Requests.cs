namespace Engine;

/// <summary>A bundle that is being opened. It is done at the beginning of a later frame.</summary>
public sealed class BundleRequest
{
    private readonly Background.Job<Bundle?>? m_job;
    private readonly string m_path = "";
    private Bundle? m_bundle;

    internal BundleRequest(Bundle open) => (m_bundle, isFinished) = (open, true);

    internal BundleRequest(string path, Background.Job<Bundle?> job) => (m_path, m_job) = (path, job);

    internal bool isFinished { get; private set; }

    public bool isDone
    {
        get
        {
            if (!isFinished && m_job!.isDone)
                (m_bundle, isFinished) = (Bundle.Finish(m_path, m_job), true);
            return isFinished;
        }
    }

    /// <summary>None until done, and none if there is no such bundle.</summary>
    public Bundle? bundle => isDone ? m_bundle : null;
}

/// <summary>An asset that is being loaded. It is done at the beginning of a later frame.</summary>
public sealed class AssetRequest
{
    private Func<(bool isDone, Asset? asset)>? m_ask;
    private Asset? m_asset;

    internal AssetRequest(Asset? asset) => m_asset = asset;

    internal AssetRequest(Func<(bool isDone, Asset? asset)> ask) => m_ask = ask;

    public bool isDone
    {
        get
        {
            if (m_ask?.Invoke() is (true, var asset))
                (m_ask, m_asset) = (null, asset);
            return m_ask is null;
        }
    }

    /// <summary>None until done, and none if the bundle has no such asset.</summary>
    public Asset? asset => isDone ? m_asset : null;
}
