namespace Server;

using System.Net;
using System.Net.Http.Headers;

/// <summary>
/// What a game's HTTP client stands on: requests to the embedded address are answered by the server inside the game, without
/// any socket; all others go out, if there is a way.
/// </summary>
public sealed class ServerConnection(Func<GameServer> embedded, HttpMessageHandler? outside = null) : HttpMessageHandler
{
    private readonly HttpMessageInvoker? m_outside = outside == null ? null : new(outside);

    /// <summary>Answers on the thread of the caller, which should be one in the background.</summary>
    protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        if (request.RequestUri?.Host != new Uri(GameServer.EMBEDDED_ADDRESS).Host)
            return (m_outside ?? throw new HttpRequestException("The game has no way to other servers.")).Send(request, cancellationToken);

        using var body = new MemoryStream();
        request.Content?.CopyTo(body, null, cancellationToken);
        var reply = embedded().Answer(request.RequestUri.PathAndQuery, body.ToArray(), "");
        return new((HttpStatusCode)reply.status)
        {
            RequestMessage = request,
            Content = new ByteArrayContent(reply.body) { Headers = { ContentType = new MediaTypeHeaderValue("application/json", "utf-8") } },
        };
    }

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
        request.RequestUri?.Host == new Uri(GameServer.EMBEDDED_ADDRESS).Host || m_outside == null
            ? Task.Run(() => Send(request, cancellationToken), cancellationToken)
            : m_outside.SendAsync(request, cancellationToken);

    protected override void Dispose(bool disposing)
    {
        m_outside?.Dispose();
        base.Dispose(disposing);
    }
}
