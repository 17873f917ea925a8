/*
 * Checks which changes the records of a save accept, refuse, cut or count: flags, stored creatures
 * and stones, timers, an interrupted battle, visitors, items, the book, goods and texts. xUnit
 * builds a new instance for each case, so the constructor gives every case its own SaveData, an
 * empty list of awards and a clock that stands still at noon. Awards and time pass through the
 * static Surroundings, which the constructor points at this instance. Where a rule depends on a
 * limit of the game, the test sets it in m_misc before it calls the record. What is expected is
 * then read from the record itself or from m_counted.
 */
namespace Kelvo.Save;

using Xunit;

public sealed class RecordTests
{
    private static readonly DateTime s_noon = new(2026, 5, 4, 12, 0, 0);

    /// <summary>
    /// Filled through Surroundings.countAchievement in the order in which awards are reported, so
    /// tests can check their number as well as their sequence.
    /// </summary>
    private readonly List<AwardID> m_counted = [];
    /// <summary>
    /// The settings object that the hub itself holds: a limit changed here is the one that the
    /// records of m_save go by.
    /// </summary>
    private readonly MiscData m_misc;
    private readonly SaveData m_save;

    /// <summary>
    /// The clock and the counter are set before SaveData is built, so that whatever it asks of them
    /// while it is built is answered with noon and with this list.
    /// </summary>
    public RecordTests()
    {
        Session.Begin();
        var hub = new SceneObject("GameData").Add<GameData>();
        m_misc = hub.miscData;
        Surroundings.countAchievement = m_counted.Add;
        Surroundings.localTime = () => s_noon;
        m_save = new SaveData();
    }

    /// <summary>
    /// Flags are numbered from 1: flag n is bit (n - 1) % 8 of byte (n - 1) / 8. Flag 9 is thus bit
    /// 0 of byte 1, and 1024 the top bit of byte 127. An index of -1 marks the numbers just
    /// outside, 0 and 1025, which must be ignored without an exception.
    /// </summary>
    [Theory]
    [InlineData(0, -1, 0)]
    [InlineData(1, 0, 0x01)]
    [InlineData(8, 0, 0x80)]
    [InlineData(9, 1, 0x01)]
    [InlineData(1024, 127, 0x80)]
    [InlineData(1025, -1, 0)]
    public void FlagsStandWhereFilesHaveThem(int flag, int index, byte bits)
    {
        var flags = m_save.flagWork;
        flags.SetFlag((Flag)flag);
        Assert.Equal(index >= 0, flags.CheckFlag((Flag)flag));
        // The sum over the whole array shows that no other byte was touched, also when the flag
        // was refused.
        Assert.Equal(index >= 0 ? bits : 0, flags.flags.Sum(value => value));
        if (index >= 0)
            Assert.Equal(bits, flags.flags[index]);
    }

    [Fact]
    public void RangesAreStoredWholeOrNotAtAll()
    {
        var progress = m_save.flagWork;
        // A new save does not start with zeros alone: work 1 begins at 1 and work 24 at -1.
        Assert.Equal([1, -1, 0], [progress.GetWork((Work)1), progress.GetWork((Work)24), progress.GetWork((Work)25)]);

        // Both ends belong to the range, so 3 to 10 sets eight flags and crosses from the first
        // byte into the second. The next range ends one past 1024, and therefore not even its
        // valid part, 1020 to 1024, may be set.
        progress.SetFlagRange((Flag)3, (Flag)10);
        progress.SetFlagRange((Flag)1020, (Flag)1025);
        Assert.Equal(Enumerable.Range(3, 8), Enumerable.Range(0, 1100).Where(flag => progress.CheckFlag((Flag)flag)));

        // Six values from 1020 on would end at 1025, so none is stored. Five end exactly at 1024,
        // and the last of them, 5, lands there.
        progress.SetWorkRange((Work)1020, [1, 2, 3, 4, 5, 6]);
        Assert.Equal(0, progress.GetWork((Work)1020));
        progress.SetWorkRange((Work)1020, [1, 2, 3, 4, 5]);
        Assert.Equal(5, progress.GetWork((Work)1024));
    }

    [Fact]
    public void CreaturesKeepTheirIndexAndFreedOnesAreGivenAgain()
    {
        var storage = m_save.characterStorage;
        storage.dataCapacity = 4;
        m_save.time.SetTime(s_noon.AddDays(-3)); // the save's own clock counts, not the device's
        for (var i = 0; i < 4; i++)
            Assert.Equal(i, storage.Add(SaveFixture.Creature(i)));
        // A full storage answers -1 and reports no award for the creature it turned away; the
        // count of 15 below depends on that.
        Assert.Equal(-1, storage.Add(SaveFixture.Creature(5)));

        // Removing must not move the others up: Toy 3 is still found at 3, and the two gaps are
        // handed out again as 0 and 2.
        storage.Remove(2);
        storage.Remove(0);
        Assert.Equal("Toy 3", storage.GetData(3)!.GetName());
        Assert.Equal(0, storage.Add(SaveFixture.Creature(0)));
        Assert.Equal(2, storage.Add(SaveFixture.Creature(7)));
        Assert.Equal(s_noon.AddDays(-3), storage.characterDataDictionary[2].time);
        Assert.Equal([AwardID.Key_ZukanGet, AwardID.ZukanGet, AwardID.ZukanFull], m_counted.TakeLast(3)); // once for each species
        // Five species were new, those of creatures 0, 1, 2, 3 and 7, with three awards each.
        // Creature 0 came a second time and counted for nothing.
        Assert.Equal(15, m_counted.Count);

        // The sign is dropped, so 4 and -50 make 54. int.MinValue has no positive counterpart in
        // an int and must still end at the maximum, which the returned true reports.
        Assert.False(storage.AddDataCapacity(-50));
        Assert.Equal(54, storage.dataCapacity);
        Assert.True(storage.AddDataCapacity(int.MinValue));
        Assert.Equal(m_misc.characterStorage.maxCapacity, storage.dataCapacity);
    }

    [Fact]
    public void StonesAreTakenBeyondTheCapacityUntilNoIndexIsLeft()
    {
        // With a maximum of 2, the indexes 0 to 101 are given out, a hundred more than the
        // maximum, and the capacity of 1 stops nothing. Only the next stone gets -1.
        m_misc.m_potentialStorage.m_maxCapacity = 2;
        var storage = m_save.potentialStorage;
        storage.dataCapacity = 1;
        for (var i = 0; i < 102; i++)
            Assert.Equal(i, storage.AddData([(byte)i]));
        Assert.Equal(-1, storage.AddData([0]));

        // GetData hands out a copy: writing 99 into it leaves the stored 5 as it was.
        storage.GetData(5)![0] = 99;
        Assert.Equal([5], storage.GetData(5)!);
        Assert.Null(storage.GetData(102));
    }

    /// <summary>
    /// After 25 minutes at an interval of 10, two points are due and 5 minutes of the third
    /// interval have passed, which leaves 5. A timer 5 minutes ahead gives no point and waits 10 +
    /// 5. An interval of 0 must not lead to a division by zero and gives neither points nor waiting
    /// time.
    /// </summary>
    [Theory]
    [InlineData(25, 10, 2, 5)]
    [InlineData(10, 10, 1, 10)] // a whole interval is over: the next one has just begun
    [InlineData(9, 10, 0, 1)]
    [InlineData(-5, 10, 0, 15)] // a timer ahead of the clock is left alone
    [InlineData(25, 0, 0, 0)]
    public void BatteryFillsByWholeIntervals(int passed, int interval, int points, int left)
    {
        m_misc.m_battery.m_recoverIntervalMinute = interval;
        var time = m_save.time;
        time.batteryTime.SetTime(s_noon.AddMinutes(-passed));
        Assert.Equal(points, time.GetRecoveryBatteryValue());
        Assert.Equal(TimeSpan.FromMinutes(left), time.GetTimeSpanBattery());

        time.UpdateBatteryTime();
        // The timer moves on by the paid intervals only. Of 25 minutes 5 stay on it, so the time
        // already waited for the next point is not lost.
        Assert.Equal(TimeSpan.FromMinutes(passed - points * interval), time.CalculateTimeDiff(time.batteryTime.GetTime()));
    }

    [Fact]
    public void TimersKeepWhatHasPassedWhenTheClockIsSetBack()
    {
        var time = m_save.time;
        // Asked before and after the change of the clock, because setting it back must not take
        // away a ticket that could be had.
        Assert.True(time.CanGetFsGiftTicketOneDay());
        time.batteryTime.SetTime(s_noon.AddMinutes(-10));
        time.visitTime.SetTime(s_noon.AddMinutes(30));
        time.ResetErrorTime(s_noon.AddHours(-1));

        Assert.Equal(s_noon.AddHours(-1), time.GetTime());
        // The clock goes back by 60 minutes and the battery timer with it, from 10 to 70 minutes
        // before noon. Measured from the new 11:00, the same 10 minutes have passed.
        Assert.Equal(s_noon.AddMinutes(-70), time.batteryTime.GetTime());
        // This timer was ahead of the clock and moves by 30 minutes only, from 12:30 to noon.
        Assert.Equal(s_noon, time.visitTime.GetTime());
        Assert.True(time.CanGetFsGiftTicketOneDay());
    }

    [Fact]
    public void WhoComesAfterTheClockWasSetBackHasStillComeLast()
    {
        var (friends, stones) = (m_save.characterStorage, m_save.potentialStorage);
        friends.dataCapacity = 4;
        // The second pair comes at 13:00 and the next two at 12:00 again. Sorted by time they must
        // still come last, so their stored times may not lie before 13:00 although the clock does.
        foreach (var hour in (int[])[0, 1, 0, 0])
        {
            m_save.time.SetTime(s_noon.AddHours(hour));
            friends.Add(SaveFixture.Creature(hour));
            stones.AddData([1]);
        }
        Assert.Equal([3, 2, 1, 0], friends.characterDataDictionary.OrderByDescending(static friend => friend.Value.time).Select(static friend => friend.Key));
        Assert.Equal([3, 2, 1, 0], stones.potentialDatas.OrderByDescending(static stone => stone.Value.time).Select(static stone => stone.Key));
    }

    [Fact]
    public void ClockThatHasRunThousandsOfYearsAheadCanBeSetBack()
    {
        var time = m_save.time;
        // Moving a timer back by 5000 years from 2026 would lead before the year 1, where DateTime
        // arithmetic throws. The timer has to stop at DateTime.MinValue instead.
        time.SetTime(s_noon.AddYears(5000));
        time.ResetErrorTime(s_noon);
        Assert.Equal((s_noon, DateTime.MinValue), (time.GetTime(), time.batteryTime.GetTime()));
    }

    [Fact]
    public void BattleThatIsKilledWhileItLoadsResumesWithAWholeTeam()
    {
        var battle = m_save.battleData.battleBreakData;
        // Leaves traces of an older battle first: a member with values of its own and an end mode
        // of Retire. Clear and SerializeFirst together must leave none of them, or the resumed
        // team would start hurt.
        battle.members[1].Serialize(3, 8);
        battle.Serialize(4, 60, BattleManager.FinishState.Gameover, BattlePause.EndMode.Retire, new());
        battle.Clear();
        battle.SerializeFirst();

        // SerializeFirst alone makes the battle count as existing, before any wave has been
        // stored.
        Assert.True(battle.isExist);
        Assert.All(battle.members, member => Assert.Equal((0, 0f), (member.CalculateDamage(500), member.revivalSecondCount)));
        Assert.Equal(BattlePause.EndMode.Continue, battle.endMode);
    }

    [Fact]
    public void InterruptedBattleGivesBackItsDropsAndSeeds()
    {
        var battle = m_save.battleData.battleBreakData;
        battle.SerializeFirst();
        var drops = new DropStore();
        drops.AddItem(Ingredient.Rare, 4);
        drops.AddStone([1, 2], Potential.PotentialType.Passive);
        battle.Serialize(2, 61.5f, BattleManager.FinishState.None, BattlePause.EndMode.Continue, drops);

        // Goes through the serializer, so that only what is really written to a save can come
        // back. Deserialize then returns wave and timer and fills the empty store.
        var again = Serializer.Deserialize<BattleBreakData>(Serializer.Serialize(battle))!;
        var found = new DropStore();
        again.Deserialize(out var wave, out var timer, out _, out _, found);
        Assert.Equal((2, 61.5f, 4, 1), (wave, timer, found.itemDictionary[Ingredient.Rare], found.passiveStoneNum));
        Assert.Equal([1, 2], found.stones[0]);

        // Reading dropSeed moves on to the next seed. 128 reads give the whole list in order, and
        // every later read must repeat the last seed instead of running past the end.
        Assert.Equal(battle.dropSeeds, Enumerable.Range(0, 128).Select(_ => again.dropSeed));
        Assert.Equal(battle.dropSeeds[^1], again.dropSeed);

        // SetInitSeed puts the generator on a seed of the battle, and ResetInitSeed gives back the
        // state from before. The draw has to happen between the two; the end of the test repeats
        // it straight from initSeeds[3].
        var state = Rng.state;
        again.SetInitSeed(3);
        var drawn = Rng.NextBits();
        again.ResetInitSeed();
        Assert.Equal(state, Rng.state);
        Rng.Seed(battle.initSeeds[3]);
        Assert.Equal(Rng.NextBits(), drawn);
    }

    [Fact]
    public void VisitorsStayUnderTheirKeys()
    {
        var visitors = m_save.visitCharacter;
        // This place holds three visitors, so the fourth gets -1. Removing key 1 leaves key 2 with
        // its visitor, and the next one to come takes the free 1.
        Assert.Equal([0, 1, 2, -1], Enumerable.Range(0, 4).Select(i => visitors.Add(VisitCharacter.VisitType.Cooking, 2, SaveFixture.Creature(i))));
        visitors.Remove(VisitCharacter.VisitType.Cooking, 2, 1);
        Assert.Equal("Toy 2", visitors.GetData(VisitCharacter.VisitType.Cooking, 2, 2)!.GetName());
        Assert.Equal(1, visitors.Add(VisitCharacter.VisitType.Cooking, 2, SaveFixture.Creature(4)));
        Assert.Equal(-1, visitors.Add(VisitCharacter.VisitType.Time, 1, SaveFixture.Creature(4)));
    }

    [Theory]
    [InlineData(BattleManager.FinishState.Clear, 0, 1)]
    [InlineData(BattleManager.FinishState.Gameover, 1, 0)]
    [InlineData(BattleManager.FinishState.Gameover, 2, 1)]
    [InlineData(BattleManager.FinishState.Break, 2, 0)]
    public void DishesCookOnlyWhenTheBattleGotFarEnough(BattleManager.FinishState end, int wave, int progress)
    {
        // A lost battle counts from wave 2 and one broken off from wave 3, while a cleared one
        // counts even at wave 0. Hence Gameover at wave 2 cooks on and Break at wave 2 does not.
        m_misc.m_battle.m_result.m_cookProgressLowerWaveGameOver = 2;
        m_misc.m_battle.m_result.m_cookProgressLowerWaveBreak = 3;
        var pots = m_save.visitCharacter.GetList();
        foreach (var pot in pots)
            pot.SetVisitData(1, 0, 0, cookTime: 3);
        // Only the first pot is cooking. The finished one and the two left as they were must stay
        // at 0, whatever the battle brought.
        pots[0].ChangeState(SaveCookingPot.CookingPotState.Cooking);
        pots[1].ChangeState(SaveCookingPot.CookingPotState.Finish);

        m_save.visitCharacter.ProgressCookingPotAll(end, wave);
        Assert.Equal([progress, 0, 0, 0], pots.Select(pot => pot.cookingProgress));
    }

    [Theory]
    [InlineData(2, 2, 2)]
    [InlineData(3, 0, 0)] // shown as done: the gauge starts over
    public void GaugeOfAPotStartsOverOnceItWasFull(int progress, int next, int shown)
    {
        var pot = new SaveCookingPot { cookTime = 3, cookingProgress = progress };
        // The call returns the progress from before and changes the pot afterwards. At 3 of 3 it
        // returns 3 and sets both values to 0; at 2 it only notes 2 as shown.
        Assert.Equal(progress, pot.GetProgress(true));
        Assert.Equal((next, shown), (pot.cookingProgress, pot.cookingOldProgress));
    }

    /// <summary>
    /// The first update brings the number from 0 to held, the second applies the change. 999 +
    /// 32767 does not fit into a short, so the sum has to be cut to 999 before it is stored; 5 - 6
    /// ends at 0.
    /// </summary>
    [Theory]
    [InlineData(5, 5, 10)]
    [InlineData(998, 5, 999)]
    [InlineData(999, -1, 998)]
    [InlineData(999, short.MaxValue, 999)]
    [InlineData(5, -6, 0)]
    [InlineData(0, -6, 0)]
    public void ItemsNeverLeaveTheirLimits(int held, int change, int total)
    {
        var items = m_save.itemStorage;
        items.UpdateNum(Ingredient.Legend, (short)held);
        items.UpdateNum(Ingredient.Legend, (short)change);
        Assert.Equal((total, total > 0), (items.GetNum(Ingredient.Legend), items.IsHave(Ingredient.Legend)));
    }

    [Fact]
    public void TicketsAreTakenWholeOrNotAtAll()
    {
        m_misc.m_fsGiftTicket.m_max = 10;
        var misc = m_save.misc;
        Assert.Equal(SavedMisc.ResultFsGiftTicket.Success, misc.UpdateFsGiftTicket(10));
        // 10 + int.MaxValue would wrap round to a negative number in an int. It must be recognised
        // as too much, and the refused calls leave the 10 tickets alone.
        Assert.Equal(SavedMisc.ResultFsGiftTicket.Over, misc.UpdateFsGiftTicket(int.MaxValue));
        Assert.Equal(SavedMisc.ResultFsGiftTicket.NotEnough, misc.UpdateFsGiftTicket(-11));
        Assert.Equal(10, misc.fsGiftTicketNum);

        // The battery follows another rule: too much is cut to its maximum, not refused.
        misc.UpdateBattery(int.MaxValue);
        Assert.Equal(m_misc.battery.batterySaveMax, misc.battery);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void TheBookKnowsWhoHasJoinedInARareColour(bool isRare)
    {
        var friend = SaveFixture.Creature(6);
        // isRare follows from rareRandom, so the number is raised until the creature is of the
        // wanted kind. Creature(6) belongs to species 7.
        while (friend.isRare != isRare)
            friend.rareRandom++;
        m_save.characterStorage.Add(friend);
        Assert.Equal((1, isRare), (m_save.glimbleMemory.GetScoutCount(7), m_save.glimbleMemory.GetScoutRareFlag(7)));
    }

    [Fact] // also in a save from before a species was there
    public void TheBookHasRoomForEverySpecies()
    {
        // One byte of flags covers species 0 to 7, and one count covers species 1 alone. Reading
        // beyond them must give false or 0, and writing must make the arrays longer.
        var book = m_save.glimbleMemory;
        (book.winFlags, book.scoutCounts, book.scoutRareFlags) = ([2], [5], [2]);
        for (var species = 2; species < (int)MonsterNo.Max; species++)
        {
            Assert.Equal((false, 0, false), (book.GetWinFlag(species), book.GetScoutCount(species), book.GetScoutRareFlag(species)));
            book.SetWinFlag(species);
            book.AddScoutCount(species);
            book.SetScoutRareFlag(species);
            Assert.Equal((true, 1, true), (book.GetWinFlag(species), book.GetScoutCount(species), book.GetScoutRareFlag(species)));
        }
        // Growing has to keep what was there: species 1 is bit 1 of the first byte, hence the 2,
        // and the first of the counts.
        Assert.Equal((true, 5, true), (book.GetWinFlag(1), book.GetScoutCount(1), book.GetScoutRareFlag(1)));
    }

    [Fact]
    public void EverySkillNatureAndSpeciesHasABitOfItsOwn()
    {
        var misc = m_save.misc;
        for (var skill = 0; skill < (int)SkillID.Max; skill++)
        {
            // If two skills shared a bit, the later one would already be set here.
            Assert.False(misc.GetUseSkillIDFlags((SkillID)skill));
            misc.SetUseSkillIDFlags((SkillID)skill);
            Assert.True(misc.GetUseSkillIDFlags((SkillID)skill));
        }
        // Numbers outside the range must be passed over without an exception. Of the three natures
        // only 24 leaves a trace; 25 and -1 change nothing in the first entry.
        misc.SetUseSkillIDFlags((SkillID)0xFFFF);
        misc.SetBattleGlimSeikakuFlags((Seikaku)24);
        misc.SetBattleGlimSeikakuFlags((Seikaku)25);
        misc.SetBattleGlimSeikakuFlags((Seikaku)(-1));
        Assert.Equal(1 << 24, misc.battleGlimSeikakuFlags[0]);

        var book = m_save.glimbleMemory;
        Assert.Empty(book.GetWinOrScoutList());
        book.SetWinFlag(8);
        book.SetWinFlag(151);
        book.SetScoutRareFlag(3);
        for (var i = 0; i < 1000; i++)
            book.AddScoutCount(7);
        // Species n is bit n % 8 of byte n / 8, here counted from 0: 8 is bit 0 of byte 1 and 151
        // bit 7 of byte 18. A thousand additions stop at 999.
        Assert.Equal((1, 0x80, 999), (book.winFlags[1], book.winFlags[18], book.GetScoutCount(7)));
        // In ascending order. Species 3 is missing because a rare flag alone makes it neither
        // beaten nor scouted.
        Assert.Equal([(MonsterNo)7, (MonsterNo)8, (MonsterNo)151], book.GetWinOrScoutList());
    }

    [Fact]
    public void WholeBookMeansEveryKindButTheHiddenOne()
    {
        for (var species = 151; species > 1; species--)
            m_save.glimbleMemory.AddScoutCount(species);
        // The loop scouts 150 species, 151 down to 2. Each counts for ZukanGet, but one of them
        // does not count for ZukanFull.
        Assert.Equal((150, 149), (m_counted.Count(static award => award == AwardID.ZukanGet), m_counted.Count(static award => award == AwardID.ZukanFull)));
    }

    [Theory]
    [InlineData(5, 79.9f, true)]
    [InlineData(5, 80, false)]
    [InlineData(6, 10, false)]
    public void BestResultGivesWayOnlyToAFasterOneOfItsLevel(int level, float second, bool isBetter)
    {
        var battles = m_save.battleData;
        var stored = new DungeonHighScore { stageLevel = 5, clearSecond = 80 };
        // With nothing stored yet, any result is the best. After that a result must have the same
        // level and be strictly faster: 80 against 80 is not enough, nor are 10 seconds at level
        // 6.
        Assert.True(battles.ShouldStageHighScore(2, stored));
        battles.UpdateStageHighScore(2, stored);
        Assert.Equal(isBetter, battles.ShouldStageHighScore(2, new() { stageLevel = level, clearSecond = second }));
    }

    [Fact]
    public void GoodsStandOnlyWhereTheirOwnerPutsThem()
    {
        var goods = m_save.goods;
        goods.AddGoods(7);
        // Once looked at, goods stay so: adding the same id again must not mark it as new.
        goods.Dirty(7);
        goods.AddGoods(7);
        Assert.False(goods.IsNewGoods(7));

        // Nobody owns goods 9, so nothing is placed. Goods 7 can be placed, and NotPlacementID at
        // the same place takes them away again.
        goods.Placement(4, 9, 2);
        Assert.Empty(goods.placementDatas);
        goods.Placement(4, 7, 2);
        goods.Placement(4, SavedGoods.NotPlacementID, 0);
        Assert.False(goods.IsExistGoods(7));
        Assert.Equal([AwardID.Key_GoodsPlacement, AwardID.Key_GoodsPlacement], m_counted);
    }

    [Fact]
    public void TextsAreCutAndLeaveNothingBehind()
    {
        var player = m_save.playerData;
        player.SetName(new string('x', 40));
        Assert.Equal(32, player.GetName().Length);
        // The array keeps its 32 characters. Unless the rest is emptied, the tail of the longer
        // name would show up behind "Al".
        player.SetName("Al");
        Assert.Equal("Al", player.GetName());
        Assert.Equal(32, player.name.Length);
    }
}
