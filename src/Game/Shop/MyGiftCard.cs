/*
 * Shows the saved number of gift tickets, once on initialization and again at each ticket update
 * that the shop announces.
 */
namespace Kelvo.FriendlyShop;

/// <summary>The tickets that the player has.</summary>
public sealed class MyGiftCard : Component
{
    [Authored] private Text m_myGiftText;

    public void Initialize(FriendlyShopManager shop)
    {
        shop.onTicketUpdate.Subscribe(_ => Refresh()).AddTo(this);
        Refresh();
    }

    private void Refresh() => m_myGiftText.text = FriendlyShopManager.Tickets(save.misc.fsGiftTicketNum);
}
