/*
 * Checks a paged list that keeps cells for at most three pages of 20 entries and fills them anew
 * as pages turn. The constructor subscribes to OnSetupItem before a list is built, so m_filled
 * holds the order in which entries were set up and m_entries the entry that a cell shows now. A
 * test calls Build, turns pages with taps, the wheel or Show, and compares seen, m_filled and
 * currentPageIndex with the numbers from Page.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class PageScrollTests : ScreenFixture
{
    private readonly UIPageScroll m_list;
    private readonly SceneObject m_back;
    private readonly SceneObject m_on;
    private readonly List<int> m_filled = [];
    private readonly Dictionary<SceneObject, int> m_entries = [];

    public PageScrollTests()
    {
        var piece = Hang("PageList");
        m_list = piece.Get<UIPageScroll>();
        m_back = piece.transform.FindChild("Turn/Back")!.sceneObject;
        m_on = piece.transform.FindChild("Turn/On")!.sceneObject;
        EngineObject.Destroy(piece.transform.FindChild("Turn/Number")!.sceneObject.Get<UITextSetting>()); // asks the game for its language
        Step();
        m_list.OnSetupItem.Subscribe(item =>
        {
            m_filled.Add(item.itemIndex);
            m_entries[item.itemObj] = item.itemIndex;
        });
    }

    private void Build(int entries)
    {
        // Building runs over several frames, so the loop steps until it is done, with 100 frames
        // as the limit. m_filled is cleared afterwards, so tests see what later turns fill.
        var building = StepRunner.Start(m_list.CreateScrollItemList(Box("Cell", 0, 0, 10, 10), entries));
        for (var i = 0; i < 100 && !building.isDone; i++)
            Step();
        m_list.ActivateButtonWithBroadcast();
        m_filled.Clear();
    }

    private static void Tap(SceneObject button)
    {
        PressAt(MiddleOf(button));
        Lift();
        // Long enough for the page to finish sliding, so that seen is read at rest.
        Wait(0.6f);
    }

    /// <summary>The entries in the view, from the upper left.</summary>
    private IEnumerable<int> seen
    {
        get
        {
            var view = ((RectTransform)m_list.transform).screenRect;
            // Cells of an earlier build stay in m_entries, so destroyed ones are left out here.
            // The cells kept for the pages next to the current one fall outside the view.
            return m_entries.Where(cell => cell.Key.IsAlive() && view.Contains(MiddleOf(cell.Key)))
                .OrderByDescending(static cell => MiddleOf(cell.Key).Y).ThenBy(static cell => MiddleOf(cell.Key).X).Select(static cell => cell.Value);
        }
    }

    private static IEnumerable<int> Page(int page) => Enumerable.Range(page * 20, 20);

    /// <summary>
    /// Pages are rounded up, so 45 entries make 3, and cells stop at 3 * 20 = 60 even for 15 pages.
    /// Back on the first page must do nothing, also when the list is empty.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(25, 2, 40)]
    [InlineData(45, 3, 60)] // the rest of the last page gets cells too, which look empty
    [InlineData(300, 15, 60)]
    public void OnlyThreePagesHaveCells(int entries, int pages, int cells)
    {
        Build(entries);
        Assert.Equal((pages, cells), (m_list.pageCount, m_entries.Count));
        Tap(m_back);
        Assert.Equal(0, m_list.currentPageIndex);
    }

    [Fact]
    public void CellsThatFellBehindFillThePageAhead()
    {
        Build(100);
        Tap(m_on);
        // Pages 0 to 2 already have cells, so the first turn fills none. The second leaves page 0
        // behind and reuses its cells for page 3.
        Assert.Empty(m_filled);
        Tap(m_on);
        Assert.Equal(Page(3), m_filled);
        Assert.Equal(Page(2), seen);
        Tap(m_on);
        Tap(m_on);
        Assert.Equal(Page(4), seen);
        Assert.True(m_list.IsShowPageItem(80) && m_list.IsShowPageItem(99) && !m_list.IsShowPageItem(79));

        m_filled.Clear();
        Tap(m_back);
        Tap(m_back);
        Assert.Equal(Page(1), m_filled);
        Tap(m_back);
        Tap(m_back);
        Assert.Equal(Page(0), seen);

        m_filled.Clear();
        m_list.UpdateItemList();
        Assert.Equal(Enumerable.Range(0, 60), m_filled);
    }

    [Theory]
    [InlineData(100, 2, 0)]
    [InlineData(300, 0, 299)]
    [InlineData(300, 5, 130)]
    [InlineData(45, 1, 44)]
    [InlineData(15, 0, 3)]
    public void ThePageOfAnEntryOpensAtOnce(int entries, int turns, int entry)
    {
        Build(entries);
        for (var i = 0; i < turns; i++)
            Tap(m_on);
        PressAt(MiddleOf(m_on));
        Lift(); // it may still be turning
        m_list.Show(entry);
        Step(2);
        var page = entry / 20;
        Assert.Equal(Page(page), seen);
        Tap(m_back);
        Assert.Equal(Page(Math.Max(0, page - 1)), seen);
        Tap(m_on);
        Tap(m_on);
        // Back and then twice on ends one page after the start. From page 0 back goes nowhere, so
        // the same taps end on page 2. The last page is the limit in both cases.
        Assert.Equal(Page(Math.Min(m_list.pageCount - 1, page + (page == 0 ? 2 : 1))), seen);
    }

    [Fact]
    public void HeldButtonTurnsOnAndOnUntilItIsLetGo()
    {
        Build(300);
        PressAt(MiddleOf(m_on));
        Wait(2);
        Lift();
        Wait(1);
        Assert.Equal(3, m_list.currentPageIndex);
        Assert.Equal(Page(3), seen);

        EngineInput.feed.Scroll(new(0, -1));
        Step();
        // This turn of the wheel comes during the slide and must be ignored, so both together lead
        // from page 3 to 4.
        EngineInput.feed.Scroll(new(0, -1)); // while the page slides
        Wait(1);
        Assert.Equal(4, m_list.currentPageIndex);
    }

    [Fact]
    public void QuickClicksTurnAPageEach()
    {
        Build(300);
        // The clicks come faster than the 0.6 seconds that Tap allows for a slide, yet unlike the
        // wheel none may be lost: six clicks, six pages.
        for (var click = 0; click < 6; click++)
        {
            PressAt(MiddleOf(m_on));
            Step(3);
            Lift();
            Wait(0.12f); // five in a second
        }
        Wait(1);
        Assert.Equal(6, m_list.currentPageIndex);
        Assert.Equal(Page(6), seen);
    }

    [Fact] // A list that is hidden while a page turns must not come back with cells of the page before.
    public void HiddenListTurnsItsPageToTheEnd()
    {
        Build(100);
        Tap(m_on);
        PressAt(MiddleOf(m_on));
        Lift();
        m_list.sceneObject.SetActive(false);
        Wait(1);
        // The turn to page 2 was cut off by hiding the list, but page 3 has to be filled while it
        // is hidden.
        Assert.Equal(Page(3), m_filled);
        m_list.sceneObject.SetActive(true);
        Wait(1);
        Tap(m_on);
        Assert.Equal(Page(3), seen);
    }

    [Fact]
    public void ListCanBeBuiltAgainAndStandsStillForOthers()
    {
        Build(100);
        Tap(m_on);
        // Building again from page 1 has to start over at page 0 with the new entries.
        Build(30);
        Assert.Equal(Page(0), seen);
        // The tap must still turn the page with game time stopped, so the slide cannot depend on
        // scaled time.
        Time.scale = 0;
        Tap(m_on);
        Assert.Equal(Page(1), seen);

        m_list.DeactivateButtonAll();
        Tap(m_back);
        Assert.Equal(1, m_list.currentPageIndex);
    }
}
