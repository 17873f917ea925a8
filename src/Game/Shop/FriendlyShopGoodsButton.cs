/*
 * Shows one entry of the goods list and reports a press on it. Initialize connects the button of a
 * new row; Setup fills the row and can do so again with another entry. The press hands over the
 * row itself instead of an entry, so the page gets whatever the row holds at that moment. Setup
 * must have run before the page reads the name, description or picture.
 */
namespace Kelvo.FriendlyShop;

/// <summary>Goods in the list of the shop.</summary>
public sealed class FriendlyShopGoodsButton : Component
{
    [Authored] private UIAnimatorInScrollRect m_animator;
    [Authored] private Text m_priceText;
    [Authored] private Text m_buttonText;
    [Authored] private Image m_buttonImage;

    /// <summary>Seen while they are for sale.</summary>
    [Authored] private SceneObject m_price;

    /// <summary>Seen once the player owns them.</summary>
    [Authored] private SceneObject m_offButton;
    [Authored] private Text m_offButtonText;

    private readonly Subject<FriendlyShopGoodsButton> m_submit = new();

    public GoodsShopData entry { get; private set; }
    public GoodsData goods { get; private set; }
    /// <summary>
    /// Taken back from the label that Setup has filled, so it belongs to the current entry.
    /// </summary>
    public string goodName => m_buttonText.text;
    public string goodDesc => DataPath.BASE_OBJECT_DESC.At(goods.mstxtID).text;
    public Sprite? picture => m_buttonImage.sprite;
    public UIAnimator animator => m_animator;
    public Observable<FriendlyShopGoodsButton> onSubmit => m_submit;

    public void Initialize(UIAnimatorManager uiAnimatorManager)
    {
        uiAnimatorManager.Add(m_animator, () => m_submit.OnNext(this));
        m_offButtonText.text = Words.FriendlyShop_Yours.text;
    }

    public void Setup(GoodsShopData data)
    {
        entry = data;
        goods = hub.goodsDataSet.GetData(data.goodsID) ??
            throw new InvalidDataException($"The shop lists goods {data.goodsID}, which the table of goods lacks. Correct the shop's table.");
        m_buttonText.text = DataPath.BASE_OBJECT.At(goods.mstxtID).text;
        m_buttonImage.sprite = goods.LoadIcon();
        m_priceText.text = FriendlyShopManager.Tickets(data.price);
        SetButtonState(save.goods.HasGoods(data.goodsID));
    }

    /// <summary>
    /// Exactly one of the two is seen, so the price that Setup writes for owned goods, too, stays
    /// hidden.
    /// </summary>
    private void SetButtonState(bool isSoldOut)
    {
        m_price.SetActive(!isSoldOut);
        m_offButton.SetActive(isSoldOut);
    }
}
