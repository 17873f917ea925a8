namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampFieldManager;
using static Kelvo.BaseCamp.CampStaff;

/// <summary>
/// The goods that stand at the camp: puts them up as the save says, and lets the player place, turn and take them away. What is done is
/// stored before it is seen.
/// </summary>
public sealed class BaseCampGoodsManager : SingletonMonoBehaviourBase<BaseCampGoodsManager>
{
    private const int FULL_BORDER = 17;
    private const float PAUSE = 0.3f;
    private const float LONG_PAUSE = 0.5f;

    private static readonly int s_markIdle = Crc32.Of("mark_idle");

    /// <summary>What the player is doing with the goods.</summary>
    public enum GoodsStateType
    {
        /// <summary>The menu is closed.</summary>
        None,

        /// <summary>Nothing is chosen.</summary>
        Menu,

        /// <summary>Goods are chosen and wait for their place.</summary>
        SelectMark,

        /// <summary>They go to the place that was tapped.</summary>
        SetFocus,

        /// <summary>Goods that stand somewhere can be turned and taken away.</summary>
        RotateRemove,

        /// <summary>They are turning.</summary>
        Lock,
        Length,
    }

    /// <summary>One more than the matching <see cref="Category"/>.</summary>
    public enum MarkCategory { None, Arch, SizeL, SizeS, Length }

    [Authored] private UIAnimator m_goodsMenuButtonWindow;
    [Authored] private UIAnimator m_goodsMenuButton;
    [Authored] private Text m_goodsMenuButtonText;
    [Authored] private Vector3 m_focusOffset = new(3, 0, 3);
    [Authored] private float m_zoomDistance = 50;

    private readonly List<Animator>[] m_marks = [[], [], []];
    private BaseCampGoods[] m_baseCampGoodsList = [];
    private BaseCampGoods? m_selectBaseCampGoods;

    public UIAnimator GoodsMenuButtonWindow => m_goodsMenuButtonWindow;
    public IReadOnlyList<BaseCampGoods> BaseCampGoodsList => m_baseCampGoodsList;

    /// <summary>Chosen in the menu.</summary>
    public GoodsData? SelectGoodsData { get; private set; }

    public GoodsStateType CurrentGoodsStateType { get; private set; }

    /// <summary>None while the menu is closed.</summary>
    public BaseCampGoodsMenuManager? MenuManager { get; set; }

    private static SavedGoods goods => camp.Goods;

    // ---- Once

    public async Flow Initialize()
    {
        await Step.nextFrame;
        PutUpGoods();
        await Step.nextFrame;
        PutUpMarks();
        await Step.nextFrame;
        m_goodsMenuButtonWindow.Initialize(ButtonStates.hud);
        m_goodsMenuButtonText.text = texts.GoodsMenuButtonText;
        ui.uiAnimatorManager.Add(m_goodsMenuButton, () => Run(BaseCampGoodsMenuManager.ShowGoodsMenu()));
    }

    private void PutUpGoods()
    {
        var places = SceneObject.Copy(new Asset<Template>("prefabs_basecamp/GoodsPlacementData").Load());
        m_baseCampGoodsList = [.. places.FindAll<BaseCampGoods>(includeInactive: true)];
        foreach (var place in m_baseCampGoodsList)
        {
            place.ChangeColliderEnabled(false);
            var entry = goods.GetPlacementData(place.PlacementID);
            var shown = place.isForPlayer ? entry.IsExistGoods() && camp.GoodsDataSet.GetData(entry.goodsID) is { } placed ? [placed] : []
                : camp.GoodsDataSet.GetDataListCategory(place.Category).FindAll(static one => goods.HasGoods(one.id));
            foreach (var one in shown)
                place.Initialize(one, (Direction)entry.direction, isPlayInAnim: false);
        }
    }

    private void PutUpMarks()
    {
        string[] models = ["G_maker_arch", "G_maker_L", "G_maker_S"];
        for (var category = 0; category < models.Length; category++)
        {
            var template = resources.GetAsset<Template>("fbx_goods", models[category]);
            foreach (var place in m_baseCampGoodsList)
            {
                if ((int)place.Category != category)
                    continue;
                var mark = SceneObject.Copy(template, place.transform);
                mark.transform.FindChild("Arrow")!.rotation = Quaternion.Identity; // towards the player, wherever the goods look
                m_marks[category].Add(mark.Get<Animator>());
            }
        }
        ChangeMark(MarkCategory.None);
    }

    /// <summary>The button comes or goes with the HUD.</summary>
    public async Flow PlayGoodsMenuButton(bool isInAnim)
    {
        if (isInAnim)
            m_goodsMenuButtonWindow.ComeIn();
        else
            m_goodsMenuButtonWindow.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_goodsMenuButtonWindow.IsFinish(isInAnim ? UIAnimation.In : UIAnimation.Out));
    }

    public void InitializeTutorial(UIAnimator.ButtonInterrupt.UseData useData) => m_goodsMenuButton.SetupButtonInterrupt(useData);

    public void ChangeColliderEnabled(bool isActive)
    {
        foreach (var place in m_baseCampGoodsList)
            place.ChangeColliderEnabled(isActive);
    }

    // ---- States

    /// <summary>Shows where goods of a kind can go.</summary>
    public void ChangeMark(MarkCategory markCategory)
    {
        for (var category = 0; category < m_marks.Length; category++)
            foreach (var mark in m_marks[category])
            {
                mark.sceneObject.SetActive(category + 1 == (int)markCategory);
                mark.Play(s_markIdle, 0, 0);
            }
    }

    public async Flow ChangeState(GoodsStateType stateType)
    {
        switch (stateType)
        {
            case GoodsStateType.None or GoodsStateType.Menu:
                using (Controls.Hold(this))
                {
                    SelectGoodsData = null;
                    m_selectBaseCampGoods = null;
                    ChangeMark(MarkCategory.None);
                    MenuManager?.Refresh();
                    await Step.Callback(field.ResetCamera);
                    if (CurrentGoodsStateType == GoodsStateType.RotateRemove && MenuManager is { } menu)
                        await menu.HideRotateRemoveUI();
                }
                break;
            case GoodsStateType.SetFocus:
                field.fieldStateType = FieldStateType.GoodsRotate;
                ChangeMark(MarkCategory.None);
                break;
            case GoodsStateType.RotateRemove when MenuManager is { } open:
                await open.ShowRotateRemoveUI();
                break;
        }
        CurrentGoodsStateType = stateType;
    }

    /// <summary>A cell of the menu was tapped: goods that stand somewhere are shown there, others can be placed.</summary>
    public async Flow OnSelectGoodsCell(BaseCampGoodsCell cell)
    {
        using var hold = Controls.Hold(this);
        if (SelectGoodsData != null && SelectGoodsData == cell.GoodsData)
            await ChangeState(GoodsStateType.Menu);
        else
        {
            await ChangeState(GoodsStateType.SelectMark);
            SelectGoodsData = cell.GoodsData;
            ChangeMark((MarkCategory)(SelectGoodsData!.category + 1));
        }
        MenuManager?.Refresh();
        var place = SelectGoodsData == null ? null : Array.Find(m_baseCampGoodsList, place => place.GoodsData == SelectGoodsData);
        if (place != null)
        {
            ChangeMark(MarkCategory.None);
            m_selectBaseCampGoods = place;
            await Focus(place);
            await ChangeState(GoodsStateType.RotateRemove);
        }
        else
        {
            await Step.Callback(field.ResetCamera);
            ShowPlace();
            if (MenuManager is { } menu)
                await menu.HideRotateRemoveUI();
        }
        await Step.Seconds(PAUSE);
        field.fieldStateType = place != null ? FieldStateType.GoodsRotate : FieldStateType.Goods;
    }

    /// <summary>While no place for what was chosen is in view, the camera goes to the nearest.</summary>
    private void ShowPlace()
    {
        var fitting = Array.FindAll(m_baseCampGoodsList, place => place.Category == SelectGoodsData?.category);
        if (fitting.Length > 0 && !Array.Exists(fitting, static place => Pressables.FindPlace(place.Get<Collider>()) != null))
            field.LookAt(fitting.MinBy(static place => Vector3.Distance(place.transform.position, EngineCamera.main!.transform.position))!.transform.position);
    }

    private async Flow Focus(BaseCampGoods place) =>
        await Step.Callback(done => field.ZoomCamera(place.transform.position + m_focusOffset, done, m_zoomDistance));

    // ---- Placing

    /// <summary>A place was tapped.</summary>
    public void SetupGoodsMenu(BaseCampGoods place, FieldStateType fieldState)
    {
        if (place.isForPlayer && fieldState is FieldStateType.Free or FieldStateType.Goods)
            Run(FocusGoods(place));
    }

    public async Flow FocusGoods(BaseCampGoods place)
    {
        if (CurrentGoodsStateType != GoodsStateType.SelectMark || SelectGoodsData is not { } chosen || chosen.category != place.Category)
            return;
        using var hold = Controls.Hold(this);
        await ChangeState(GoodsStateType.SetFocus);
        m_selectBaseCampGoods = place;
        await Focus(place);
        if (place.GoodsData == null)
            await SetBaseCampGoods(place, chosen.id);
        else if (place.GoodsData != chosen)
            await ReplaceBaseCampGoods(place, place, chosen.id, chosen.direction);
    }

    public async Flow SetBaseCampGoods(BaseCampGoods place, int goodsID)
    {
        goods.Placement(place.PlacementID, goodsID, (byte)Direction.Down);
        UpdateAchievementForGoodsPlacement();
        await Save();
        MenuManager?.Refresh();
        place.Initialize(camp.GoodsDataSet.GetData(goodsID)!, Direction.Down, isPlayInAnim: true);
        await place.PlayInAnimation();
        EventID.Play_SE_BASE_OBJECT_SET.Post();
        await Step.Seconds(PAUSE);
        await ChangeState(GoodsStateType.RotateRemove);
    }

    public async Flow ReplaceBaseCampGoods(BaseCampGoods removeGoods, BaseCampGoods setGoods, int goodsID, Direction direction)
    {
        goods.Placement(setGoods.PlacementID, goodsID, (byte)direction);
        await Save();
        EventID.Play_SE_BASE_OBJECT_GET.Post();
        await removeGoods.PlayOutAnimation();
        await Step.Seconds(PAUSE);
        await SetBaseCampGoods(setGoods, goodsID);
    }

    public async Flow RotateBaseCampGoods(bool isRightRotate)
    {
        using var hold = Controls.Hold(this);
        await ChangeState(GoodsStateType.Lock);
        if (m_selectBaseCampGoods is { } place && SelectGoodsData is { } turned)
        {
            goods.Placement(place.PlacementID, turned.id, (byte)place.GetNextDirection(isRightRotate));
            await Save();
            EventID.Play_SE_BASE_OBJECT_TURN.Post();
            await place.PlayRotate(isRightRotate);
        }
        await ChangeState(GoodsStateType.RotateRemove);
    }

    public async Flow RemoveBaseCampGoods()
    {
        using var hold = Controls.Hold(this);
        if (m_selectBaseCampGoods is { } place)
        {
            goods.Placement(place.PlacementID, SavedGoods.NotPlacementID, (byte)Direction.Down);
            await Save();
            MenuManager?.Refresh();
            await ChangeState(GoodsStateType.Menu);
            EventID.Play_SE_BASE_OBJECT_GET.Post();
            await place.PlayOutAnimation();
            await Step.Seconds(LONG_PAUSE);
            field.fieldStateType = FieldStateType.Goods;
        }
    }

    private static Flow Save() => camp.SaveData.SaveCoroutine(isForce: false);

    // ---- Counting

    public int GetPlacementGoodsNum() => m_baseCampGoodsList.Count(static place => goods.GetPlacementData(place.PlacementID).IsExistGoods());
    public bool IsPlacementGoodsAchievementBorder() => GetPlacementGoodsNum() > FULL_BORDER;
    public bool IsPlacementGoodsMax() => GetPlacementGoodsNum() == m_baseCampGoodsList.Length;

    public void UpdateAchievementForGoodsPlacement()
    {
        if (IsPlacementGoodsAchievementBorder())
            hub.achievementSaveAccessor.Increment(AwardID.GoodsFull);
    }
}
