namespace Engine.Platform;

/// <summary>The way to the game's server. The host of the game lays it; without one there is no network.</summary>
public sealed record ServerLink
{
    /// <summary>Checks names and knows the country. It is always on this machine.</summary>
    public const string LOCAL_ADDRESS = "https://game.invalid";

    /// <summary>What the game's one HTTP client stands on. It can be used at once, with Send in a background job or with SendAsync.</summary>
    public HttpMessageHandler handler { get; init; } = new Nowhere();

    /// <summary>Tells where the server is. The first time this takes up to half a second: ask in a background job.</summary>
    public Func<ServerAddress> findServer { get; init; } = static () => throw new HttpRequestException("There is no network.");

    public Func<bool> isReachable { get; init; } = static () => false;

    private sealed class Nowhere : HttpMessageHandler
    {
        protected override HttpResponseMessage Send(HttpRequestMessage request, CancellationToken cancellationToken) => throw new HttpRequestException("There is no network.");
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) => Task.Run(() => Send(request, cancellationToken), cancellationToken);
    }
}

/// <param name="address">Stands before the paths of all calls.</param>
/// <param name="modulus">Of the RSA key that signs the server's first reply.</param>
/// <param name="hashKey">For the check values of all others.</param>
/// <param name="backupFolder">Where copies of games lie on this machine; "" if the server is elsewhere.</param>
public sealed record ServerAddress(string address, byte[] modulus, byte[] exponent, byte[] hashKey, string backupFolder);
