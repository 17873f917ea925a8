namespace Kelvo.Network;

using System.Net.Http;
using System.Net.Http.Headers;
using System.Text;

/// <summary>
/// Carries messages to the game server, one at a time and in the order in which they came. What is still waiting goes with its
/// scene, and nobody hears of it.
/// </summary>
public sealed class WebRequestManager : SingletonMonoBehaviourBase<WebRequestManager>
{
    private readonly Queue<RequestInfo> m_RequestQueue = new();
    private bool m_Initialized;
    private WebRequest? m_sent;

    /// <param name="m_Parameters">The first key is what is sent.</param>
    private readonly record struct RequestInfo(string m_URL, IReadOnlyDictionary<string, string> m_Parameters, Action<WebRequest, bool> m_Callback);

    public bool IsInitialized() => m_Initialized;

    /// <param name="i_Callback">Gets the finished request, and whether it took too long.</param>
    public void Request(string i_URL, IReadOnlyDictionary<string, string> i_Parameters, Action<WebRequest, bool> i_Callback) =>
        m_RequestQueue.Enqueue(new(i_URL, i_Parameters, i_Callback));

    protected override void OnStart()
    {
        m_Initialized = true;
        Run(ProcessCoroutine());
    }

    protected override void OnDestroyed()
    {
        m_sent?.Dispose();
        base.OnDestroyed();
    }

    private async Flow ProcessCoroutine()
    {
        await Step.nextFrame;
        while (true)
        {
            await Step.Until(() => m_RequestQueue.Count > 0);
            var next = m_RequestQueue.Dequeue();
            var body = new ByteArrayContent(Encoding.UTF8.GetBytes(next.m_Parameters.Keys.FirstOrDefault() ?? ""));
            body.Headers.ContentType = new MediaTypeHeaderValue("application/json", "utf-8");
            m_sent = WebRequest.Post(next.m_URL, body, TimeSpan.FromSeconds(NetworkDefines.RetryTimeSec));
            await Step.UntilNextFrame(() => m_sent.isDone);
            next.m_Callback(m_sent, m_sent.hasTimedOut);
            await Step.nextFrame;
        }
    }
}
