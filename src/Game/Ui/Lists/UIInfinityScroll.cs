namespace Kelvo.UI;

using System.Numerics;
using Engine;
using R3;

/// <summary>
/// A long list that scrolls, on the content of a scroll view. It makes do with a few cells: a row that leaves the view at one
/// end comes back at the other with new entries.
/// </summary>
public sealed class UIInfinityScroll : Component
{
    public enum Direction { Vertical, Horizontal }

    public readonly record struct ItemParam(int itemIndex, SceneObject itemObj);

    /// <summary>How many cells there are at most; a multiple of those in a row.</summary>
    [Authored] private int m_instantateItemCount = 40;
    [Authored] private int m_splitCount = 1;
    [Authored] private int m_intervalX = 10;
    [Authored] private int m_intervalY = 10;
    [Authored] private Direction m_direction;
    [Authored] private ScrollRect? m_scrollRect;

    private readonly LinkedList<RectTransform> m_scrollItemList = [];
    private readonly Subject<ItemParam> m_setupItem = new();
    private Vector2 m_itemSize;
    private int m_currentItemIndex;
    private int m_storageCount;
    private int m_storageMaxCount;

    /// <summary>Where the content stood when the first cell was the first of its row.</summary>
    private float m_diffPreFramePosition;

    public RectTransform Rect => (RectTransform)transform;
    public IReadOnlyCollection<RectTransform> ScrollItemList => m_scrollItemList;
    public Observable<ItemParam> OnSetupItem => m_setupItem;
    public bool IsAlreadyCreateList() => m_scrollItemList.Count > 0;

    /// <summary>How far the content has been scrolled: it falls.</summary>
    private float position => m_direction == Direction.Vertical ? -Rect.anchoredPosition.Y : Rect.anchoredPosition.X;

    /// <summary>From one row to the next, along the way that the list scrolls.</summary>
    private float rowStep => m_direction == Direction.Vertical ? m_itemSize.Y + m_intervalY : m_itemSize.X + m_intervalX;

    /// <summary>Builds the list anew.</summary>
    /// <param name="storageMaxCount">Entries from here on are never shown.</param>
    /// <param name="callback">Told of each cell once, before it is filled.</param>
    public void CreateScrollItemList(RectTransform baseItem, int storageCount, int storageMaxCount, Action<ItemParam>? callback = null)
    {
        foreach (var child in transform.children)
            if (child != baseItem)
            {
                child.sceneObject.SetActive(false);
                Destroy(child.sceneObject);
            }
        m_scrollItemList.Clear();
        (m_diffPreFramePosition, m_currentItemIndex, m_storageMaxCount) = (0, 0, storageMaxCount);
        m_itemSize = baseItem.size;
        for (var i = 0; i < Math.Min(storageCount, m_instantateItemCount); i++)
        {
            var cell = (RectTransform)SceneObject.Copy(baseItem.sceneObject, transform).transform;
            cell.sceneObject.name = $"{i}";
            cell.anchorMin = cell.anchorMax = new(0, 1);
            Place(cell, i % m_splitCount, i / m_splitCount);
            m_scrollItemList.AddLast(cell);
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
        Rect.offsetMin = Vector2.Zero;
        Rect.size = m_direction == Direction.Vertical ? Rect.size with { Y = length } : Rect.size with { X = length };
    }

    /// <summary>Has the cells that are seen filled again.</summary>
    public void UpdateItemList()
    {
        var index = m_currentItemIndex;
        foreach (var cell in m_scrollItemList)
            if (cell.sceneObject.isActive)
                SetupItem(index++, cell.sceneObject);
    }

    public void SetupItem(int itemIndex, SceneObject obj)
    {
        var exists = itemIndex >= 0 && itemIndex < m_storageMaxCount;
        obj.SetActive(exists);
        if (exists)
            m_setupItem.OnNext(new(itemIndex, obj));
    }

    public void SetEnabledScrollRect(bool isEnabled)
    {
        if (m_scrollRect != null)
            m_scrollRect.isEnabled = isEnabled;
    }

    protected override void OnUpdate()
    {
        if (m_scrollItemList.Count == 0)
            return;
        // Two rows stay behind the view, so that a small movement back shows no gap.
        while (position - m_diffPreFramePosition < -2 * rowStep && m_instantateItemCount + m_currentItemIndex < m_storageCount)
            MoveFirstRow();
        while (position - m_diffPreFramePosition > 0 && m_currentItemIndex > 0)
            MoveLastRow();
    }

    private void MoveFirstRow()
    {
        m_diffPreFramePosition -= rowStep;
        var row = (m_currentItemIndex + m_instantateItemCount) / m_splitCount;
        for (var column = 0; column < m_splitCount; column++)
        {
            var cell = m_scrollItemList.First!.Value;
            m_scrollItemList.RemoveFirst();
            m_scrollItemList.AddLast(cell);
            Place(cell, column, row);
            var index = m_instantateItemCount + m_currentItemIndex;
            if (index < m_storageCount)
                SetupItem(index, cell.sceneObject);
            else
                cell.sceneObject.SetActive(false);
            m_currentItemIndex++;
        }
    }

    private void MoveLastRow()
    {
        m_diffPreFramePosition += rowStep;
        for (var column = m_splitCount - 1; column >= 0; column--)
        {
            var cell = m_scrollItemList.Last!.Value;
            m_scrollItemList.RemoveLast();
            m_scrollItemList.AddFirst(cell);
            m_currentItemIndex--;
            Place(cell, column, m_currentItemIndex / m_splitCount);
            SetupItem(m_currentItemIndex, cell.sceneObject);
        }
    }

    private void Place(RectTransform cell, int column, int row)
    {
        var (across, along) = m_direction == Direction.Vertical ? (column, row) : (row, column);
        cell.anchoredPosition = new(m_itemSize.X * cell.pivot.X + (m_itemSize.X + m_intervalX) * across, -m_itemSize.Y * (1 - cell.pivot.Y) - (m_itemSize.Y + m_intervalY) * along);
    }
}
