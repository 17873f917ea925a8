namespace Kelvo.UI;

/// <summary>
/// A long list that scrolls, on the content of a scroll view. It makes do with a few cells: a row that leaves the view at one
/// end comes back at the other with new entries.
/// </summary>
public sealed class UIInfinityScroll : Component
{
    public enum Direction { Vertical, Horizontal }

    public readonly record struct ItemParam(int itemIndex, SceneObject itemObj);

    /// <summary>Rows that may leave the view before the first of them moves.</summary>
    private const int SPARE_ROWS = 2;

    /// <summary>How many cells there are at most.</summary>
    [Authored] private int m_instantateItemCount = 40;

    /// <summary>Cells in a row; in a list that runs sideways the rows stand upright.</summary>
    [Authored] private int m_splitCount = 1;
    [Authored] private int m_intervalX = 10;
    [Authored] private int m_intervalY = 10;
    [Authored] private Direction m_direction;

    private readonly List<RectTransform> m_scrollItemList = [];
    private readonly Subject<ItemParam> m_setupItem = new();
    private Vector2 m_itemSize;
    private int m_storageCount;
    private int m_storageMaxCount;

    /// <summary>The entry of the first cell; always the first of its row.</summary>
    private int m_currentItemIndex;

    /// <summary>The content, anchored where the list begins.</summary>
    public RectTransform Rect => (RectTransform)transform;

    /// <summary>The cells in the order in which they are seen.</summary>
    public IReadOnlyCollection<RectTransform> ScrollItemList => m_scrollItemList;

    /// <summary>A cell has to be filled for its entry.</summary>
    public Observable<ItemParam> OnSetupItem => m_setupItem;

    public bool IsAlreadyCreateList() => m_scrollItemList.Count > 0;

    private bool isVertical => m_direction == Direction.Vertical;

    /// <summary>From one row to the next.</summary>
    private float rowStep => isVertical ? m_itemSize.Y + m_intervalY : m_itemSize.X + m_intervalX;

    /// <summary>The row at which the view begins, with what has been scrolled of it.</summary>
    private float rowInView => (isVertical ? Rect.anchoredPosition.Y : -Rect.anchoredPosition.X) / rowStep;

    /// <summary>Builds the list anew.</summary>
    /// <param name="storageMaxCount">Entries from here on are never shown.</param>
    /// <param name="callback">Told of each cell once, before it is filled.</param>
    public void CreateScrollItemList(RectTransform baseItem, int storageCount, int storageMaxCount, Action<ItemParam>? callback = null)
    {
        foreach (var cell in m_scrollItemList)
        {
            cell.sceneObject.SetActive(false);
            Destroy(cell.sceneObject);
        }
        m_scrollItemList.Clear();
        (m_currentItemIndex, m_storageMaxCount, m_itemSize) = (0, storageMaxCount, baseItem.size);
        for (var i = 0; i < Math.Min(storageCount, m_instantateItemCount); i++)
        {
            var cell = (RectTransform)SceneObject.Copy(baseItem.sceneObject, transform).transform;
            cell.sceneObject.name = $"{i}";
            cell.anchorMin = cell.anchorMax = new(0, 1);
            m_scrollItemList.Add(cell);
            Place(cell, i);
            cell.sceneObject.SetActive(true);
            callback?.Invoke(new(i, cell.sceneObject));
            SetupItem(i, cell.sceneObject);
        }
        SetupScrollRect(storageCount);
    }

    /// <summary>Makes the content as long as that many entries need.</summary>
    public void SetupScrollRect(int storageCount)
    {
        m_storageCount = storageCount;
        var length = rowStep * ((storageCount + m_splitCount - 1) / m_splitCount);
        Rect.size = isVertical ? Rect.size with { Y = length } : Rect.size with { X = length };
    }

    /// <summary>Has the cells that are seen filled again.</summary>
    public void UpdateItemList()
    {
        var index = m_currentItemIndex;
        foreach (var cell in m_scrollItemList)
            if (cell.sceneObject.isActive)
                SetupItem(index++, cell.sceneObject);
    }

    /// <summary>Shows an entry in a cell, or hides the cell if there is no such entry.</summary>
    public void SetupItem(int itemIndex, SceneObject obj)
    {
        var exists = itemIndex >= 0 && itemIndex < m_storageMaxCount;
        obj.SetActive(exists);
        if (exists)
            m_setupItem.OnNext(new(itemIndex, obj));
    }

    /// <summary>Lets the player scroll, or holds the list where it is.</summary>
    public void SetEnabledScrollRect(bool isEnabled)
    {
        if (sceneObject.FindInParents<ScrollRect>() is { } view)
            view.isEnabled = isEnabled;
    }

    /// <summary>After the view has scrolled and before anything is drawn, so that no gap is ever seen.</summary>
    protected override void OnLateUpdate()
    {
        if (m_scrollItemList.Count == 0)
            return;
        while (rowInView > m_currentItemIndex / m_splitCount + SPARE_ROWS && m_currentItemIndex + m_instantateItemCount < m_storageCount)
            MoveFirstRow();
        while (rowInView < m_currentItemIndex / m_splitCount && m_currentItemIndex > 0)
            MoveLastRow();
    }

    private void MoveFirstRow()
    {
        for (var i = 0; i < m_splitCount; i++)
        {
            var cell = m_scrollItemList[0];
            m_scrollItemList.RemoveAt(0);
            m_scrollItemList.Add(cell);
            Show(cell, m_currentItemIndex + m_instantateItemCount);
            m_currentItemIndex++;
        }
    }

    private void MoveLastRow()
    {
        for (var i = 0; i < m_splitCount; i++)
        {
            var cell = m_scrollItemList[^1];
            m_scrollItemList.RemoveAt(m_scrollItemList.Count - 1);
            m_scrollItemList.Insert(0, cell);
            m_currentItemIndex--;
            Show(cell, m_currentItemIndex);
        }
    }

    private void Show(RectTransform cell, int itemIndex)
    {
        Place(cell, itemIndex);
        if (itemIndex < m_storageCount)
            SetupItem(itemIndex, cell.sceneObject);
        else
            cell.sceneObject.SetActive(false);
    }

    private void Place(RectTransform cell, int itemIndex)
    {
        var (row, place) = Math.DivRem(itemIndex, m_splitCount);
        var corner = (isVertical ? new Vector2(place, row) : new Vector2(row, place)) * (m_itemSize + new Vector2(m_intervalX, m_intervalY));
        cell.anchoredPosition = new(corner.X + m_itemSize.X * cell.pivot.X, -corner.Y - m_itemSize.Y * (1 - cell.pivot.Y));
    }
}
