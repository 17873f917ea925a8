namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>Goods in the list of the goods menu; chosen, they wear a ring.</summary>
public sealed class BaseCampGoodsCell : Component
{
    [Authored] private UIAnimator m_cellButton;
    [Authored] private Image m_goodsImage;
    [Authored] private Text m_goodsTitleText;

    /// <summary>Seen while the goods stand somewhere.</summary>
    [Authored] private SceneObject m_setCheckMark;

    private readonly Subject<BaseCampGoodsCell> m_pointerUp = new();

    /// <summary>The cell has been tapped.</summary>
    public Observable<BaseCampGoodsCell> OnPointerUpObservable => m_pointerUp;

    public GoodsData? GoodsData { get; private set; }

    protected override void OnCreated()
    {
        ui.uiAnimatorManager.Add(m_cellButton, () => m_pointerUp.OnNext(this), layer: (int)CampLayer.Goods);
    }

    protected override void OnDestroyed()
    {
        if (ui.IsAlive())
            ui.UnRegist(CampLayer.Goods, m_cellButton);
    }

    public void Setup(GoodsData goodsData, bool isPlacement)
    {
        GoodsData = goodsData;
        m_goodsTitleText.text = DataPath.BASE_OBJECT.At(goodsData.mstxtID).text;
        m_goodsImage.sprite = goodsData.LoadIcon();
        m_setCheckMark.SetActive(isPlacement);
    }

    public void Select() => m_cellButton.Get<ButtonLook>().isChosen = true;
    public void UnSelect() => m_cellButton.Get<ButtonLook>().isChosen = false;
}
