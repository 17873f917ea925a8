namespace Engine.Platform;

/// <summary>The player's web browser.</summary>
public interface IBrowser
{
    /// <summary>False when there is no browser or when the address is no web page: only http and https are opened.</summary>
    bool Open(string address);
}

/// <summary>Remembers what it was asked to open.</summary>
public sealed class MemoryBrowser : IBrowser
{
    public List<string> opened { get; } = [];

    public bool Open(string address)
    {
        if (!WebAddress.IsPage(address))
            return false;
        opened.Add(address);
        return true;
    }
}

public static class WebAddress
{
    /// <summary>Addresses also come from servers. Anything but a web page could start a program.</summary>
    public static bool IsPage(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);
}
