namespace Kelvo.GameSystem;

/// <summary>The tab on which the ticket shop opens.</summary>
public sealed class FriendlyShopGameData
{
    private FriendlyShopManager.TabID m_defaultTabID;

    public void Reset() => m_defaultTabID = FriendlyShopManager.TabID.Service;
    public void SetDefaultTabID(FriendlyShopManager.TabID tabID) => m_defaultTabID = tabID;
    public FriendlyShopManager.TabID GetDefaultTabID() => m_defaultTabID;
}
