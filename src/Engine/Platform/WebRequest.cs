namespace Engine.Platform;

using System.Net.Http;

/// <summary>A message to a server and its reply. It travels beside the game and ends by itself once its time is over.</summary>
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

    public bool isDone => m_job.isDone;

    /// <summary>No reply has come in time.</summary>
    public bool hasTimedOut => m_job.error is OperationCanceledException;

    /// <summary>Why there is no reply, or no good one; null if all went well.</summary>
    public string? error => m_job.error?.Message;

    public string text => m_job.result ?? "";

    /// <summary>Ends a request that is still on its way; one that is done keeps its reply.</summary>
    public void Dispose()
    {
        if (!isDone)
            m_end.Cancel();
    }
}
