namespace Engine.Platform;

using System.Net.Http;

/// <summary>
/// A message to a server and its reply. It travels beside the game and ends once its time is over, even if whoever answers it, such
/// as a server on a disk that hangs, does not.
/// </summary>
public sealed class WebRequest : IDisposable
{
    private readonly CancellationTokenSource m_end;
    private readonly Background.Job<string> m_job;

    private WebRequest(string address, HttpContent content, TimeSpan limit)
    {
        m_end = new(limit);
        var (client, end) = (Device.network?.client ?? throw new InvalidOperationException("There is no network. Ask Device.network first."), m_end.Token);
        m_job = Background.Run(() =>
        {
            using (content)
            {
                using var reply = client.PostAsync(address, content, end).GetAwaiter().GetResult();
                reply.EnsureSuccessStatusCode();
                return reply.Content.ReadAsStringAsync(end).GetAwaiter().GetResult();
            }
        });
    }

    /// <summary>Sends at once.</summary>
    public static WebRequest Post(string address, HttpContent content, TimeSpan limit) => new(address, content, limit);

    public bool isDone => m_job.isDone || m_end.IsCancellationRequested;

    /// <summary>No reply has come in time.</summary>
    public bool hasTimedOut => m_job.isDone ? m_job.error is OperationCanceledException : m_end.IsCancellationRequested;

    /// <summary>Why there is no reply, or no good one; null if all went well.</summary>
    public string? error => m_job.isDone ? m_job.error?.Message : hasTimedOut ? "No reply has come in time." : null;

    public string text => m_job is { isDone: true, result: { } reply } ? reply : "";

    /// <summary>Ends a request that is still on its way; one that is done keeps its reply.</summary>
    public void Dispose()
    {
        if (!isDone)
            m_end.Cancel();
    }
}
