namespace Kelvo.BaseCamp;

using Engine;
using Kelvo.Goods;
using Kelvo.Sound;
using Kelvo.Tutorial;
using Kelvo.UI;
using R3;
using static Kelvo.BaseCamp.BaseCampFieldManager;
using static Kelvo.BaseCamp.BaseCampGoodsManager;
using static Kelvo.UI.CommonUIManager;
using AnimationType = Kelvo.UI.UIAnimator.AnimationType;
using UILayer = Kelvo.BaseCamp.BaseCampUIManager.UILayer;

/// <summary>The list of the player's goods, with what can be done to those that stand somewhere. It lives while it is open.</summary>
public sealed class BaseCampGoodsMenuManager : Component
{
    /// <summary>Parts of the HUD that make room; the name of the screen stays.</summary>
    private static readonly UIType[] s_hudParts = [UIType.UnderLeft, UIType.UnderCenter, UIType.UnderRight, UIType.BatteryGift, UIType.ChallengeStage];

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

    private List<GoodsData> m_goods = [];
    private bool m_isShowRotateRemove;
    private bool m_isExit;

    private static BaseCampManager camp => BaseCampManager.instance;
    private static BaseCampGoodsManager goods => BaseCampGoodsManager.instance;
    private static BaseCampFieldManager field => BaseCampFieldManager.instance;
    private static BaseCampPotManager pots => BaseCampPotManager.instance;
    private static BaseCampUIManager ui => BaseCampUIManager.instance;
    private static CommonUIManager hud => CommonUIManager.instance;
    private UIAnimator[] controls => [m_goodsWindowAnimator, m_rotateLAnimator, m_rotateLButton, m_removeAnimator, m_removeButton, m_exitButton];

    /// <summary>The whole life of the menu.</summary>
    public static IEnumerator<Step?> ShowGoodsMenu()
    {
        using var open = Controls.Open(goods, ui.uiAnimatorManager, (int)UILayer.Goods, Held.Buttons | Held.QuitKey);
        using var end = Disposable.Create(static () => field.fieldStateType = FieldStateType.Free);
        var entrance = Controls.Hold(goods);
        goods.GoodsMenuButtonWindow.PlayOutAnimation();
        ShowMarks(false);
        yield return Step.Run(hud.SetupCommonUICoroutine(s_hudParts, CommonUIManager.AnimationType.Out));
        hud.SetSceneTitle(SceneTitleType.GoodsMenu);
        yield return null;
        yield return Step.Until(() => goods.GoodsMenuButtonWindow.IsFinish());

        yield return Step.Run(Create(), out var created);
        var menu = created.Get<BaseCampGoodsMenuManager>();
        yield return Step.Run(menu.ShowGoodsMenu_Core());
        entrance.Dispose();
        yield return Step.Until(() => menu.m_isExit);
        using var hold = Controls.Hold(goods);
        yield return Step.Run(menu.HideGoodsMenu());
        goods.MenuManager = null;
        Destroy(menu.sceneObject);
    }

    private static void ShowMarks(bool isActive)
    {
        field.SetActiveGlimbleVisitIcon(isActive);
        pots.SetActiveCookingPotUI(isActive);
    }

    // ---- Making it

    private static IEnumerator<Step?> Create()
    {
        var template = new Asset<Template>("prefabs_basecamp/Canvas_goods_Menu");
        yield return Step.Run(template.Prepare());
        var menu = SceneObject.Copy(template.Load()).Get<BaseCampGoodsMenuManager>();
        goods.MenuManager = menu;
        menu.Initialize();
        yield return Step.Result(menu);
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
            ui.Regist(UILayer.Goods, control);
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

    private static IEnumerator<Step?> LeaveGoods()
    {
        yield return Step.Run(goods.ChangeState(GoodsStateType.Menu));
        field.fieldStateType = FieldStateType.Goods;
    }

    // ---- Coming and going

    private IEnumerator<Step?> ShowGoodsMenu_Core()
    {
        field.fieldStateType = FieldStateType.Goods;
        ui.uiAnimatorManager.Activate((int)UILayer.Goods); // its buttons have come since
        goods.ChangeColliderEnabled(true);
        pots.ChangeColliderEnabled(false);
        yield return Step.Run(goods.ChangeState(GoodsStateType.Menu));
        m_exitButton.PlayInAnimation();
        m_goodsWindowAnimator.PlayInAnimation();
    }

    private IEnumerator<Step?> HideGoodsMenu()
    {
        yield return Step.Run(goods.ChangeState(GoodsStateType.None));
        goods.GoodsMenuButtonWindow.PlayInAnimation();
        m_exitButton.PlayOutAnimation();
        m_goodsWindowAnimator.PlayOutAnimation();
        yield return Step.UntilNextFrame(() => m_exitButton.IsFinish(AnimationType.Out) && m_goodsWindowAnimator.IsFinish(AnimationType.Out));
        UnRegistUIAnimator();

        hud.SetupAllCommonUI(CommonUIManager.AnimationType.In);
        hud.SetSceneTitle(SceneTitleType.BaseCamp);
        ShowMarks(true);
        goods.ChangeColliderEnabled(false);
        pots.ChangeColliderEnabled(true);
    }

    public void UnRegistUIAnimator()
    {
        foreach (var control in controls)
            ui.UnRegist(UILayer.Goods, control);
    }

    public IEnumerator<Step?> ShowRotateRemoveUI()
    {
        m_isShowRotateRemove = true;
        m_rotateLAnimator.PlayInAnimation();
        m_removeAnimator.PlayInAnimation();
        yield return Step.UntilNextFrame(() => m_rotateLAnimator.IsFinish(AnimationType.In) && m_removeAnimator.IsFinish(AnimationType.In));
    }

    public IEnumerator<Step?> HideRotateRemoveUI()
    {
        if (!m_isShowRotateRemove)
            yield break;
        m_isShowRotateRemove = false;
        m_rotateLAnimator.PlayOutAnimation();
        m_removeAnimator.PlayOutAnimation();
        yield return Step.UntilNextFrame(() => m_rotateLAnimator.IsFinish(AnimationType.Out) && m_removeAnimator.IsFinish(AnimationType.Out));
    }
}
