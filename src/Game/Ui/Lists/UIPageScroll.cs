namespace Kelvo.UI;

/// <summary>
/// A long list as pages of cells, turned by two buttons or the wheel. However long it is, only three pages have cells: those of a
/// page that has been left far behind become the next page.
/// </summary>
public sealed class UIPageScroll : Component, IPointerScroll
{
    private const int MAX_PAGE_COUNT = 3;

    /// <summary>Nobody counts so many dots: from here on a number tells the page.</summary>
    private const int NUMBERED_PAGE_COUNT = 10;

    /// <summary>A cell. It stays the same for as long as the list lives; what it shows changes.</summary>
    public sealed class ItemParam(int itemIndex, int pageIndex, SceneObject itemObj)
    {
        /// <summary>The entry to show. On the last page it may lie beyond the end of the list: such a cell is to look empty.</summary>
        public int itemIndex { get; internal set; } = itemIndex;

        public int pageIndex { get; internal set; } = pageIndex;
        public SceneObject itemObj { get; } = itemObj;
    }

    /// <summary>The strip of all pages, as wide as one of them.</summary>
    [Authored] private RectTransform m_pageListParent;

    /// <summary>The page that the others are copied from; it stands switched off outside the strip.</summary>
    [Authored] private GridLayout m_pageParent;

    [Authored] private UIAnimator m_leftButton;
    [Authored] private UIAnimator m_rightButton;
    [Authored] private int m_horizontalCount = 5;
    [Authored] private int m_verticalCount = 4;
    [Authored] private float m_pageSpace = 50;
    [Authored] private float m_pageSlideTime = 0.2f;

    /// <summary>How long a button is held until it turns on and on, and how often it does.</summary>
    [Authored] private float m_longPressSecond = 0.6f;
    [Authored] private float m_changeSecond = 0.6f;

    /// <summary>A dot, copied for each page; its first child marks the page that is seen.</summary>
    [Authored] private SceneObject? m_pageDot;
    [Authored] private Transform? m_pageDotParent;
    [Authored] private Text? m_pageNumber;

    private readonly UIAnimatorManager m_uiAnimatorManager = new(1);
    private readonly Subject<ItemParam> m_setupItem = new();
    private readonly Subject<Unit> m_changePage = new();
    private readonly List<ItemParam> m_items = [];
    private readonly List<RectTransform> m_pages = [];
    private readonly List<SceneObject> m_dots = [];
    private float? m_dotSpacing;
    private int m_storageCount;
    private StepSequence? m_turn;
    private StepSequence? m_hold;

    /// <summary>The hold has turned pages, so letting go turns none.</summary>
    private bool m_hasRepeated;

    private bool m_isWired;
    private bool m_areButtonsActive;
    private bool m_isKept;

    public int currentPageIndex { get; private set; }
    public int pageCount => m_pages.Count;
    private int onePageCreateCount => m_horizontalCount * m_verticalCount;
    private bool isTurning => m_turn != null;

    /// <summary>A cell has to be filled for its entry.</summary>
    public Observable<ItemParam> OnSetupItem => m_setupItem;

    /// <summary>Another page is seen.</summary>
    public Observable<Unit> OnChangePage => m_changePage;

    public bool IsShowPageItem(int index) => index >= 0 && PageOf(index) == currentPageIndex;

    public int PageOf(int index) => index / onePageCreateCount;

    // ---- Making the list

    /// <summary>Builds the list anew, a page of cells a frame. The buttons wait until the screen switches them on.</summary>
    /// <param name="callback">Told of each cell once, after it has been filled for the first time.</param>
    public async Flow CreateScrollItemList(SceneObject baseItem, int storageCount, Action<ItemParam>? callback = null)
    {
        Clear();
        m_storageCount = storageCount;
        m_pageParent.columnCount = m_horizontalCount;
        WireButtons();
        DeactivateButtonAll();
        for (var page = 0; page < (storageCount + onePageCreateCount - 1) / onePageCreateCount; page++)
        {
            m_pages.Add((RectTransform)CopyActive(m_pageParent.sceneObject, m_pageListParent).transform);
            if (m_pageDot != null)
                m_dots.Add(CopyActive(m_pageDot, m_pageDotParent));
        }
        FitDots();
        PlacePages();
        ShowPage();

        for (var i = 0; i < Math.Min(m_pages.Count, MAX_PAGE_COUNT) * onePageCreateCount; i++)
        {
            var page = i / onePageCreateCount;
            var item = new ItemParam(i, page, SceneObject.Copy(baseItem, m_pages[page]));
            m_items.Add(item);
            m_setupItem.OnNext(item);
            item.itemObj.SetActive(true);
            callback?.Invoke(item);
            if ((i + 1) % onePageCreateCount == 0)
                await Step.nextFrame;
        }

        static SceneObject CopyActive(SceneObject source, Transform? parent)
        {
            var copy = SceneObject.Copy(source, parent);
            copy.SetActive(true);
            return copy;
        }
    }

    /// <summary>Many dots are smaller and closer, so that the buttons beside them keep their places.</summary>
    private void FitDots()
    {
        if (m_pageDot == null || m_pageDotParent?.sceneObject.Find<LineLayout>() is not { } line || m_dots.Count == 0)
            return;
        m_dotSpacing ??= line.spacing;
        var (row, size) = ((RectTransform)m_pageDotParent.parent!, ((RectTransform)m_pageDot.transform).size);
        var room = row.width - ((RectTransform)m_leftButton.transform).width - ((RectTransform)m_rightButton.transform).width - 2 * row.sceneObject.Get<LineLayout>().spacing;
        var share = MathF.Min(1, room / (m_dots.Count * (size.X + m_dotSpacing.Value) - m_dotSpacing.Value));
        line.spacing = share * m_dotSpacing.Value;
        foreach (var dot in m_dots)
            ((RectTransform)dot.transform).size = share * size;
    }

    /// <summary>Has all cells filled again whose entries exist.</summary>
    public void UpdateItemList()
    {
        foreach (var item in m_items.OrderBy(static item => item.itemIndex).ToArray())
            if (item.itemIndex < m_storageCount)
                m_setupItem.OnNext(item);
    }

    /// <summary>Opens the page of an entry at once, and has all cells filled again.</summary>
    public void Show(int itemIndex)
    {
        m_turn?.Dispose();
        currentPageIndex = PageOf(itemIndex);
        var first = Math.Clamp(currentPageIndex - 1, 0, Math.Max(0, m_pages.Count - MAX_PAGE_COUNT));
        var near = Enumerable.Range(first, Math.Min(m_pages.Count, MAX_PAGE_COUNT)).ToArray();
        var filled = m_items.Select(static item => item.pageIndex).Distinct().ToArray();
        foreach (var (before, after) in filled.Except(near).Zip(near.Except(filled)))
            MoveCells(before, after);
        foreach (var item in m_items)
            m_setupItem.OnNext(item);
        SlideTo(-pageStep * currentPageIndex);
        ShowPage();
        m_changePage.OnNext(Unit.Default);
    }

    private void Clear()
    {
        m_turn?.Dispose();
        foreach (var page in m_pages)
            Remove(page.sceneObject);
        foreach (var dot in m_dots)
            Remove(dot);
        m_pages.Clear();
        m_dots.Clear();
        m_items.Clear();
        currentPageIndex = 0;
        SlideTo(0);

        static void Remove(SceneObject gone)
        {
            gone.SetActive(false);
            Destroy(gone);
        }
    }

    // ---- Buttons

    /// <summary>Turns a page when it is pressed; none if there is only one.</summary>
    internal SceneObject? turnButton => Pressables.FindFirst(m_leftButton) ?? Pressables.FindFirst(m_rightButton);

    /// <summary>A lesson points at this page: the buttons, which its screen leaves off, are grey.</summary>
    public void KeepPage()
    {
        m_isKept = true;
        DressButtons();
    }

    public void ActivateButtonWithBroadcast() => ActivateButtons(true);
    public void DeactivateButtonAll() => ActivateButtons(false);

    private void ActivateButtons(bool areActive)
    {
        m_areButtonsActive = areActive;
        RefreshButtons();
    }

    private void RefreshButtons()
    {
        if (m_areButtonsActive && !isTurning)
            m_uiAnimatorManager.ActivateButton(0);
        else
            m_uiAnimatorManager.DeactivateButton(0);
    }

    private void WireButtons()
    {
        if (m_isWired)
            return;
        m_isWired = true;
        Wire(m_leftButton, -1);
        Wire(m_rightButton, 1);
    }

    private void Wire(UIAnimator button, int way)
    {
        button.Initialize(ButtonStates.general);
        button.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
        button.RegistButtonAnimation();
        m_uiAnimatorManager.Regist(0, button);
        button.OnPress.Subscribe(_ =>
        {
            m_hasRepeated = false;
            m_hold = RunWhileActive(TurnWhileHeld(way));
        }).AddTo(this);
        button.OnReturn.Subscribe(_ => m_hold?.Dispose()).AddTo(this);
        button.OnPointUp.Subscribe(_ =>
        {
            m_hold?.Dispose();
            // Let go while a page slides, the button hears nothing of it.
            if (m_hasRepeated && isTurning)
                button.PlayOnReturnAnimation();
        }).AddTo(this);
        button.OnSubmit.Subscribe(_ =>
        {
            if (!m_hasRepeated)
                UpdatePage(way);
        }).AddTo(this);
    }

    private async Flow TurnWhileHeld(int way)
    {
        await Step.RealSeconds(m_longPressSecond);
        m_hasRepeated = true;
        while (true)
        {
            UpdatePage(way);
            await Step.RealSeconds(m_changeSecond);
        }
    }

    /// <summary>The wheel answers when the buttons do. The cell on which a finger lies must not come to show another entry.</summary>
    void IPointerScroll.OnScroll(PointerEvent pointer)
    {
        if (!pointer.isPressed && m_uiAnimatorManager.GetGround(0) is { isAnswering: true })
            UpdatePage(Math.Sign(pointer.scroll.X - pointer.scroll.Y));
    }

    // ---- Turning a page

    private void UpdatePage(int way)
    {
        var next = currentPageIndex + way;
        if (!m_areButtonsActive || isTurning || next == currentPageIndex || next < 0 || next >= m_pages.Count)
            return;
        currentPageIndex = next;
        m_turn = Run(Turn(way));
        RefreshButtons();
    }

    /// <summary>Goes on while the list is hidden, so that no cell is left with what it showed on its old page.</summary>
    private async Flow Turn(int way)
    {
        try
        {
            using var slide = Tweens.Value(this, m_pageListParent.anchoredPosition.X, -pageStep * currentPageIndex, m_pageSlideTime, SlideTo, EasingType.easeInOutCubic, isUnscaled: true);
            await Step.While(() => slide.isRunning);
            ShowPage();
            m_changePage.OnNext(Unit.Default);
            SlidePage(way);
        }
        finally
        {
            m_turn = null;
            RefreshButtons();
        }
    }

    /// <summary>The cells of the page that now lies two behind go to the one that lies ahead, if there are both.</summary>
    private void SlidePage(int way)
    {
        var (before, after) = (currentPageIndex - 2 * way, currentPageIndex + way);
        if (Math.Min(before, after) < 0 || Math.Max(before, after) >= m_pages.Count)
            return;
        foreach (var cell in MoveCells(before, after))
            m_setupItem.OnNext(cell);
    }

    /// <summary>They still have to be filled for their new entries.</summary>
    private List<ItemParam> MoveCells(int before, int after)
    {
        (m_pages[before], m_pages[after]) = (m_pages[after], m_pages[before]);
        PlacePages();
        var moved = m_items.FindAll(item => item.pageIndex == before);
        for (var i = 0; i < moved.Count; i++)
            (moved[i].pageIndex, moved[i].itemIndex) = (after, after * onePageCreateCount + i);
        return moved;
    }

    private float pageStep => m_pageListParent.width + m_pageSpace;

    private void SlideTo(float x) => m_pageListParent.anchoredPosition = m_pageListParent.anchoredPosition with { X = x };

    private void PlacePages()
    {
        var first = m_pageParent.rectTransform.anchoredPosition;
        for (var i = 0; i < m_pages.Count; i++)
            m_pages[i].anchoredPosition = first with { X = first.X + pageStep * i };
    }

    private void ShowPage()
    {
        for (var i = 0; i < m_dots.Count; i++)
            m_dots[i].transform.Child(0).sceneObject.SetActive(i == currentPageIndex);
        if (m_pageNumber != null)
        {
            var isNumbered = m_pages.Count >= NUMBERED_PAGE_COUNT;
            m_pageNumber.sceneObject.SetActive(isNumbered);
            m_pageDotParent?.sceneObject.SetActive(!isNumbered);
            m_pageNumber.text = $"{currentPageIndex + 1} / {m_pages.Count}";
        }
        DressButtons();
    }

    private void DressButtons()
    {
        Dress(m_leftButton, currentPageIndex > 0);
        Dress(m_rightButton, currentPageIndex < m_pages.Count - 1);

        void Dress(UIAnimator button, bool leadsOn)
        {
            if (button.Find<ButtonLook>() is { } look)
                look.isOff = !leadsOn || m_isKept;
        }
    }
}
