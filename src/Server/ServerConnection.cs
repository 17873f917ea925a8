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

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        if (request.RequestUri is { } address && address.Host == new Uri(GameServer.EMBEDDED_ADDRESS).Host)
            return Task.Run(() => Answer(request, address, cancellationToken), cancellationToken);
        return m_outside?.SendAsync(request, cancellationToken) ?? throw new HttpRequestException("The game has no way to other servers.");
    }

    private HttpResponseMessage Answer(HttpRequestMessage request, Uri address, CancellationToken cancellationToken)
    {
        using var body = new MemoryStream();
        request.Content?.CopyTo(body, null, cancellationToken);
        var reply = embedded().Answer(address.PathAndQuery, body.ToArray(), "");
        return new((HttpStatusCode)reply.status)
        {
            RequestMessage = request,
            Content = new ByteArrayContent(reply.body) { Headers = { ContentType = new MediaTypeHeaderValue("application/json", "utf-8") } },
        };
    }

    protected override void Dispose(bool disposing)
    {
        m_outside?.Dispose();
        base.Dispose(disposing);
    }
}
