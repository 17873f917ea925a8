namespace Engine.Platform;

/// <summary>
/// A page that belongs to a panel of the game. The desktop has no view to lay into the panel, so the page opens in the
/// player's browser beside the game, and the panel only says so.
/// </summary>
public sealed class WebPage(Action<string> loaded) : IDisposable
{
    private bool m_isClosed;

    /// <summary>In pixels of the window, from each of its edges.</summary>
    public (int left, int top, int right, int bottom) margins { get; set; }
    public bool isVisible { get; set; }

    /// <summary>Reports the address once the page is there: at once, or about:blank when nothing could be opened.</summary>
    public void Load(string address)
    {
        if (!m_isClosed)
            loaded(Device.browser.Open(address) ? address : "about:blank");
    }

    public void Dispose() => m_isClosed = true;
}
