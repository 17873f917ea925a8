/*
 * Exercises the training scene, where helpers are used up so that a trainee gains levels or learns
 * a skill, and the rules that reckon the gain. The constructor empties the shared save and sets
 * the level tab; Open stores the friends, puts key 0 into the team and visits the scene; Place
 * fills the plan and Begin confirms it. The plan is read as five keys, the trainee and then four
 * helpers, with -1 for an empty slot. The last test leaves the screen aside and feeds
 * TrainingRules small tables directly.
 */
namespace Kelvo.Tests.Roster;

using Engine.Sound;
using Xunit;

public sealed class TrainingTests : IClassFixture<RosterFixture>
{
    private const string TABLE = "Canvas/Table/", QUESTION = "Canvas_windowgeneral_2button(Clone)/Window/";

    private readonly RosterFixture m_roster;

    /// <summary>
    /// The training data and the tab live in the hub and would carry over from one test to the
    /// next, so both are reset here along with the stored friends.
    /// </summary>
    public TrainingTests(RosterFixture roster)
    {
        m_roster = roster.Enter();
        RosterFixture.Begin();
        RosterFixture.save.characterStorage.characterDataDictionary = new();
        hub.specialTrainingGameData.Clear();
        hub.specialTrainingGameData.m_currentTabID = SpecialTrainingManager.TabID.LevelUp;
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33); // no guides
    }

    private static CharacterStorage storage => RosterFixture.save.characterStorage;
    private static Vector2 Middle(string element) => ((RectTransform)GameHost.Find(TABLE + element)!.transform).screenRect.center;
    private static CellMonster Cell(int key) => Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).First(cell => cell.CellParam.storageIndex == key);

    private static void Place(int key, string slot) =>
        GameHost.Drag(((RectTransform)Cell(key).transform).screenRect.center, Middle("Plan/" + slot));

    /// <summary>Who trains and who helps.</summary>
    private static string plan => string.Join(" ", ((string[])["Trainee", "First", "Second", "Third", "Fourth"]).Select(static slot => GameHost.Find(TABLE + "Plan/" + slot)!.Get<CellTeam>().CellParam.storageIndex));

    private static string Read(string text) => GameHost.Find(TABLE + text)!.Get<Text>().text;

    /// <summary>
    /// Keys follow the order of the arguments, starting at 0. The first friend becomes a team
    /// member and so can't help; tests put one there that they don't mean to use up.
    /// </summary>
    private void Open(params (MonsterNo number, int level)[] friends)
    {
        foreach (var (number, level) in friends)
            RosterFixture.Befriend(number, level);
        RosterFixture.save.battleData.selectFormationData.memberDatas[0].storageIndex = 0;
        m_roster.Visit(ScenePath.SPECIALTRAINING_SPECIALTRAINING);
        GameHost.Step(5);
    }

    /// <summary>
    /// Reads a notice with one button and closes it. The steps before the tap let it come in and
    /// those after it let it go, so that the caller's next input reaches the scene.
    /// </summary>
    private string ReadNotice()
    {
        m_roster.game.Wait(static () => GeneralDialog.windowInCount > 0, "A notice");
        GameHost.Step(30);
        var text = GameHost.Find("Canvas_windowgeneral_1button(Clone)/Window/Words")!.Get<Text>().text;
        m_roster.game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        GameHost.Step(80);
        return text;
    }

    private static bool IsBeginGrey() => GameHost.Find(TABLE + "Plan/Begin")!.Get<ButtonLook>().isOff;

    private void Begin()
    {
        m_roster.game.Tap(TABLE + "Plan/Begin");
        m_roster.game.Tap(QUESTION + "Buttons/Left");
    }

    [Fact]
    public void HelpersLeaveAndTheirFriendGrows()
    {
        Open((MonsterNo.Tassleep, 20), (MonsterNo.Boaquet, 12), (MonsterNo.Boaquet, 60), (MonsterNo.Duvorn, 50));
        // Helper 2 gets a stone on its board. The stone's bearer and the board's slot are recorded
        // separately, so both are filled, and the board is written back as potential. The test
        // later checks that the stone is free once its bearer is gone.
        var board = new PotentialConnectMap(storage.GetData(2)!.potential);
        var stones = hub.potentialDataManager;
        stones.Initialize(10, isTutorial: false);
        stones.stoneCreator.Create(out var made, out _, out _, out _, out _, 10, PotentialType.Passive, false);
        var stone = (short)RosterFixture.save.potentialStorage.AddData(made!);
        RosterFixture.save.potentialStorage.RegistAttachCharacterStorageIndex(stone, 2);
        board.AttachStone(board.slots.First(static slot => slot.isActive).index, stone, SlotType.Other);
        storage.GetData(2)!.potential = board.Serialize();

        Place(1, "Trainee");
        Place(2, "First");
        RosterFixture.DragByKeys(((RectTransform)Cell(3).transform).screenRect.center, Middle("Plan/Third"));
        Place(0, "Second");
        Assert.Contains("team", ReadNotice(), StringComparison.Ordinal); // a member can't help
        Assert.Equal("1 2 -1 3 -1", plan);
        // The level promised on the screen is read before the training, as the stored level and
        // later the shown one have to equal it.
        var promised = int.Parse(Read("Plan/Levels/After/Level/Value"), System.Globalization.CultureInfo.InvariantCulture);
        Assert.True(promised > 12);

        Begin();
        m_roster.game.Wait(static () => GameHost.Find("Canvas_window_Tokkun_nobutton(Clone)") != null, "The training");
        Assert.Equal(promised, storage.GetData(1)!.level); // stored before it is shown
        // Helpers 2 and 3 are gone from storage, and the stone of helper 2 has -1 for its bearer,
        // so it doesn't point at a key that no longer exists.
        Assert.Equal([0, 1], storage.characterDataDictionary.Keys);
        Assert.Equal(-1, RosterFixture.save.potentialStorage.GetCharacterStorageIndex(stone));
        m_roster.game.Wait(static () => GameHost.Find("Canvas_glimble_team_status(Clone)") != null, "The outcome");
        m_roster.game.Wait(static () =>
        {
            GameHost.Tap(new(640, 700));
            return GameHost.Find("Canvas_glimble_team_status(Clone)") == null;
        }, "The end of it", seconds: 60);
        GameHost.Step(5);
        Assert.Equal(("1 -1 -1 -1 -1", "2", $"{promised}"), (plan, Read("Friends/Count/Now"), Read("Chosen/Creature/glimble_status(Clone)/Level/Value")));
        Assert.True(Cell(0).IconController.isPossibleDrag);
        Assert.Empty(m_roster.game.errors);
    }

    [Fact]
    public void HelpersLeaveInTheFrameInWhichTheirFriendGrowsUp()
    {
        Open((MonsterNo.Tassleep, 20), (MonsterNo.Tassleep, 27), (MonsterNo.Boaquet, 60));
        Place(1, "Trainee");
        Place(2, "First");
        using var moments = new StoredMoments();
        Begin();
        m_roster.game.Wait(static () => storage.GetDataCount() == 2 && !RosterFixture.save.isHeld && GameHost.Find("Canvas_glimble_team_status(Clone)") != null, "The outcome");
        // Notices may come up along with the outcome, so their button is tapped too whenever one
        // is there.
        m_roster.game.Wait(static () =>
        {
            GameHost.Tap(new(640, 700));
            if (GameHost.Find("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right") is { } button)
                GameHost.Tap(((RectTransform)button.transform).screenRect.center);
            return GameHost.Find("Canvas_glimble_team_status(Clone)") == null;
        }, "The end of it", seconds: 60);
        // Growing up changes the species under the same key: what was a Tassleep at level 27 is a
        // Duvorn now.
        Assert.Equal((int)MonsterNo.Duvorn, storage.GetData(1)!.monsterNo);
        moments.Check();
    }

    [Fact]
    public void NobodyLeavesByAKeyThatIsPressedTooOften()
    {
        Open((MonsterNo.Tassleep, 20), (MonsterNo.Tassleep, 19), (MonsterNo.Boaquet, 60));
        Place(1, "Trainee");
        Place(2, "First");
        m_roster.game.Tap(TABLE + "Plan/Begin");
        m_roster.game.Wait(static () => GeneralDialog.windowInCount > 0, "The question");
        Assert.Contains("Boaquet", GameHost.Find(QUESTION + "Words")!.Get<Text>().text, StringComparison.Ordinal);
        GameHost.Step(60);
        for (var i = 0; i < 3; i++)
        {
            GameHost.Press(Key.Enter);
            GameHost.Step(60);
        }
        Assert.Equal(3, storage.GetDataCount());
        // Closes what is still open, so that no question lies over the scene when the next test
        // starts.
        while (GeneralDialog.windowInCount > 0)
        {
            GameHost.Press(Key.Escape);
            GameHost.Step(60);
        }
    }

    [Fact]
    public void IdeasNeedASkillToSwapAndOneToLearn()
    {
        Open((MonsterNo.Tassleep, 20), (MonsterNo.Boaquet, 100), (MonsterNo.Boaquet, 11));
        Place(1, "Trainee");
        // Level 100 leaves no room to grow, so the level tab turns the friend away; the ideas tab
        // takes the same one.
        Assert.Contains("100", ReadNotice(), StringComparison.Ordinal); // can't grow
        GameHost.Tap(Middle("Ideas") + new Vector2(0, 20));
        GameHost.Step(20);
        Place(1, "Trainee");
        Place(2, "Second");
        Assert.Equal("1 -1 2 -1 -1", plan);
        m_roster.game.Tap(TABLE + "Plan/Begin");
        Assert.Contains("tap the skill", ReadNotice(), StringComparison.Ordinal);
        Assert.True(IsBeginGrey());

        var species = hub.glimbleDataManager.GetSpecies(MonsterNo.Boaquet);
        var all = species.m_skillIDs;
        // Cuts the species' skills down to those the trainee has already, so that no new one is
        // left to learn. The full list is kept in all and put back before the last attempt.
        species.m_skillIDs = [.. new PotentialConnectMap(storage.GetData(1)!.potential).skillSlots.Select(static slot => slot.skillID)];
        GameHost.Tap(((RectTransform)GameHost.Find(TABLE + "Plan/Ideas/Skills/Cells")!.transform.Child(0)).screenRect.center);
        m_roster.game.Tap(TABLE + "Plan/Begin");
        Assert.Contains("no new skill", ReadNotice(), StringComparison.Ordinal); // nobody leaves for nothing
        Assert.True(IsBeginGrey());
        species.m_skillIDs = all;
        GameHost.Tap(((RectTransform)GameHost.Find(TABLE + "Plan/Ideas/Skills/Cells")!.transform.Child(0)).screenRect.center);
        Assert.False(IsBeginGrey());

        GameHost.Tap(Middle("Levels") + new Vector2(0, 20)); // where it has no business
        GameHost.Step(90);
        // The change of tab puts out the trainee at level 100 but keeps the helper; Clear then
        // empties the plan without taking anybody from storage.
        Assert.Equal("-1 -1 2 -1 -1", plan);
        m_roster.game.Tap(TABLE + "Plan/Clear");
        GameHost.Step(90);
        Assert.Equal(("-1 -1 -1 -1 -1", 3), (plan, storage.GetDataCount()));
        Assert.Empty(m_roster.game.errors);
    }

    [Fact]
    public void OneHearsWhetherAnIdeaHasCome()
    {
        Open((MonsterNo.Tassleep, 20), (MonsterNo.Boaquet, 40), (MonsterNo.Boaquet, 60), (MonsterNo.Boaquet, 61), (MonsterNo.Boaquet, 62), (MonsterNo.Boaquet, 63));
        GameHost.Tap(Middle("Ideas") + new Vector2(0, 20));
        GameHost.Step(20);
        Place(1, "Trainee");
        Place(2, "First");
        Place(3, "Second");
        Place(4, "Third");
        Place(5, "Fourth");
        // Four helpers of the trainee's own species bring the chance to 100 percent. With less,
        // the outcome would be left to luck and the test couldn't ask for success.
        Assert.Contains("100", Read("Plan/Ideas/Chance/Percent"), StringComparison.Ordinal);
        var skill = GameHost.Find(TABLE + "Plan/Ideas/Skills/Cells")!.transform.Child(0);
        GameHost.Tap(((RectTransform)skill).screenRect.center);
        m_roster.game.Tap(TABLE + "Plan/Begin");
        m_roster.game.Wait(static () => GeneralDialog.windowInCount > 0, "The question");
        Assert.Contains(SkillUtility.GetSkillName(skill.sceneObject.Get<CellSlot>().CellParam.skillID), GameHost.Find(QUESTION + "Words")!.Get<Text>().text, StringComparison.Ordinal);
        m_roster.game.Tap(QUESTION + "Buttons/Left");
        // Waits for either sound, so that a failed idea shows up at the next line and not as a
        // wait that runs out.
        m_roster.game.Wait(static () => Sounds.playing.Any(static clip => clip is "charm-ok" or "charm-no"), "The outcome", seconds: 60);
        Assert.Contains("charm-ok", Sounds.playing);
        Assert.Equal(1, storage.GetData(1)!.trainingSkillCount);
        Assert.Empty(m_roster.game.errors);
    }

    /// <summary>
    /// The base is 150 exp and a ratio of 0.3. A shared element multiplies both by 1.2, giving 180
    /// and 0.36, and a shared family by 1.5 on top, giving 270 and 0.54. Five skills learnt already
    /// push the chance down to the floor of 0.05, while exp stays at 150.
    /// </summary>
    [Theory]
    [InlineData(MonsterNo.Grillapir, 0, 150, 0.3f)] // nothing in common
    [InlineData(MonsterNo.Galoshell, 0, 180, 0.36f)] // an element
    [InlineData(MonsterNo.Nimbeluga, 0, 270, 0.54f)] // the family as well
    [InlineData(MonsterNo.Grillapir, 5, 150, 0.05f)] // has learnt much already, but each helper counts a little
    public void HelpersCountByWhatTheyShare(MonsterNo helper, int learnt, int exp, float ratio)
    {
        var creatures = hub.glimbleDataManager;
        // The species come from the game but the numbers don't: tables with equal entries give the
        // same 150 and 0.3 whichever entry is looked up, so the rows differ by kinship and
        // learning alone.
        var rules = new TrainingRules(new()
        {
            m_glimbleDataSet = creatures.m_glimbleDataSet,
            m_evolutionGroupDataSet = creatures.m_evolutionGroupDataSet,
            m_trainingExpDataSet = new() { m_datas = [new() { m_exps = [150, 150, 150, 150] }] },
            m_trainingSkillDataSet = new() { m_datas = [new() { m_ratio = [0.3f, 0.3f, 0.3f, 0.3f] }] },
        }, new()
        {
            m_exp = new() { typeRatio = 1.2f, groupRatio = 1.5f, lowestExpRatios = [0] },
            m_skill = new() { typeRatio = 1.2f, groupRatio = 1.5f, learnCountRatio = 0.1f, lowestLearnRatios = [0.05f] },
        });
        // The storage was emptied by the constructor, so the trainee has key 0, which Read(0)
        // relies on below.
        var trainee = storage.GetData(RosterFixture.Befriend(MonsterNo.Cumulet))!;
        trainee.trainingSkillCount = learnt;
        var supporter = storage.GetData(RosterFixture.Befriend(helper, 1))!;
        // A second helper adds its full share: two that share the element give 360.
        Assert.Equal((exp, 2 * exp), (rules.CalculateExp(RosterFixture.Read(0), [supporter], 1), rules.CalculateExp(RosterFixture.Read(0), [supporter, supporter], 1)));
        Assert.Equal(ratio, rules.CalculateSkillRatio(trainee, [supporter], 1), 3);
        // The higher last argument takes even the row with 0.05 to exactly 1, so the chance stops
        // there.
        Assert.Equal(1, rules.CalculateSkillRatio(trainee, [supporter], 100));
    }
}
