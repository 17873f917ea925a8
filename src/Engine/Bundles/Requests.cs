namespace Engine;

/// <summary>A bundle that is being opened. It is done at the beginning of a later frame.</summary>
public sealed class BundleRequest
{
    private readonly Background.Job<BundleFile?>? m_job;
    private readonly string m_path = "";
    private Bundle? m_bundle;

    internal BundleRequest(Bundle open) => (m_bundle, isFinished) = (open, true);

    internal BundleRequest(string path, Background.Job<BundleFile?> job) => (m_path, m_job) = (path, job);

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
    private readonly Background.Job[] m_jobs = [];
    private readonly Func<Asset>? m_finish;
    private Asset? m_asset;
    private bool m_isDone;

    internal AssetRequest(Asset? asset) => (m_asset, m_isDone) = (asset, true);

    internal AssetRequest(Background.Job[] jobs, Func<Asset> finish) => (m_jobs, m_finish) = (jobs, finish);

    public bool isDone
    {
        get
        {
            if (!m_isDone && Array.TrueForAll(m_jobs, static job => job.isDone))
                Finish();
            return m_isDone;
        }
    }

    /// <summary>None until done, and none if the bundle has no such asset or it is damaged.</summary>
    public Asset? asset => isDone ? m_asset : null;

    private void Finish()
    {
        m_isDone = true;
        try
        {
            m_asset = m_finish!();
        }
        catch (Exception error)
        {
            // Whoever waits has to go on.
            Log.Error(error, "Loading from a bundle");
        }
    }
}
