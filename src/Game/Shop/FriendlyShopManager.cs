namespace Kelvo.FriendlyShop;

/// <summary>The manager of the ticket shop's scene.</summary>
public sealed class FriendlyShopManager
{
    public enum TabID { Service, Goods, Case, Max }
}
