namespace Kelvo.UI;

using Engine;
using R3;

/// <summary>
/// A long list as pages of cells that two buttons turn. However long it is, only three pages have cells: those of a page that
/// has been left far behind become the next page.
/// </summary>
public sealed class UIPageScroll : Component
{
    private const int MAX_PAGE_COUNT = 3;

    /// <summary>Pages with cells on each side of the one that is seen.</summary>
    private const int EXTRA_PAGE_COUNT = 1;

    /// <summary>A cell. It stays the same for as long as the list lives; what it shows changes.</summary>
    public sealed class ItemParam(int itemIndex, int pageIndex, SceneObject itemObj)
    {
        public int itemIndex { get; internal set; } = itemIndex;
        public int pageIndex { get; internal set; } = pageIndex;
        public SceneObject itemObj { get; } = itemObj;
    }

    /// <summary>The strip of all pages, as wide as one of them.</summary>
    [Authored] private RectTransform m_pageListParent = null!;

    /// <summary>The page that the others are copied from; it stands switched off outside the strip.</summary>
    [Authored] private GridLayout m_pageParent = null!;
    [Authored] private UIAnimator m_leftButton = null!;
    [Authored] private UIAnimator m_rightButton = null!;
    [Authored] private int m_horizontalCount = 5;
    [Authored] private int m_verticalCount = 4;
    [Authored] private float m_pageSpace = 50;
    [Authored] private float m_pageSlideTime = 0.2f;

    /// <summary>How long a button is held until it turns on and on, and how often it does.</summary>
    [Authored] private float m_longPressSecond = 0.6f;
    [Authored] private float m_changeSecond = 0.6f;

    /// <summary>Turns also while game time stands still.</summary>
    [Authored] private bool m_useEstimatedTime;

    /// <summary>A dot, copied for each page; its first child marks the page that is seen.</summary>
    [Authored] private SceneObject? m_pageDot;
    [Authored] private Transform? m_pageDotParent;

    private readonly UIAnimatorManager m_uiAnimatorManager = new(1);
    private readonly Subject<ItemParam> m_setupItem = new();
    private readonly Subject<Unit> m_changePage = new();
    private readonly List<ItemParam> m_items = [];
    private readonly List<RectTransform> m_pages = [];
    private readonly List<SceneObject> m_marks = [];
    private int m_storageCount;
    private StepSequence? m_recycling;
    private bool m_isWired;

    /// <summary>1 while the right button is held, -1 for the left one.</summary>
    private int m_heldWay;
    private float m_heldSeconds;

    /// <summary>Seconds of the hold at which the next page is turned.</summary>
    private float m_nextTurn;

    /// <summary>The hold has turned pages, so letting go turns none.</summary>
    private bool m_hasRepeated;

    public int currentPageIndex { get; private set; }
    public int pageCount => m_pages.Count;
    private int onePageCreateCount => m_horizontalCount * m_verticalCount;

    /// <summary>A cell has to be filled for its index, which may lie beyond the end of the list.</summary>
    public Observable<ItemParam> OnSetupItem => m_setupItem;

    /// <summary>Another page is seen.</summary>
    public Observable<Unit> OnChangePage => m_changePage;

    public void DeactivateButtonAll() => m_uiAnimatorManager.DeactivateButtonAll();
    public void ActivateButtonWithBroadcast() => m_uiAnimatorManager.ActivateButtonWithBroadcast(0);
    public bool IsShowPageItem(int index) => index >= 0 && index / onePageCreateCount == currentPageIndex;

    // ---- Making the list

    /// <summary>Builds the list anew, a cell a frame. The buttons wait until the screen switches them on.</summary>
    /// <param name="callback">Told of each cell once, after it has been filled for the first time.</param>
    public IEnumerator<Step?> CreateScrollItemList(SceneObject baseItem, int storageCount, Action<ItemParam>? callback = null)
    {
        Clear();
        m_storageCount = storageCount;
        m_pageParent.columnCount = m_horizontalCount;
        WireButtons();
        DeactivateButtonAll();

        for (var page = 0; page < (storageCount + onePageCreateCount - 1) / onePageCreateCount; page++)
        {
            m_pages.Add((RectTransform)SceneObject.Copy(m_pageParent.sceneObject, m_pageListParent).transform);
            m_pages[page].sceneObject.SetActive(true);
            if (m_pageDot == null)
                continue;
            var dot = SceneObject.Copy(m_pageDot, m_pageDotParent);
            dot.SetActive(true);
            m_marks.Add(dot.transform.Child(0).sceneObject);
        }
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
            yield return null;
        }
    }

    private void Clear()
    {
        m_recycling?.Dispose();
        foreach (var page in m_pages)
            Remove(page.sceneObject);
        foreach (var mark in m_marks)
            Remove(mark.transform.parent!.sceneObject);
        m_pages.Clear();
        m_marks.Clear();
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
        button.SetUpdateMode(m_useEstimatedTime ? AnimatorUpdateMode.UnscaledTime : AnimatorUpdateMode.Normal);
        button.RegistButtonAnimation();
        m_uiAnimatorManager.Regist(0, button);
        button.OnPress.Subscribe(_ => (m_heldWay, m_heldSeconds, m_nextTurn, m_hasRepeated) = (way, 0, m_longPressSecond, false)).AddTo(this);
        button.OnPointUp.Subscribe(_ => m_heldWay = 0).AddTo(this);
        button.OnReturn.Subscribe(_ => m_heldWay = 0).AddTo(this);
        button.OnSubmit.Subscribe(_ =>
        {
            if (!m_hasRepeated)
                UpdatePage(way);
        }).AddTo(this);
    }

    protected override void OnUpdate()
    {
        if (m_heldWay == 0)
            return;
        m_heldSeconds += Time.unscaledDelta;
        if (m_heldSeconds < m_nextTurn)
            return;
        m_nextTurn += m_changeSecond;
        m_hasRepeated = true;
        UpdatePage(m_heldWay);
    }

    // ---- Turning a page

    private void UpdatePage(int way)
    {
        var next = currentPageIndex + way;
        if (next < 0 || next >= m_pages.Count)
            return;
        currentPageIndex = next;
        DeactivateButtonAll();
        Tweens.Value(this, m_pageListParent.anchoredPosition.X, PlaceOf(next), m_pageSlideTime, SlideTo, EasingType.easeInOutCubic, isUnscaled: m_useEstimatedTime, completed: () =>
        {
            m_changePage.OnNext(Unit.Default);
            ShowPage();
            m_recycling = Run(SlidePage(way));
        });
    }

    private void SlideTo(float x) => m_pageListParent.anchoredPosition = m_pageListParent.anchoredPosition with { X = x };
    private float PlaceOf(int page) => -(m_pageListParent.width + m_pageSpace) * page;

    private void ShowPage()
    {
        for (var i = 0; i < m_marks.Count; i++)
            m_marks[i].SetActive(i == currentPageIndex);
        Dress(m_leftButton, currentPageIndex > 0);
        Dress(m_rightButton, currentPageIndex < m_pages.Count - 1);

        static void Dress(UIAnimator button, bool leadsOn)
        {
            if (button.Find<ButtonLook>() is { } look)
                look.isOff = !leadsOn;
        }
    }

    /// <summary>The cells of the page that now lies two behind go to the one that lies ahead.</summary>
    private IEnumerator<Step?> SlidePage(int way)
    {
        var before = currentPageIndex - way * (EXTRA_PAGE_COUNT + 1);
        var after = currentPageIndex + way * EXTRA_PAGE_COUNT;
        if (before >= 0 && before < m_pages.Count && after >= 0 && after < m_pages.Count)
        {
            (m_pages[before], m_pages[after]) = (m_pages[after], m_pages[before]);
            PlacePages();
            var moved = m_items.FindAll(item => item.pageIndex == before);
            for (var i = 0; i < moved.Count; i++)
                (moved[i].pageIndex, moved[i].itemIndex) = (after, after * onePageCreateCount + i);
            for (var i = 0; i < moved.Count; i++)
            {
                m_setupItem.OnNext(moved[i]);
                if (i % m_horizontalCount == 0)
                    yield return null; // a row a frame
            }
        }
        ActivateButtonWithBroadcast();
    }

    private void PlacePages()
    {
        var step = m_pageListParent.width + m_pageSpace;
        for (var i = 0; i < m_pages.Count; i++)
        {
            m_pages[i].siblingIndex = i;
            m_pages[i].anchoredPosition = m_pages[i].anchoredPosition with { X = m_pageParent.rectTransform.anchoredPosition.X + step * i };
        }
    }

    /// <summary>Has all cells filled again whose entries exist.</summary>
    public void UpdateItemList()
    {
        foreach (var item in m_items.OrderBy(static item => item.itemIndex))
            if (item.itemIndex < m_storageCount)
                m_setupItem.OnNext(item);
    }

    protected override void OnDisabled()
    {
        m_heldWay = 0;
        m_recycling?.Dispose();
        m_recycling = null;
    }
}
