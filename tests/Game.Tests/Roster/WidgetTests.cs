/*
 * Tests two widgets that are borrowed from pools: the status panel with its name field, and the
 * charm board. They are hung on m_wall, an object of the test's own that plays the part of a
 * scene, and mostly filled with a stored creature. Some tests give the widgets back and destroy
 * the wall, to see that they outlive whoever borrowed them. Dispose returns what is lent and
 * resets the save, since the fixture is shared by the tests.
 */
namespace Kelvo.Tests.Roster;

using Xunit;

public sealed class WidgetTests(RosterFixture roster) : IClassFixture<RosterFixture>, IDisposable
{
    private readonly RosterFixture m_roster = roster.Enter();
    private readonly SceneObject m_wall = CreateWall();

    private static SceneObject CreateWall()
    {
        var wall = new SceneObject("Wall", new RectTransform(), null);
        wall.Add<Canvas>().sortingOrder = 600;
        return wall;
    }

    public void Dispose()
    {
        // The pools take their widgets back before the wall is destroyed; in the other order those
        // still hanging on it would go with it, and later tests would borrow dead ones.
        GlimbleStatusManager.instance.Clear();
        CharmBoardManager.instance.Clear();
        EngineObject.Destroy(m_wall);
        GameHost.Step();
        RosterFixture.Begin();
    }

    [Fact]
    public void WidgetsAreLentAndComeBackWhateverTheSceneForgets()
    {
        var pool = GlimbleStatusManager.instance;
        // The pool has four panels, so this empties it and a fifth request throws.
        var lent = Enumerable.Range(0, 4).Select(_ => pool.GetGlimbleStatus()).ToList();
        lent[0].SetupStatus(new() { parent = m_wall.transform }); // still without a creature
        Assert.Throws<InvalidOperationException>(pool.GetGlimbleStatus);
        pool.ReturnGlimbleStatus(lent[1]);
        // Returning a panel twice must count once. The tuple is evaluated from left to right, so
        // the count of 1 is taken before the same panel is lent again.
        pool.ReturnGlimbleStatus(lent[1]);
        Assert.Equal((1, lent[1]), (pool.GetCanUseCount(), pool.GetGlimbleStatus()));

        // Clear takes back panels that nobody returned, here also lent[0] from the wall. They must
        // be off the wall before it goes, and end up inactive and without a parent.
        pool.Clear();
        EngineObject.Destroy(m_wall);
        GameHost.Step();
        Assert.Equal(4, pool.GetCanUseCount());
        Assert.All(lent, static status => Assert.True(status.IsAlive() && !status.sceneObject.isActive && status.transform.parent == null));
    }

    [Fact]
    public void PlayerRenamesAStoredCreature()
    {
        var key = RosterFixture.Befriend(MonsterNo.Boaquet);
        var status = GlimbleStatusManager.instance.GetGlimbleStatus();
        status.SetupStatus(new() { parent = m_wall.transform, nameType = GlimbleStatus.NameType.Public });
        m_roster.Run(status.UpdateStatus(RosterFixture.Read(key)));

        Rename("Feather");
        Assert.Equal("Feather", RosterFixture.save.characterStorage.GetData(key)!.GetName());
        Rename("   ");
        Assert.Equal("Feather", RosterFixture.save.characterStorage.GetData(key)!.GetName());
        m_roster.game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right"); // it says why
        GameHost.Step(60);
    }

    [Fact] // Some species are called something longer than players may choose.
    public void FriendGetsItsFirstNameBack()
    {
        var before = hub.language;
        using var end = Disposable.Create(() => hub.language = before);
        hub.language = Language.Japanese;
        var key = RosterFixture.Befriend((MonsterNo)6);
        var first = RosterFixture.Read(key).name;
        // Makes sure that the first name really is over the limit for typed names; with a shorter
        // one, its acceptance at the end would prove nothing.
        Assert.True(first.Length > WordCheckUtility.GetLimit(MiscData.InputSettingDataSet.Type.GlimbleName) + 1);
        var status = GlimbleStatusManager.instance.GetGlimbleStatus();
        status.SetupStatus(new() { parent = m_wall.transform, nameType = GlimbleStatus.NameType.Public });
        m_roster.Run(status.UpdateStatus(RosterFixture.Read(key)));

        Rename("Tea");
        Assert.Equal("Tea", RosterFixture.save.characterStorage.GetData(key)!.GetName());
        Rename(first);
        Assert.Equal(first, RosterFixture.save.characterStorage.GetData(key)!.GetName());
    }

    private static void Rename(string name)
    {
        TypeName(name);
        GameHost.Step(3);
        EngineInput.feed.ReleaseAll();
        GameHost.Step(30); // it is stored
    }

    [Fact] // A server far away may answer when the player looks at the next one already.
    public void NameGoesToTheCreatureForWhichItWasTyped()
    {
        var (named, next) = (RosterFixture.Befriend(MonsterNo.Boaquet), RosterFixture.Befriend(MonsterNo.Tassleep));
        var status = GlimbleStatusManager.instance.GetGlimbleStatus();
        status.SetupStatus(new() { parent = m_wall.transform, nameType = GlimbleStatus.NameType.Public });
        m_roster.Run(status.UpdateStatus(RosterFixture.Read(named)));
        TypeName("Feather");
        // A single step hands the name in, without the longer wait by which Rename lets it be
        // stored. The panel then moves on to the next creature, and the name still has to reach
        // the first.
        GameHost.Step();
        EngineInput.feed.ReleaseAll();
        m_roster.Run(status.UpdateStatus(RosterFixture.Read(next)));
        GameHost.Step(10);
        Assert.Equal(("Feather", "Tassleep"), (RosterFixture.save.characterStorage.GetData(named)!.GetName(), RosterFixture.save.characterStorage.GetData(next)!.GetName()));
    }

    /// <summary>
    /// Leaves Backspace and Enter down and takes no step after them, so the caller decides how long
    /// the name is on its way and must release the keys.
    /// </summary>
    private static void TypeName(string name)
    {
        GameHost.Step(30); // the panel has only just come
        GameHost.Tap(((RectTransform)GameHost.Find("Wall/glimble_status(Clone)/OwnName")!.transform).screenRect.center);
        for (var i = 0; i < 20; i++)
            EngineInput.feed.KeyDown(Key.Backspace);
        EngineInput.feed.Type(name);
        EngineInput.feed.KeyDown(Key.Enter);
    }

    [Fact]
    public void BoardShowsWhatLiesOnItAndLightsFullLines()
    {
        // Read from the lowest bit, the mask opens slots 0, 1, 3, 4 and 5. These show as Blank and
        // slots 2, 6, 7 and 8 as None; slot 8, though next in turn, is still closed.
        var key = RosterFixture.Befriend(MonsterNo.Boaquet, 40, static spec => (spec.activeSlotIndices, spec.nextActivateSlotIndex) = (0b000111011, 8));
        var creature = RosterFixture.Read(key);
        var map = creature.potentialConnectMap;
        Hang(creature, out var board);
        Assert.Equal("Blank Blank None Blank Blank Blank None None None", Places(board));
        Assert.False(IsShown("Lines/Middle"));

        var stones = hub.potentialDataManager;
        stones.Initialize(10, isTutorial: false);
        stones.stoneCreator.Create(out var stone, out _, out _, out _, out _, 10, PotentialType.Passive, false);
        // Slots 3, 4 and 5 make up the middle line. Filling them lights that line and the first
        // bonus, but not the second.
        foreach (var slot in new[] { 3, 4, 5 })
            map.AttachStone(slot, (short)RosterFixture.save.potentialStorage.AddData(stone!), SlotType.Other);
        m_roster.Run(board.UpdateCharmBoard(creature, withSE: true));
        Assert.Equal("Blank Blank None Stone Stone Stone None None None", Places(board));
        Assert.True(IsShown("Lines/Middle") && IsShown("Bonuses/First/Lit") && !IsShown("Bonuses/Second/Lit"));
        Assert.True(board.GetCellSlot(3, SlotType.Other).CellParam.iconController.isPossibleDrag);
        Assert.False(board.SkillCharmList[0].CellParam.iconController.isPossibleDrag); // skills stay where they are

        // A scene that goes may still have its board brought up to date: it must not take it along.
        CharmBoardManager.instance.Clear();
        // Runs on the board after it went back to the pool; if the update hung it on the wall
        // again, the board would be destroyed with the wall.
        board.Run(board.UpdateCharmBoard(creature, withSE: false));
        EngineObject.Destroy(m_wall);
        GameHost.Step(5);
        Assert.True(board.IsAlive());

        static bool IsShown(string path) => GameHost.Find("Wall/charm_board(Clone)/" + path) != null;
        static string Places(CharmBoard board) => string.Join(" ", board.PassiveCharmList.Select(static cell => Kelvo.CustomMonster.CellSlot.GetIconType(cell.Slot)));
    }

    [Fact] // The workbench frames places, and may close while it does.
    public void NextBorrowerGetsABoardWithoutFrames()
    {
        var creature = RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Boaquet));
        Hang(creature, out var board);
        board.PassiveCharmList[0].ShowFocus(PotentialType.Passive);
        Assert.Equal(1, CountFrames());

        CharmBoardManager.instance.Clear();
        Hang(creature, out var again);
        // The pool has to lend the same board again, or a count of 0 would say nothing about the
        // frame having been removed.
        Assert.Same(board, again);
        Assert.Equal(0, CountFrames());

        int CountFrames() => board.PassiveCharmList.Count(static cell => cell.transform.FindChild("Focus") is { sceneObject.isActive: true });
    }

    /// <summary>
    /// The board still belongs to the pool: Clear takes it back, in the test or in Dispose, so
    /// callers don't return it themselves.
    /// </summary>
    private void Hang(Parameter creature, out CharmBoard board)
    {
        board = CharmBoardManager.instance.GetCharmBoard();
        m_roster.Run(board.SetupCharmBoard(new()
        {
            parameter = creature,
            parent = m_wall.transform,
        }, withSE: false));
    }
}
