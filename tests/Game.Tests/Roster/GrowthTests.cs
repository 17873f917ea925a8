/*
 * Tests how creatures gain levels, species, skills and slots, and how the team status overlay
 * shows it. Applying and showing are separate: ApplyExp and ApplyHirameki change the creature at
 * once and return a result, which the matching effect method then plays. The tests share one
 * running game through RosterFixture, so Dispose removes the overlay and begins a new save after
 * each of them. The last two tests need no overlay and compare states from before and after
 * directly.
 */
namespace Kelvo.Tests.Roster;

using Xunit;

public sealed class GrowthTests(RosterFixture roster) : IClassFixture<RosterFixture>, IDisposable
{
    private readonly RosterFixture m_roster = roster.Enter();
    private GlimbleTeamStatus m_overlay = null!;

    public void Dispose()
    {
        // Tests that open no overlay leave the field null.
        if (m_overlay.IsAlive())
            m_overlay.Destroy();
        GameHost.Step();
        // Also seeds the random numbers again, so a test doesn't depend on those run before it.
        RosterFixture.Begin();
    }

    /// <summary>
    /// The place in the team decides the column, and null leaves a column empty. Returns once the
    /// overlay has come in, so it can be used right away.
    /// </summary>
    private void Open(params Parameter?[] team)
    {
        pictures.Initialize(hub.glimbleDataManager);
        m_overlay = m_roster.Run(GlimbleTeamStatusCreator.Create(new() { parameters = team }));
        m_roster.Run(m_overlay.In(isActivate: true));
    }

    private string Read(string column, string text) =>
        m_overlay.transform.FindChild($"Team/Columns/{column}/Status/glimble_status(Clone)/{text}")!.sceneObject.Get<Text>().text;

    [Fact] // The player has tapped and waits.
    public void ThreeFriendsAreShownAsSoonAsOne()
    {
        var team = Enumerable.Range(0, 3).Select(static _ => RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Boaquet))).ToArray();
        // This run isn't measured. Without it, the first count below would include the loading and
        // differ from the second.
        CountFrames(team); // on a busy machine the first one waits for what has to be loaded
        Assert.Equal(CountFrames(team[0], null, null), CountFrames(team));

        long CountFrames(params Parameter?[] shown)
        {
            var start = Time.frame;
            m_overlay = m_roster.Run(GlimbleTeamStatusCreator.Create(new() { parameters = shown }));
            var frames = Time.frame - start;
            m_overlay.Destroy();
            GameHost.Step();
            return frames;
        }
    }

    [Fact]
    public void CreaturesGrowAndTheOverlayTellsIt()
    {
        var (evolves, grows) = (RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Tassleep, 27)), RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Boaquet, 10)));
        Open(evolves, null, grows);
        // One amount per column, with 0 for the empty one in the middle. The creature has already
        // grown when this returns, while the text still shows level 27 until the effect is played.
        var results = m_roster.Run(m_overlay.ApplyExp([9000, 0, 1]));
        Assert.Equal((MonsterNo.Duvorn, true, 10), (evolves.monsterNo, evolves.level > 27, grows.level));
        Assert.Equal("27", Read("First", "Level/Value")); // the player hasn't been told yet

        // One tap before the effect and one while it runs. The second skips the gauges, so the new
        // level has to appear within 0.1 seconds.
        GameHost.Tap(new(640, 20));
        var effect = m_overlay.Run(m_overlay.ApplyExpEffect(results));
        GameHost.Step(30);
        GameHost.Tap(new(640, 20));
        m_roster.game.Wait(() => Read("First", "Level/Value") == $"{evolves.level}", "The new level without the gauges", seconds: 0.1f);
        m_roster.game.Wait(static () => GeneralDialog.windowInCount > 0, "The news that one has grown into another species");
        // The effect waits for this button, so it would not finish without the tap.
        m_roster.game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        m_roster.game.Wait(() => effect.isDone, "The end of the effects");
        Assert.Equal("Duvorn", Read("First", "Name"));
        Assert.False(m_overlay.isTapBackground); // taps before and meanwhile don't close it

        GameHost.Tap(new(640, 20));
        Assert.True(m_overlay.isTapBackground);
        m_overlay.Destroy();
        GameHost.Step();
        // All borrowed widgets are back in their pools; the fixture also waits for 4 status
        // widgets at its start.
        Assert.Equal((4, 3), (GlimbleStatusManager.instance.GetCanUseCount(), CharmBoardManager.instance.GetCanUseCount()));
    }

    /// <summary>What the overlay tells is what the friend has from then on, also where full rows are worth something else to its new species.</summary>
    [Fact]
    public void WhoeverHasGrownUpIsShownWithTheBonusesOfItsNewSpecies()
    {
        // Starts with all slots open, so the three stones below can be attached wherever they are
        // needed.
        var key = RosterFixture.Befriend(MonsterNo.Tassleep, 27, static spec => (spec.activeSlotIndices, spec.bingoPropertyIndices) = (InitialSpec.ActiveSlotAll, 0));
        var record = RosterFixture.save.characterStorage.GetData(key)!;
        var board = new PotentialConnectMap(record.potential);
        var tables = hub.potentialDataManager;
        tables.Initialize(10, isTutorial: false);
        for (var slot = 0; slot < 3; slot++)
        {
            tables.stoneCreator.Create(out var stone, out _, out _, out _, out _, 10, PotentialType.Passive, false);
            // A stone has to be in the storage first, since the board keeps only its key there.
            board.AttachStone(slot, (short)RosterFixture.save.potentialStorage.AddData(stone!), SlotType.Other);
        }
        // The board was built from the record's data, so the stones have to be written back before
        // Read can see them.
        record.potential = board.Serialize();

        var friend = RosterFixture.Read(key);
        Open(friend);
        m_roster.Run(m_overlay.ApplyExp([9000, 0, 0]));
        Assert.Equal(MonsterNo.Duvorn, friend.monsterNo);
        // Saving and reading again works out the bonuses from scratch for the new species. The
        // values in memory must match, or the overlay would have shown something that changes with
        // the next load.
        RosterFixture.save.characterStorage.Update(friend.SerializeSaveCharacterData(), key);
        var later = RosterFixture.Read(key).potential;
        Assert.Equal((later.hp, later.attack), (friend.potential.hp, friend.potential.attack));
    }

    [Fact]
    public void WhoeverMayGrowUpOnlyAtTheHighestLevelStillDoes()
    {
        // At level 100 the single point can't raise the level, yet it has to bring the evolution.
        var late = RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Tassleep, 100));
        Open(late);
        m_roster.Run(m_overlay.ApplyExp([1, 0, 0]));
        Assert.Equal(MonsterNo.Duvorn, late.monsterNo);
        // The records for best health and attack must hold the values of the new species, not
        // those from before it evolved.
        Assert.Equal((late.potential.hp, late.potential.attack), (hub.achievementSaveAccessor.Get(AwardID.HpBest), hub.achievementSaveAccessor.Get(AwardID.AtkBest)));
    }

    /// <summary>
    /// A swap needs both success and another skill to choose. With just one skill in the species
    /// the result reports no success although success was asked for, and the count of learnt skills
    /// stays at 0. The number 10 only means that the species keeps its own list.
    /// </summary>
    [Theory]
    [InlineData(true, 10)]
    [InlineData(false, 10)]
    [InlineData(true, 1)] // nothing left to learn
    public void TrainingSwapsASkillOnlyForAnother(bool isSuccess, int skillsOfSpecies)
    {
        var creature = RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Boaquet));
        var species = hub.glimbleDataManager.GetSpecies(creature.monsterNo);
        var (skill, all) = (creature.potentialConnectMap.GetSkillID(SkillIndex.Uniq_0), species.m_skillIDs);
        // This changes the species in the shared data, which outlives the test, so the finally
        // block has to put the list back.
        species.m_skillIDs = skillsOfSpecies == 1 ? [skill] : all;
        try
        {
            Open(null, creature);
            var result = m_roster.Run(m_overlay.ApplyHirameki(1, creature.potentialConnectMap.GetSkillSlot(SkillIndex.Uniq_0)!.index, SkillIndex.Uniq_0, isSuccess));
            var isSwapped = isSuccess && skillsOfSpecies > 1;
            Assert.Equal((isSwapped, isSwapped, isSwapped ? 1 : 0), (result!.isHiramekiSuccess, creature.potentialConnectMap.GetSkillID(SkillIndex.Uniq_0) != skill, creature.skillLearnCount));
            Assert.NotEqual(SkillID.Invalid, creature.potentialConnectMap.GetSkillID(SkillIndex.Uniq_0));
        }
        finally
        {
            species.m_skillIDs = all;
        }
    }

    [Fact]
    public void BoardsKeepNothingOfAShowThatBreaksOff()
    {
        var creature = RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Boaquet));
        Open(null, creature);
        var before = CountParts();
        var result = m_roster.Run(m_overlay.ApplyHirameki(1, creature.potentialConnectMap.GetSkillSlot(SkillIndex.Uniq_0)!.index, SkillIndex.Uniq_0, isSuccess: true));
        var effect = m_overlay.Run(m_overlay.ApplyHiramekiEffect(result!, 1));
        GameHost.Step(5);
        Assert.NotEqual(before, CountParts());
        // Breaks the effect off after 5 frames, while its extra parts are on the board. They have
        // to be gone one frame later, when the count is taken again.
        effect.Dispose();
        GameHost.Step();
        Assert.Equal(before, CountParts());

        int CountParts() => m_overlay.sceneObject.FindInChildren<CharmBoard>()!.sceneObject.FindAll<Animator>().Count;
    }

    [Fact]
    public void GaugeShowsEachLevelWithTheStonesAsTheyWere()
    {
        var old = RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Boaquet, 10));
        old.m_exp = old.expNext / 2;
        // A second creature takes the experience, so that the old one remains as the starting
        // point for the plan.
        var grown = new Parameter(old);
        grown.ApplyExp(old.expNext + ExpCalculator.CalculateNextExp(11) + ExpCalculator.CalculateNextExp(12) / 2, hub.glimbleDataManager);

        var steps = ExpProgressParam.Plan(old, grown);
        // One step per level gained and one for the rest: from half of level 10 up to 11, through
        // 11 up to 12, then part of the way through 12. The level in a step is the one held at its
        // end, which is why 12 stands there twice.
        Assert.Equal([(0.5f, 1f, 11), (0, 1, 12), (0, grown.expProgress, 12)], steps.Select(static step => (MathF.Round(step.startProgress, 2), step.endProgress, step.level)));
        Assert.Equal((grown.potential.hp, grown.potential.attack), (steps[^1].hp, steps[^1].atk)); // no stone has changed
        // Health rises with each level on the way, rather than jumping to its final value in the
        // first step.
        Assert.True(steps[0].hp > old.potential.hp && steps[0].hp < steps[1].hp);
    }

    /// <summary>
    /// A slot that opens runs from its old progress to 1, and the one now next in line starts at 0.
    /// Slots opened in the same go run from 0 to 1 in between, as 7 does here. A next slot of -1
    /// means that none is left, so it adds no change.
    /// </summary>
    [Theory]
    [InlineData(2, 0.2f, 2, 0.7f, new int[0], "2: 0.2-0.7")]
    [InlineData(2, 0.2f, 5, 0.1f, new[] { 2 }, "2: 0.2-1, 5: 0-0.1")]
    [InlineData(2, 0.2f, 5, 0.1f, new[] { 2, 7 }, "2: 0.2-1, 7: 0-1, 5: 0-0.1")]
    [InlineData(2, 0.2f, -1, 0, new[] { 2 }, "2: 0.2-1")] // the last one
    [InlineData(-1, 0, -1, 0, new int[0], "")] // all open long ago
    public void PlacesCrackAndOpen(int next, float progress, int nextAfter, float progressAfter, int[] opened, string changes)
    {
        var creature = RosterFixture.Read(RosterFixture.Befriend(MonsterNo.Boaquet, 1, static spec => spec.activeSlotIndices = 1));
        var old = creature.potentialConnectMap;
        old.SetNextActivateSlot(next, progress);
        var grown = new PotentialConnectMap(old);
        foreach (var slot in opened)
            grown.AddSlot(slot);
        grown.SetNextActivateSlot(nextAfter, progressAfter);
        // The invariant culture keeps the decimal point, whatever the machine's language.
        Assert.Equal(changes, string.Join(", ", CharmGrowEffect.CharmSlotProgressParam.Compare(old, grown).Select(static change => FormattableString.Invariant($"{change.slotIndex}: {change.startProgress}-{change.endProgress}"))));
    }
}
