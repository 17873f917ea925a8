namespace Engine.Platform;

using System.Net.Http;

/// <summary>
/// The way to the game's server. The host chooses whether it leads out of the machine: the handler may just as well ask a server
/// that runs in the same program.
/// </summary>
/// <param name="findServer">Called on another thread while the game loads, since a new server first makes its keys.</param>
public sealed class ServerLink(HttpMessageHandler handler, Func<ServerContact> findServer)
{
    private const int LARGEST_REPLY = 1 << 20;

    private readonly Lazy<ServerContact> m_server = new(findServer);

    public HttpMessageHandler handler { get; } = handler;
    public ServerContact server => m_server.Value;

    /// <summary>False tells that it is no use to ask. Asked before every request.</summary>
    public Func<bool> isReachable { get; init; } = static () => true;

    /// <summary>False once another server has answered in its place: trying again would not help.</summary>
    public Func<bool> isRightServer { get; init; } = static () => true;

    internal HttpClient client { get; } = new(handler) { MaxResponseContentBufferSize = LARGEST_REPLY, Timeout = System.Threading.Timeout.InfiniteTimeSpan };
}

/// <summary>Where a server is and how the game knows it.</summary>
/// <param name="address">Without a path.</param>
/// <param name="modulus">Of its public key, as is the exponent.</param>
/// <param name="hashKey">Signs its replies.</param>
/// <param name="folder">Where it keeps copies of the player's game; none if that is on another machine.</param>
public sealed record ServerContact(string address, byte[] modulus, byte[] exponent, byte[] hashKey, string? folder = null);
