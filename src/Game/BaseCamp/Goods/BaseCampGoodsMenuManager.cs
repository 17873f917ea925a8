namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampFieldManager;
using static Kelvo.BaseCamp.BaseCampGoodsManager;
using static Kelvo.BaseCamp.CampStaff;
using static Kelvo.UI.CommonUIManager;

/// <summary>The list of the player's goods, with what can be done to those that stand somewhere. It lives while it is open.</summary>
public sealed class BaseCampGoodsMenuManager : Component
{
    [Authored] private UIAnimator m_goodsWindowAnimator;
    [Authored] private UIAnimator m_rotateLAnimator;
    [Authored] private UIAnimator m_rotateLButton;
    [Authored] private UIAnimator m_removeAnimator;
    [Authored] private UIAnimator m_removeButton;
    [Authored] private UIAnimator m_exitButton;
    [Authored] private BaseCampGoodsCell m_baseCampGoodsCell;
    [Authored] private UIInfinityScroll m_uiInfinityScroll;

    /// <summary>Seen instead of the list while there is nothing to put up.</summary>
    [Authored] private SceneObject? m_emptyObject;

    /// <summary>The camera comes back from what the list has covered.</summary>
    private const float BACK_SECONDS = 0.3f;

    private List<GoodsData> m_goods = [];
    private bool m_isShowRotateRemove;
    private bool m_isExit;

    private float listWidth => ((RectTransform)m_goodsWindowAnimator.transform).width;
    private UIAnimator[] controls => [m_goodsWindowAnimator, m_rotateLAnimator, m_rotateLButton, m_removeAnimator, m_removeButton, m_exitButton];

    /// <summary>The whole life of the menu.</summary>
    public static async Flow ShowGoodsMenu()
    {
        using var open = Controls.Cover(goods, ui.uiAnimatorManager, (int)CampLayer.Goods, Held.Buttons | Held.QuitKey);
        using var end = Disposable.Create(static () => field.fieldStateType = FieldStateType.Free);
        var entrance = Controls.Hold(goods);
        goods.GoodsMenuButtonWindow.PlayOutAnimation();
        ui.ShowSigns(false);
        await hud.MakeRoom();
        hud.SetSceneTitle(SceneTitleType.GoodsMenu);
        await Step.nextFrame;
        await Step.Until(() => goods.GoodsMenuButtonWindow.IsFinish());

        var menu = await Create();
        await menu.ShowGoodsMenu_Core();
        entrance.Dispose();
        await Step.Until(() => menu.m_isExit);
        using var hold = Controls.Hold(goods);
        await menu.HideGoodsMenu();
        goods.MenuManager = null;
        Destroy(menu.sceneObject);
    }

    // ---- Making it

    private static async Flow<BaseCampGoodsMenuManager> Create()
    {
        var template = new Asset<Template>("prefabs_basecamp/Canvas_goods_Menu");
        await template.Prepare();
        var menu = SceneObject.Copy(template.Load()).Get<BaseCampGoodsMenuManager>();
        goods.MenuManager = menu;
        menu.Initialize();
        return menu;
    }

    public void Initialize()
    {
        m_goods = GetGoodsIDs();
        InitializeGoodsUI();
        SetupUI();
    }

    /// <summary>All that the player can put up, in the order of their numbers.</summary>
    public static List<GoodsData> GetGoodsIDs() =>
        [.. camp.Goods.GetHasGoodIDs().Select(camp.GoodsDataSet.GetData).OfType<GoodsData>().Where(static one => one.category <= Category.SizeS)];

    private void InitializeGoodsUI()
    {
        foreach (var panel in new[] { m_goodsWindowAnimator, m_rotateLAnimator, m_removeAnimator })
            panel.Initialize(ButtonStates.campMenu);
        m_rotateLButton.Initialize(ButtonStates.general);
        m_removeButton.Initialize(ButtonStates.general);
        m_exitButton.Initialize(ButtonStates.coming, buttonType: UIAnimator.ButtonType.Cancel);
        m_exitButton.SetSoundEventID(EventID.Play_SE_SYS_MENU_BACK);
        m_goodsWindowAnimator.OnFinishIn.Subscribe(_ => Run(ui.ShowTutorialHowtoDialog(HowToType.Goods))).AddTo(this);
        foreach (var control in controls)
            ui.Regist(CampLayer.Goods, control);
    }

    private void SetupUI()
    {
        foreach (var button in new[] { m_rotateLButton, m_removeButton, m_exitButton })
            button.RegistButtonAnimation();
        m_rotateLButton.OnSubmit.Subscribe(_ =>
        {
            if (goods.CurrentGoodsStateType == GoodsStateType.RotateRemove)
                goods.Run(goods.RotateBaseCampGoods(isRightRotate: false));
        }).AddTo(this);
        m_removeButton.OnSubmit.Subscribe(_ =>
        {
            if (goods.CurrentGoodsStateType == GoodsStateType.RotateRemove)
                goods.Run(goods.RemoveBaseCampGoods());
        }).AddTo(this);
        m_exitButton.OnSubmit.Subscribe(_ => GoBack()).AddTo(this);

        m_uiInfinityScroll.OnSetupItem.Subscribe(SetupCell).AddTo(this);
        m_uiInfinityScroll.CreateScrollItemList((RectTransform)m_baseCampGoodsCell.transform, m_goods.Count, camp.GoodsDataSet.GetDataCount(),
            item => item.itemObj.Get<BaseCampGoodsCell>().OnPointerUpObservable.Subscribe(cell => goods.Run(goods.OnSelectGoodsCell(cell))).AddTo(this));
        m_emptyObject?.SetActive(m_goods.Count == 0);
        ui.uiAnimatorManager.BeginAt((int)CampLayer.Goods, m_uiInfinityScroll, m_exitButton);
    }

    private void SetupCell(UIInfinityScroll.ItemParam item)
    {
        if (item.itemIndex >= m_goods.Count)
        {
            item.itemObj.SetActive(false);
            return;
        }
        var (cell, shown) = (item.itemObj.Get<BaseCampGoodsCell>(), m_goods[item.itemIndex]);
        cell.Setup(shown, camp.Goods.IsExistGoods(shown.id));
        if (goods.SelectGoodsData == shown)
            cell.Select();
        else
            cell.UnSelect();
    }

    /// <summary>Shows again what is chosen and what stands somewhere.</summary>
    public void Refresh() => m_uiInfinityScroll.UpdateItemList();

    /// <summary>First out of what is being done, then out of the menu.</summary>
    private void GoBack()
    {
        if (goods.CurrentGoodsStateType is GoodsStateType.Menu or GoodsStateType.SelectMark)
            m_isExit = true;
        else if (goods.CurrentGoodsStateType is GoodsStateType.SetFocus or GoodsStateType.RotateRemove)
            goods.Run(LeaveGoods());
    }

    private static async Flow LeaveGoods()
    {
        await goods.ChangeState(GoodsStateType.Menu);
        field.fieldStateType = FieldStateType.Goods;
    }

    // ---- Coming and going

    private async Flow ShowGoodsMenu_Core()
    {
        field.fieldStateType = FieldStateType.Goods;
        ui.uiAnimatorManager.Activate((int)CampLayer.Goods); // its buttons have come since
        goods.ChangeColliderEnabled(true);
        pots.ChangeColliderEnabled(false);
        await goods.ChangeState(GoodsStateType.Menu);
        m_exitButton.PlayInAnimation();
        m_goodsWindowAnimator.PlayInAnimation();
        field.FieldCamera.covered = listWidth;
    }

    private async Flow HideGoodsMenu()
    {
        await goods.ChangeState(GoodsStateType.None);
        goods.GoodsMenuButtonWindow.PlayInAnimation();
        m_exitButton.PlayOutAnimation();
        m_goodsWindowAnimator.PlayOutAnimation();
        Tweens.Value(field, listWidth, 0, BACK_SECONDS, static width => field.FieldCamera.covered = width, EasingType.easeInOutSine);
        await Step.UntilNextFrame(() => m_exitButton.IsFinish(UIAnimation.Out) && m_goodsWindowAnimator.IsFinish(UIAnimation.Out));
        UnRegistUIAnimator();

        hud.SetupAllCommonUI(CommonUIManager.AnimationType.In);
        hud.SetSceneTitle(SceneTitleType.BaseCamp);
        ui.ShowSigns(true);
        goods.ChangeColliderEnabled(false);
        pots.ChangeColliderEnabled(true);
    }

    public void UnRegistUIAnimator()
    {
        foreach (var control in controls)
            ui.UnRegist(CampLayer.Goods, control);
    }

    public async Flow ShowRotateRemoveUI()
    {
        m_isShowRotateRemove = true;
        m_rotateLAnimator.PlayInAnimation();
        m_removeAnimator.PlayInAnimation();
        await Step.UntilNextFrame(() => m_rotateLAnimator.IsFinish(UIAnimation.In) && m_removeAnimator.IsFinish(UIAnimation.In));
    }

    public async Flow HideRotateRemoveUI()
    {
        if (!m_isShowRotateRemove)
            return;
        m_isShowRotateRemove = false;
        m_rotateLAnimator.PlayOutAnimation();
        m_removeAnimator.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_rotateLAnimator.IsFinish(UIAnimation.Out) && m_removeAnimator.IsFinish(UIAnimation.Out));
    }
}
