namespace ServerProgram;

using System.Net;
using System.Net.Sockets;

/// <summary>Finds out who sends a request, so that limits hit the right one.</summary>
internal sealed class Sender(string trustedProxy)
{
    private readonly IPAddress? m_proxy = IPAddress.TryParse(trustedProxy, out var proxy) ? proxy : null;

    /// <param name="forwardedFor">What proxies have noted, the last one at the end. Anybody can write this, so only the trusted one is believed.</param>
    public string Find(IPAddress? connection, string? forwardedFor)
    {
        var address = Normalize(connection ?? IPAddress.None);
        if (IsProxy(address) && IPAddress.TryParse(forwardedFor?.Split(',')[^1].Trim(), out var sender))
            address = Normalize(sender);
        // Whoever has one address of the new kind has all those that begin alike.
        return address.AddressFamily == AddressFamily.InterNetworkV6 ? Convert.ToHexString(address.GetAddressBytes().AsSpan(0, 8)) : address.ToString();
    }

    /// <summary>It speaks for many.</summary>
    public bool IsProxy(IPAddress? connection) => m_proxy != null && connection != null && Normalize(connection).Equals(m_proxy);

    private static IPAddress Normalize(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;
}
