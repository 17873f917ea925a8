/*
 * Plays the customstone and customcharm scenes through a GameHost and compares the player's
 * ingredients, stones and creatures before and after the taps. Open starts the game, waits for the
 * save, alters it if asked and waits for the scene; Choose then opens the window of one work, and
 * Work presses its button and waits for the end. The tests read the save and hub of the running
 * game, so values needed later are copied into locals first. Held.Buttons is the sign that the
 * game is busy, and the waits last until it is released.
 */
namespace Kelvo.Tests.Stone;

using Desktop;
using Xunit;

/// <summary>At the benches the player gets what is shown and paid for, whatever else is touched meanwhile.</summary>
public sealed class BenchTests
{
    private const string OFFER = "Canvas/Table/Window/Offer/Work", CELLS = "Canvas/Table/Window/Store/List/View/Strip";
    /// <summary>
    /// In this window Buttons/Left agrees and Buttons/Right declines.
    /// </summary>
    private const string QUESTION = "Canvas_windowgeneral_2button(Clone)/Window/";

    /// <summary>
    /// Reads the storage anew at each use; a test that needs the amount from before a payment has
    /// to copy it.
    /// </summary>
    private static int held => save.itemStorage.GetNum(Ingredient.Rare);

    /// <param name="prepare">Changes the save before anything is seen of it.</param>
    private static GameHost Open(string scene, IPrivateFiles? files = null, IKeyStore? keys = null, Action? prepare = null)
    {
        var game = new GameHost(files, keys, scene: scene);
        // The flags and prepare write into the save, so it has to be loaded before either of them
        // runs.
        game.Wait(static () => hub is { savedata.flagWork: not null } && save.characterStorage.GetDataCount() > 1, "The save");
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33); // the guides have been read
        prepare?.Invoke();
        game.WaitForScene(ScenePath.Find(scene)!);
        return game;
    }

    private static void Choose(GameHost game, string work)
    {
        game.Tap($"Canvas/Table/Choices/{work}");
        game.Wait(static () => GameHost.Find(OFFER) != null && !Controls.IsHeld(Held.Buttons), "The window");
    }

    private static void Work(GameHost game)
    {
        game.Tap(OFFER);
        // The tap must have set the hold by now, otherwise this wait would return before the work
        // has begun.
        game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The end of the work");
    }

    /// <summary>
    /// Joins the bytes of the stones as hex, in the order of the storage, so a changed, added or
    /// lost stone gives another string.
    /// </summary>
    private static string Stones() => string.Join('|', save.potentialStorage.potentialDatas.Select(static stone => Convert.ToHexString(stone.Value.stoneData)));

    [Theory]
    [InlineData(1)] // before anything is written
    [InlineData(20)] // while the needle is still at work
    [InlineData(200)]
    public void PriceAndResultAreStoredTogether(int frames)
    {
        // Both stores outlive the first game, so the second one starts from whatever had been
        // written when the first was closed.
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        (int held, string stones) before, after;
        using (var game = Open("customstone", files, keys))
        {
            Choose(game, "First");
            // Without this wait the files might hold a state older than the one noted in before,
            // and the last check would fail for the wrong reason.
            game.Wait(save.IsSaveFinished, "The save");
            before = (held, Stones());
            game.Tap(OFFER);
            GameHost.Step(frames);
            after = (held, Stones());
            Assert.Empty(game.errors);
        }
        // In memory the price is gone and the stone changed even in the case of a single frame,
        // while the needle is still to come.
        Assert.Equal(before.held - 1, after.held);
        Assert.NotEqual(before.stones, after.stones);

        using var again = Open("customstone", files, keys);
        // Either pair may come back, but no mixture: between (5, A) and (4, B), a stored (4, A)
        // would be a price without a result. After 200 frames only the new pair will do.
        Assert.Contains((held, Stones()), frames > 100 ? [after] : new[] { before, after });
    }

    [Fact]
    public void NothingTouchedDuringTheWorkChangesIt()
    {
        using var game = Open("customstone");
        Choose(game, "First");
        var (money, cells) = (held, ((RectTransform)GameHost.Find(CELLS)!.transform).screenRect);
        game.Tap(OFFER);
        // Taken right after the press: the outcome is settled by then, and the taps that follow
        // must leave it alone.
        var stones = Stones();
        for (var i = 0; i < 8; i++) // as long as it lasts
        {
            // The points run from (-60, -80) to (10, 25) around the centre of the strip, so the
            // taps don't all fall on one spot.
            GameHost.Tap(cells.center + new System.Numerics.Vector2(i * 10 - 60, i * 15 - 80)); // other stones
            GameHost.Tap(((RectTransform)GameHost.Find(OFFER)!.transform).screenRect.center);
            GameHost.Press(Key.Escape);
        }
        game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The end of the work");
        Assert.Equal((money - 1, stones), (held, Stones()));

        GameHost.Press(Key.Escape); // out of the window, and out of the scene
        game.Wait(static () => GameHost.Find("Canvas/Table/Choices") != null, "The choice of works");
        GameHost.Press(Key.Escape);
        GameHost.Tap(new(222, 326)); // too late
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        Assert.Equal(money - 1, held);
        Assert.Empty(game.errors);
    }

    [Theory] // whoever clicks until the outcome is there doesn't pay for the next one
    [InlineData(24)]
    [InlineData(42)]
    [InlineData(51)]
    [InlineData(72)]
    public void ImpatienceCostsNothing(int framesBetweenClicks)
    {
        using var game = Open("customstone");
        Choose(game, "First");
        var money = held;
        game.Tap(OFFER);
        // The pointer still lies on the button, so these twelve clicks repeat the press. For 24
        // the loop steps 20 frames before each tap, for 72 it steps 68, so that the clicks meet
        // different moments of the work.
        for (var i = 0; i < 12; i++)
        {
            GameHost.Step(framesBetweenClicks - 4);
            GameHost.Tap(EngineInput.pointerPosition);
        }
        Assert.Equal(money - 1, held);

        game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The end of the work");
        // After a pause of 25 frames a press counts as a new order again, and a second ingredient
        // goes.
        GameHost.Step(25);
        GameHost.Tap(EngineInput.pointerPosition); // now it is meant
        Assert.Equal(money - 2, held);
    }

    [Fact] // something lies on the pad, or its trigger is worn out, while the player goes on with the mouse
    public void TheWorkEndsAlsoWhileAPadIsHeld()
    {
        using var game = Open("customstone");
        Choose(game, "First");
        // The axis is never let go, so Work can only return if a held trigger doesn't keep the
        // buttons blocked.
        EngineInput.feed.SetAxis(PadAxis.Triggers, 1);
        GameHost.Step(60);
        Work(game);
        Assert.Empty(game.errors);
    }

    [Fact]
    public void StoneThatComesToBeOneOfTheWantedIsListed()
    {
        using var game = Open("customstone", prepare: static () =>
        {
            save.potentialStorage.Format();
            PreparedSave.FindStones(save, 3, 1);
            hub.miscData.stoneCustom.m_nonOpenFactor = 100; // a property more never fails
        });
        Choose(game, "Second");
        // The threshold is set from this stone's own rarity: at 40 it becomes 41, so the stone
        // falls one short until the work adds a property.
        var chosen = Listed()[0];
        // One point more makes it special.
        hub.miscData.potential.stoneGraphic.rarityThresholds[1] = CreatePotentialExecutor.CreatePotentialCommandsExecutor(save.potentialStorage.GetData(chosen)!).GetHeader().rarity + 1;
        game.Tap("Canvas/Table/Window/Store/Filter");
        game.Tap("Canvas/Table/Window/Store/Kinds/Special");
        game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The list");
        Assert.DoesNotContain(chosen, Listed());
        game.Tap("Canvas/Table/Window/Store/Filter");
        // The stone on the bench is worked on although the filtered list doesn't show it; the list
        // has to take it in afterwards.
        Work(game);
        Assert.Contains(chosen, Listed());
        Assert.Empty(game.errors);

        // Reads the cells of the scene, not the storage, and drops those with a negative ID, which
        // hold no stone.
        static List<short> Listed() => [.. Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellStone>()).Select(static cell => cell.CellParam.stoneStorageID).Where(static key => key >= 0)];
    }

    [Fact]
    public void WithoutStonesOrIngredientsThereIsNothingToPress()
    {
        using var game = Open("customstone", prepare: static () => save.potentialStorage.Format());
        foreach (var work in new[] { "First", "Second", "Third" })
        {
            Choose(game, work);
            GameHost.Tap(((RectTransform)GameHost.Find(OFFER)!.transform).screenRect.center);
            Assert.False(Controls.IsHeld(Held.Buttons));
            game.Tap("Canvas/Exit");
        }
        PreparedSave.FindStones(save, 3, 30);
        // UpdateNum takes a difference: with 50 held, 1 - 50 = -49 leaves exactly one.
        save.itemStorage.UpdateNum(Ingredient.Rare, (short)(1 - held));
        Choose(game, "First");
        Work(game); // the last one
        Assert.Equal(0, held);
        // Now there are stones but no ingredient, so the next press must change nothing.
        var stones = Stones();
        GameHost.Tap(((RectTransform)GameHost.Find(OFFER)!.transform).screenRect.center);
        Assert.Equal(stones, Stones());
        Assert.Empty(game.errors);
    }

    [Theory]
    [InlineData("First")]
    [InlineData("Second")]
    [InlineData("Third")]
    public void StonesComeOffOnlyWithTheConsentOfThePlayer(string work)
    {
        // Both are filled in by prepare. -1 is no storage index, and it is also what
        // GetCharacterStorageIndex gives for a stone that nobody wears.
        var (creature, stone) = (-1, (short)-1);
        using var game = Open("customcharm", prepare: () =>
        {
            // Somebody with two skills and a stone.
            var (key, entry) = save.characterStorage.characterDataDictionary.First(static entry => new PotentialConnectMap(entry.Value.data.potential).CalculateUniqueSkillNum() > 1);
            creature = key;
            var board = new PotentialConnectMap(entry.data.potential);
            stone = (short)save.potentialStorage.potentialDatas.First(static stone => CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone.Value.stoneData).IsMainPropertyHp()).Key;
            board.AttachStone(board.slots.First(static slot => slot.isActive).index, stone, SlotType.Other);
            entry.data.potential = board.Serialize();
            // The link is kept on two sides: the creature's board holds the stone, and the stone
            // storage knows its wearer. Both have to be set, or the save contradicts itself.
            save.potentialStorage.RegistAttachCharacterStorageIndex(stone, key);
            hub.customMonsterGameData.SetSelectMonsterID(save.characterStorage, key);
            hub.customMonsterGameData.m_currentSortType = UIGlimbleSortButton.SortType.Hp;
        });
        Choose(game, work);
        var (money, record) = (held, Read());

        game.Tap(OFFER);
        game.Tap(QUESTION + "Buttons/Right");
        game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The player's turn");
        Assert.Equal((money, record, creature), (held, Read(), save.potentialStorage.GetCharacterStorageIndex(stone)));

        game.Tap(OFFER);
        game.Tap(QUESTION + "Buttons/Left");
        // The payment comes first, since the buttons might be free for a moment between the answer
        // and the work, and the next wait would then end too early.
        game.Wait(() => held < money, "The payment");
        game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The player's turn");
        Assert.NotEqual(record, Read());
        Assert.Equal(-1, save.potentialStorage.GetCharacterStorageIndex(stone));
        // The cell must show the hit points as they are without the stone. Its main property is
        // Hp, so a cell that wasn't refreshed would show another number.
        var cell = Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).First(cell => cell.CellParam.storageIndex == creature);
        Assert.Contains(Words.GlimStatus_HpValue.With(StoredCreature.Read(creature).potential.hp, 6), cell.sceneObject.FindAll<Text>().Select(static text => text.text));
        Assert.Empty(game.errors);

        string Read() => Convert.ToHexString(Serializer.Serialize(save.characterStorage.GetData(creature)!.potential));
    }

    [Fact] // one Enter too many would bring another one's patch onto the bench
    public void HandOfTheKeysBeginsAtTheFriendWhosePatchIsSeen()
    {
        var creature = -1;
        using var game = Open("customcharm", prepare: () =>
        {
            hub.customMonsterGameData.m_currentSortType = UIGlimbleSortButton.SortType.Lv;
            // The fourth by level, so not the first in the list: a hand that began at the top
            // would miss it.
            creature = save.characterStorage.characterDataDictionary.Keys.OrderByDescending(static key => save.characterStorage.GetCreature(key).level).ElementAt(3);
            hub.customMonsterGameData.SetSelectMonsterID(save.characterStorage, creature);
        });
        Choose(game, "First");
        GameHost.Press(Key.Right);
        var cell = Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).First(cell => cell.CellParam.storageIndex == creature);
        Assert.True(((RectTransform)cell.transform).screenRect.Contains(InputManager.instance.screenPosition));
    }

    [Theory, InlineData("customstone"), InlineData("customcharm")]
    public void WhoeverGoesOnClickingOnAWorkKeepsWhatLiesOnTheBench(string scene)
    {
        using var game = Open(scene);
        GameHost.Step(90);
        // Each work is opened at four points near its corners and at its centre and then clicked
        // there again, since different parts of the window may lie under them. On a width of 200,
        // a corner of 0.03 is 6 from the edge.
        foreach (var work in new[] { "First", "Second", "Third" })
            foreach (var corner in (Vector2[])[new(0.03f, 0.03f), new(0.97f, 0.03f), new(0.03f, 0.97f), new(0.97f, 0.97f), new(0.5f, 0.5f)])
            {
                var area = ((RectTransform)GameHost.Find("Canvas/Table/Choices/" + work)!.transform).screenRect;
                GameHost.Tap(area.min + area.size * corner);
                GameHost.Step(60);
                var (money, before) = (held, Chosen());
                GameHost.Tap(EngineInput.pointerPosition);
                GameHost.Step(60);
                Assert.Equal((money, before), (held, Chosen()));
                game.Tap("Canvas/Exit");
                GameHost.Step(30);
            }

        // The position of the active mark tells which icon is chosen; First throws if no mark is
        // shown.
        static Vector2 Chosen() => Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<IconController>())
            .Select(static icon => icon.transform.parent!.FindChild("Chosen")).First(static mark => mark is { sceneObject.isActiveInHierarchy: true })!.position.AsVector2();
    }

    /// <summary>Who presses again while the skill that has just gone is still pointed out doesn't pay for nothing, nor lose one unseen.</summary>
    [Fact]
    public void OnlyASkillThatIsPointedOutIsForgotten()
    {
        var creature = -1;
        using var game = Open("customcharm", prepare: () =>
        {
            (creature, var entry) = save.characterStorage.characterDataDictionary.First();
            var board = new PotentialConnectMap(entry.data.potential);
            board.RemoveStone(save.potentialStorage, PotentialConnectMap.RemoveStoneMode.All);
            // Skills() prints these numbers, so forgetting 51 turns "50 51 52" into "50 52".
            board.ArrangeSkills([(0, (SkillID)50), (1, (SkillID)51), (3, (SkillID)52)]);
            entry.data.potential = board.Serialize();
            hub.customMonsterGameData.SetSelectMonsterID(save.characterStorage, creature);
        });
        var (money, price) = (held, hub.miscData.charmCustom.forgetCost);
        Choose(game, "Third");
        game.Wait(static () => IsFramed(52), "The third skill's turn"); // whoever taps in this moment means the second one
        game.Tap(OFFER);
        game.Tap(QUESTION + "Buttons/Right");
        game.Wait(static () => IsFramed(51), "The second skill's turn");
        game.Tap(OFFER);
        GameHost.Step(180); // the frame stays
        // The question must name the skill that was framed at the press, even after 180 frames of
        // waiting for an answer.
        Assert.Contains(SkillUtility.GetSkillName((SkillID)51), GameHost.Find(QUESTION + "Words")!.Get<Text>().text, StringComparison.Ordinal);
        game.Tap(QUESTION + "Buttons/Left");
        game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The end of the work");
        Assert.Equal((money - price, "50 52"), (held, Skills()));
        Assert.False(IsPale());
        // Pressed right after the work, this must neither cost anything nor take a skill.
        game.Tap(OFFER);
        GameHost.Step(20);
        Assert.Equal((money - price, "50 52"), (held, Skills()));
        // After the short pause the same press asks again. Now 50 goes, and the price has been
        // paid twice in all.
        game.Tap(OFFER);
        game.Tap(QUESTION + "Buttons/Left");
        game.Wait(() => held < money - price, "The next one");
        Assert.Equal((money - 2 * price, "52"), (held, Skills()));
        game.Wait(IsPale, "Who has nothing more to forget steps back");
        Assert.Empty(game.errors);

        // A skill is framed while its cell has an active child whose name begins with Focus; First
        // throws if the skill isn't on the board.
        static bool IsFramed(int skill) => Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CharmBoard>()).First().SkillCharmList
            .First(cell => (int)cell.CellParam.skillID == skill).transform.children.Any(static part => part.sceneObject is { isActive: true } focus && focus.name.StartsWith("Focus", StringComparison.Ordinal));
        bool IsPale() => Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).First(cell => cell.CellParam.storageIndex == creature)
            .sceneObject.FindAll<Image>().Any(static image => image.sprite?.name.Contains("button_icon_M", StringComparison.Ordinal) == true && image.alpha < 1);
        // Reads the record in the save and not the board on screen, so it shows what has really
        // been forgotten.
        string Skills() => string.Join(' ', CharmRework.GetSkillSlot(new(save.characterStorage.GetData(creature)!.potential)).Select(static slot => (int)slot.skillID));
    }
}
