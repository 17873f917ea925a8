namespace Kelvo.FriendlyShop;

/// <summary>What the player reads about a thing that has come out of its box.</summary>
public sealed class FriendlyShopDeliveryDialog : Component
{
    [Authored] private Text m_setumei1;
    [Authored] private Text m_setumei2;
    [Authored] private SceneObject m_setumeiWaku;

    /// <summary>Without a description its place disappears, too.</summary>
    public void Show(string caption, string description)
    {
        (m_setumei1.text, m_setumei2.text) = (caption, description);
        m_setumeiWaku.SetActive(description != "");
    }
}
