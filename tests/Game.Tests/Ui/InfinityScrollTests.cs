/*
 * Checks a scrolling list that shows many entries with few cells, which it fills anew as they come
 * into view. Each test builds a list, scrolls it directly or by finger and wheel, and reads from
 * m_shown which entries the visible cells stand for.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class InfinityScrollTests : ScreenFixture
{
    private readonly SceneObject m_piece;
    private readonly UIInfinityScroll m_list;
    private readonly Dictionary<SceneObject, int> m_shown = [];

    public InfinityScrollTests()
    {
        m_piece = Hang("ScrollList");
        m_list = m_piece.GetInChildren<UIInfinityScroll>();
        // Subscribed before any list is built, so that the first filling of the cells is noted
        // too.
        m_list.OnSetupItem.Subscribe(item => m_shown[item.itemObj] = item.itemIndex);
    }

    private void Build(int entries, int most = int.MaxValue) =>
        m_list.CreateScrollItemList((RectTransform)Box("Cell", 0, 0, 400, 90).transform, entries, most);

    /// <summary>The entries in the view, from above.</summary>
    private IEnumerable<int> seen
    {
        get
        {
            // The step lets the list move its cells after a scroll; without it the old rows would
            // be read.
            Step();
            var view = ((RectTransform)m_piece.transform).screenRect;
            return m_list.ScrollItemList.Where(cell => cell.sceneObject.isActive && cell.screenRect.Overlaps(view))
                .OrderByDescending(static cell => cell.position.Y).Select(cell => m_shown[cell.sceneObject]);
        }
    }

    /// <summary>
    /// A row takes 100 units, as 100 entries make 10,000, though the cell itself is 90 high.
    /// </summary>
    private void ScrollTo(float row) => m_list.Rect.anchoredPosition = new(0, row * 100);

    [Fact]
    public void FewCellsShowAllEntries()
    {
        Build(100);
        Assert.Equal((40, 10_000f), (m_list.ScrollItemList.Count, m_list.Rect.height));
        Assert.Equal([0, 1, 2, 3, 4], seen);
        foreach (var row in (int[])[3, 50, 95, 94, 20, 0])
        {
            ScrollTo(row);
            Assert.Equal(Enumerable.Range(row, 5), seen);
        }
        // Emptied first, so that all 40 cells must be set up again and not just those in view.
        m_shown.Clear();
        m_list.UpdateItemList();
        Assert.Equal(Enumerable.Range(0, 40), m_shown.Values.Order());
    }

    /// <summary>
    /// With 70 entries and a limit of 42 it scrolls to row 45 - 5 = 40, where only 40 and 41 are
    /// left.
    /// </summary>
    [Theory]
    [InlineData(0, 100, 0)]
    [InlineData(5, 100, 5)]
    [InlineData(70, 42, 2)] // from a limit on nothing is shown
    public void ListEndsWhereTheEntriesDo(int entries, int most, int seenAtTheEnd)
    {
        Build(entries, most);
        ScrollTo(MathF.Max(0, MathF.Min(entries, 45) - 5));
        Assert.Equal(seenAtTheEnd, seen.Count());
    }

    [Fact]
    public void ListFollowsTheFingerAndTheWheel()
    {
        Build(100);
        PressAt(MiddleOf(m_piece));
        // Eleven moves of 20 make 220, or 2.2 rows, so entry 2 is the first in view.
        for (var i = 1; i <= 11; i++)
            Drag(MiddleOf(m_piece) + new Vector2(0, 20 * i));
        Wait(0.2f); // held still, so that it doesn't swing on
        Lift();
        Assert.Equal(2, seen.First());
        EngineInput.feed.Scroll(new(0, -10));
        Wait(1);
        Assert.Equal(8, seen.First());
        m_list.SetEnabledScrollRect(false);
        EngineInput.feed.Scroll(new(0, -10));
        Wait(1);
        Assert.Equal(8, seen.First());
    }
}
