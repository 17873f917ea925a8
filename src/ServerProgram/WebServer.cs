namespace ServerProgram;

using System.Net;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using Server;

/// <summary>Lets games reach a server over HTTPS.</summary>
internal static class WebServer
{
    private const int PLACES = 200; // each may hold a request of its largest size

    /// <summary>For a request to arrive. A game waits a little longer for its reply.</summary>
    private static readonly TimeSpan s_limit = TimeSpan.FromSeconds(20);

    public static WebApplication Create(GameServer server, int port, X509Certificate2 certificate, Sender sender)
    {
        var doorway = new Doorway(PLACES);
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.Logging.AddSimpleConsole().SetMinimumLevel(LogLevel.Warning).AddFilter("Microsoft.Extensions.Hosting", LogLevel.None); // the program itself tells why it can't start
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MinRequestBodyDataRate = null; // a copy of a game may come over a poor line
            kestrel.ListenAnyIP(port, listener =>
            {
                listener.Protocols = Microsoft.AspNetCore.Server.Kestrel.Core.HttpProtocols.Http1; // with a later one, a single connection carries a hundred requests at once
                listener.Use(next => async connection =>
                {
                    var address = (connection.RemoteEndPoint as IPEndPoint)?.Address;
                    using var place = sender.IsProxy(address) ? null : doorway.Enter(sender.Find(address, null), connection.Abort);
                    await next(connection);
                });
                listener.UseHttps(certificate);
            });
        });

        var web = builder.Build();
        web.Run(async context =>
        {
            var (address, name) = (context.Connection.RemoteIpAddress, sender.Find(context.Connection.RemoteIpAddress, context.Request.Headers["X-Forwarded-For"]));
            // A proxy's connections are everybody's, so there each request takes a place.
            using var place = sender.IsProxy(address) ? doorway.Enter(name, context.Abort) : null;
            context.Response.Headers[ServerCard.KEY_HEADER] = server.card.keyName;
            await Answer(context, server, name);
        });
        return web;
    }

    /// <summary>The port on which it listens, once it has started.</summary>
    public static int FindPort(WebApplication web) =>
        new Uri(web.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First().Replace("[::]", "localhost", StringComparison.Ordinal)).Port;

    private static async Task Answer(HttpContext context, GameServer server, string sender)
    {
        if (!HttpMethods.IsPost(context.Request.Method))
        {
            context.Response.StatusCode = StatusCodes.Status405MethodNotAllowed;
            return;
        }

        var most = GameServer.GetMaxBytes(context.Request.Path);
        context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = most;
        // Growing step by step, a copy would take four times its room.
        var length = (int)Math.Min(context.Request.ContentLength ?? 0, most);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        end.CancelAfter(s_limit);
        using var body = new MemoryStream(length);
        try
        {
            await context.Request.Body.CopyToAsync(body, end.Token);
        }
        catch (BadHttpRequestException error) // too long, for one
        {
            context.Response.StatusCode = error.StatusCode;
            return;
        }
        catch (Exception error) when (error is OperationCanceledException or IOException) // too slow, damaged or gone
        {
            context.Abort();
            return;
        }

        var reply = server.Answer(context.Request.Path, body.Length == length ? body.GetBuffer() : body.ToArray(), sender);
        context.Response.StatusCode = reply.status;
        context.Response.ContentType = "application/json; charset=utf-8";
        context.Response.ContentLength = reply.body.Length;
        await context.Response.Body.WriteAsync(reply.body, context.RequestAborted);
    }
}
