namespace Kelvo.PreviousGame;

/// <summary>
/// The place of a web page in a panel, with the buttons that answer it. The page itself opens in the player's browser; the
/// panel says so.
/// </summary>
public sealed class PreviousWebview : Component
{
    [Authored] private Text m_notice;
    [Authored] private SceneObject? m_ButtonFrame;

    /// <summary>Agrees to what the page says. On a machine without a browser the player can read it elsewhere, since the panel names its address.</summary>
    [Authored] private UIAnimator? m_PositiveButton;
    [Authored] private UIAnimator? m_NegativeButton;

    private WebPage? m_page;

    /// <summary>Ends in its first step.</summary>
    public async Flow OpenWebview(string url)
    {
        CloseWebview();
        m_page = new(address => OnLoaded(address is not ("" or "about:blank"), url));
        m_ButtonFrame?.SetActive(true);
        SetActive(m_PositiveButton, false);
        SetActive(m_NegativeButton, true);
        m_page.isVisible = true;
        m_page.Load(url.StartsWith("http", StringComparison.Ordinal) ? url.Replace(" ", "%20") : "");
    }

    public void CloseWebview()
    {
        m_ButtonFrame?.SetActive(false);
        m_page?.Dispose();
        m_page = null;
    }

    protected override void OnDestroyed() => m_page?.Dispose();

    private void OnLoaded(bool isThere, string url)
    {
        SetActive(m_PositiveButton, WebAddress.IsPage(url));
        m_notice.text = isThere
            ? Words.CommonDialog_PageIsOpen.text
            : $"{Words.CommonDialog_PageDidNotOpen.text}\n{url}";
    }

    private static void SetActive(UIAnimator? button, bool isActive)
    {
        if (button != null)
            button.IsActiveButton = isActive;
    }
}
