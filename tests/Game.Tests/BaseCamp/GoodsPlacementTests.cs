/*
 * Plays the goods menu of the camp through taps and compares the save and the scene with what the
 * player should have got. A test prepares the save in the callback of CampHost, opens the menu by
 * its window button, picks goods with Choose and taps a spot with TapOnPlace. Both helpers wait
 * out the seconds that follow a tap, so an assertion may come straight after them. What is seen is
 * read from the BaseCampGoodsManager and BaseCampFieldManager instances, so a host has to exist
 * before PlaceOf is called.
 */
namespace Kelvo.Tests.BaseCamp;

using Xunit;

public sealed class GoodsPlacementTests
{
    private const string MENU = "Canvas_goods_Menu(Clone)";

    /// <summary>
    /// Takes the first place of the category from the manager's present list and throws if there is
    /// none, so it finds the right object again after a change of scene.
    /// </summary>
    private static BaseCampGoods PlaceOf(Category category) => BaseCampGoodsManager.instance.BaseCampGoodsList.First(place => place.Category == category);

    [Theory]
    [InlineData(Category.PCharmCustom, HowToType.CustomPCharm, ScenePath.CUSTOMCHARM_CUSTOMCHARM)]
    [InlineData(Category.PStoneCustom, HowToType.CustomPStone, ScenePath.CUSTOMSTONE_CUSTOMSTONE)]
    public void BenchInvitesUntilThePlayerHasBeenThere(Category category, HowToType guide, string work)
    {
        // Filled in by the save callback, because the flag's number stands in the guide's row; the
        // test needs the same flag again further down.
        Flag known = default;
        using var camp = new CampHost(save =>
        {
            known = new Asset<TutorialDataSet>("resident/TutorialDataSet").Load().GetData((int)guide)!.viewFlagNo;
            save.flagWork.ResetFlag(known);
        });
        var bench = PlaceOf(category);
        BaseCampFieldManager.instance.ZoomCamera(bench.transform.position, null, 40);
        CampHost.Wait(1);
        // Set while the sign still stands, since the next line needs its spot on the screen. The
        // sign is expected to be gone once the camp has been entered again.
        camp.save.flagWork.SetFlag(known);
        GameHost.Tap(bench.sign!.screenRect.center);
        camp.Wait(() => Scenes.Find(work) is { isLoaded: true } && !scenes.isSceneChangeRunning, "The bench");
        camp.Tap("Canvas/Exit");
        camp.Wait(static () => Scenes.Find(ScenePath.BASECAMP_BASECAMP) is { isLoaded: true } && CampHost.isFree, "The camp");

        // Looked up again, as bench was fetched before the trip to the other scene.
        Assert.Null(PlaceOf(category).sign);
        camp.Tap(PlaceOf(category)); // it still opens
        camp.Wait(() => Scenes.Find(work) is { isLoaded: true } && !scenes.isSceneChangeRunning, "The bench");
    }

    [Fact]
    public void GoodsArePlacedReplacedTurnedAndTakenAway()
    {
        using var session = Session.Begin();
        // The two lowest ids in rising order, so that small[0] is expected in cell 0 of the list
        // and small[1] in cell 1.
        int[] small = [.. Bundle("GoodsDataSet").Where(static goods => goods.category == Category.SizeS).Select(static goods => goods.id).Order().Take(2)];
        using var camp = new CampHost(save =>
        {
            // Cells are chosen by their index, so goods that a new save may own already have to
            // go, or cell 0 could hold something else.
            foreach (var old in save.goods.GetHasGoodIDs())
                save.goods.hasDatas.RemoveAll(goods => goods.id == old);
            foreach (var id in small)
                save.goods.AddGoods(id);
        });
        camp.Tap("BaseCampGoodsManager/Window/Goods");
        Choose(camp, 0);
        var place = PlaceOf(Category.SizeS);
        TapOnPlace(camp, PlaceOf(Category.Arch)); // too large a place
        // The refused tap places nothing but leaves the goods chosen, which is why the next tap
        // can place them without another Choose.
        Assert.Equal(0, BaseCampGoodsManager.instance.GetPlacementGoodsNum());
        TapOnPlace(camp, place);
        Expect(small[0], Direction.Down);

        Choose(camp, 1);
        TapOnPlace(camp, place);
        Expect(small[1], Direction.Down);
        // Goods that are replaced go back to the player instead of being used up.
        Assert.True(camp.save.goods.HasGoods(small[0]));

        // Starts from Down. The fifth turn shows that the circle closes, and it leaves the goods
        // facing Left, so the Down expected after the removal has to come from a reset.
        foreach (var direction in new[] { Direction.Left, Direction.Up, Direction.Right, Direction.Down, Direction.Left })
        {
            camp.Tap(MENU + "/Turn/Button");
            CampHost.Wait(2);
            Expect(small[1], direction);
        }
        camp.Tap(MENU + "/Remove/Button");
        CampHost.Wait(2);
        Expect(-1, Direction.Down);

        camp.Tap(MENU + "/Exit");
        camp.WaitUntilFree();
        Assert.Null(place.GoodsData);

        // Reads the save and not the scene. An empty place is stored as goods -1 facing Down.
        void Expect(int goods, Direction direction)
        {
            var entry = camp.save.goods.GetPlacementData(place.PlacementID);
            Assert.Equal((goods, direction), (entry.goodsID, (Direction)entry.direction));
        }
    }

    [Fact]
    public void AwardForAFullCampComesWithTheSpotThatItsTextNames()
    {
        using var camp = new CampHost();
        var (manager, awards) = (BaseCampGoodsManager.instance, hub.achievementSaveAccessor);
        // Joins the digits of the award's text into one number: "Fill 12 places" would give 12. A
        // text with two numbers would break this, as "3 of 12" would give 312.
        var named = int.Parse(string.Concat(DataPath.COUNT_DESC.At((int)AwardID.GoodsFull).text.Where(char.IsAsciiDigit)), System.Globalization.CultureInfo.InvariantCulture);
        // Take yields fewer spots if the camp has less than the text says, and the loop then fails
        // on its index.
        BaseCampGoods[] spots = [.. manager.BaseCampGoodsList.Where(static place => place.isForPlayer).Take(named)];
        for (var i = 0; i < named; i++)
        {
            // Checked before each placement, so the award must still be missing with named - 1
            // goods in place and come with the last one.
            Assert.Equal(0, awards.Get(AwardID.GoodsFull));
            camp.save.goods.Placement(spots[i].PlacementID, 301, 0);
            // Placement is called on the save alone, so the manager has to be told to look at the
            // award.
            manager.UpdateAchievementForGoodsPlacement();
        }
        Assert.Equal(1, awards.Get(AwardID.GoodsFull));
    }

    [Fact] // Behind this one lies a larger place, which reaches over it.
    public void SmallPlaceInFrontOfALargeOneTakesGoods()
    {
        using var camp = new CampHost(static save =>
        {
            foreach (var old in save.goods.GetHasGoodIDs())
                save.goods.hasDatas.RemoveAll(goods => goods.id == old);
            save.goods.AddGoods(301);
        });
        camp.Tap("BaseCampGoodsManager/Window/Goods");
        Choose(camp, 0);
        var place = BaseCampGoodsManager.instance.BaseCampGoodsList.First(static place => place.PlacementID == 17);
        // Passing the present distance moves the view without zooming, so the two places overlap
        // as they do at the usual distance.
        BaseCampFieldManager.instance.ZoomCamera(place.transform.position, null, BaseCampFieldManager.instance.FieldCamera.distance);
        CampHost.Wait(1);
        TapOnPlace(camp, place);
        Assert.Equal(301, camp.save.goods.GetPlacementData(17).goodsID);
    }

    [Fact]
    public void WhoeverChoosesGoodsSeesAPlaceForThem()
    {
        using var camp = new CampHost(static save =>
        {
            save.goods.hasDatas.Clear();
            save.goods.AddGoods(201);
        });
        camp.Tap("BaseCampGoodsManager/Window/Goods");
        CampHost.Wait(2);
        BaseCampFieldManager.instance.LookAt(new(0, 0, 4)); // all large places lie around the camp
        CampHost.Wait(1);
        // Makes sure that no large place is in sight beforehand; otherwise the last check would
        // pass even if choosing goods didn't move the camera.
        Assert.Equal(0, CountSeen());
        Choose(camp, 0);
        Assert.NotEqual(0, CountSeen());

        // A place counts as seen when a spot to press can be found for its collider, which asks
        // more than that it exists.
        static int CountSeen() => BaseCampGoodsManager.instance.BaseCampGoodsList.Count(static place => place.Category == Category.SizeL && Kelvo.Input.Pressables.FindPlace(place.Get<Collider>()) != null);
    }

    [Theory, InlineData(1280), InlineData(960)]
    public void NoPlaceStaysBelowTheList(int width)
    {
        using var camp = new CampHost();
        // Resized before the menu opens, so the list is measured in its new layout. With a height
        // of 720 the widths give 16:9 and 4:3.
        Engine.Screen.Resize(width, 720);
        camp.Tap("BaseCampGoodsManager/Window/Goods");
        CampHost.Wait(2);
        var list = CampHost.Find(MENU + "/List")!.screenRect;
        var view = BaseCampFieldManager.instance;
        foreach (var place in BaseCampGoodsManager.instance.BaseCampGoodsList.Where(static place => place.isForPlayer))
        {
            view.ZoomCamera(place.transform.position, null, view.FieldCamera.distance);
            CampHost.Wait(0.5f);
            var seen = EngineCamera.main!.WorldToScreen(place.transform.position).X;
            // The list stands on the right, so a place has to appear between the left edge of the
            // screen and the list's left edge.
            Assert.True(seen > 0 && seen < list.min.X, $"Place {place.PlacementID} is seen at {seen}, the list begins at {list.min.X}.");
        }
    }

    [Fact]
    public void NobodyWaitsForACameraThatIsThereAlready()
    {
        using var camp = new CampHost(static save => save.goods.AddGoods(301));
        camp.Tap("BaseCampGoodsManager/Window/Goods");
        CampHost.Wait(2);
        camp.Tap($"{MENU}/List/Goods/View/Content/0");
        // Much shorter than the wait in Choose, whose three seconds would hide a cell that stays
        // blocked for the length of a camera move.
        CampHost.Wait(0.4f);
        Assert.True(CampHost.Find($"{MENU}/List/Goods/View/Content/0")!.sceneObject.Get<UI.UIAnimator>().isAnswering);
    }

    [Fact]
    public void GoodsStandWhereTheyWereLeft()
    {
        using var camp = new CampHost(static save =>
        {
            save.goods.AddGoods(101);
            // Place 1 is the one that PlaceOf finds for Category.Arch below.
            save.goods.Placement(1, 101, (byte)Direction.Up);
        });
        Assert.Equal(101, PlaceOf(Category.Arch).GoodsData!.id);
        camp.Tap("BaseCampGoodsManager/Window/Goods");
        Choose(camp, 0); // leads to where it stands
        Assert.Equal(BaseCampGoodsManager.GoodsStateType.RotateRemove, BaseCampGoodsManager.instance.CurrentGoodsStateType);
        camp.Tap(MENU + "/Exit"); // out of that
        CampHost.Wait(2);
        // The first Exit leaves turning and removing, and this one closes the menu; the camp isn't
        // free before that.
        camp.Tap(MENU + "/Exit");
        camp.WaitUntilFree();
    }

    private static GoodsData[] Bundle(string table) => Engine.Bundle.Open("datas_goods")!.Load<GoodsDataSet>(table)!.datas;

    /// <summary>
    /// Needs the open menu. The cell counts from 0 in the order of the list, and the wait covers
    /// the camera's way to a fitting place.
    /// </summary>
    private static void Choose(CampHost camp, int cell)
    {
        camp.Tap($"{MENU}/List/Goods/View/Content/{cell}");
        CampHost.Wait(3);
    }

    private static void TapOnPlace(CampHost camp, BaseCampGoods place)
    {
        camp.Tap(place);
        CampHost.Wait(4);
    }
}
