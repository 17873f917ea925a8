/*
 * Plays saving and loading from end to end, on real files or on files in memory, and checks which
 * save survives damage, blocked files, missing keys and a closing window. StoreStep stores a
 * number as the progress of the game, the test then harms or blocks something, and RestartAndLoad
 * with storedStep tells which save came back. Saves that run over several frames are driven by
 * StepFrame, or finished at once by GameLoop.EndApplication. Device.keys and GameLoop are static,
 * so a test puts its own key store in place only after the fixture or its Restart has run.
 */
namespace Kelvo.Save;

using Xunit;
using Detail = Result.Detail;

public sealed class SaveFilesTests : IDisposable
{
    /// <summary>
    /// The encrypted content begins at this byte. Damage before and behind it is tried separately,
    /// and the room for content is smaller than the file by as much.
    /// </summary>
    private const int START = 16;
    private readonly SaveFixture m_game = new();

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void SavesTakeTurnsInTheThreeFiles()
    {
        // Create lays out the files, but without a finished save there is nothing to load, and the
        // answer must be false and not a fault.
        m_game.save.Create();
        Assert.False(m_game.RestartAndLoad()); // killed before the first save: still a new player

        m_game.StoreStep(1);
        var first = File.ReadAllBytes(m_game.PathOf("user"));
        // "user" is the current save and "user_" its mirror. "user_backup" holds the save before
        // that, so it is still all zeros after the first one and takes over the first save with
        // the second.
        Assert.Equal(first, File.ReadAllBytes(m_game.PathOf("user_")));
        Assert.Equal(new byte[Constants.FILE_SIZE], File.ReadAllBytes(m_game.PathOf("user_backup")));

        m_game.StoreStep(2);
        Assert.Equal(first, File.ReadAllBytes(m_game.PathOf("user_backup")));
        Assert.NotEqual(first, File.ReadAllBytes(m_game.PathOf("user")));
        Assert.All(Directory.GetFiles(m_game.PathOf("")), file => Assert.Equal(Constants.FILE_SIZE, new FileInfo(file).Length));
        // Exactly three: no file that was used on the way, such as one ending in ".new", may be
        // left behind.
        Assert.Equal(3, Directory.GetFiles(m_game.PathOf("")).Length);

        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(2, m_game.storedStep);
    }

    /// <summary>
    /// After two saves "user" and "user_" hold step 2 and "user_backup" step 1. Step 1 may
    /// therefore come back only when both newer files are damaged, and null stands for no save at
    /// all.
    /// </summary>
    [Theory]
    [InlineData("user", 2)] // the mirror has the same save
    [InlineData("user user_", 1)]
    [InlineData("user user_backup", 2)]
    [InlineData("user_ user_backup", 2)]
    [InlineData("user user_ user_backup", null)]
    public void TheNewestCopyThatIsWholeIsLoaded(string damaged, int? step)
    {
        m_game.StoreStep(1);
        m_game.StoreStep(2);
        var whole = Directory.GetFiles(m_game.PathOf("")).ToDictionary(file => file, File.ReadAllBytes);

        Rng.Seed(3);
        foreach (var harm in new Func<byte[], byte[]?>[]
        {
            _ => null, // gone
            _ => [],
            _ => new byte[Constants.FILE_SIZE],
            file => file[..Rng.Range(1, 4000)],
            file => Flip(file, Rng.Range(0, START)),
            file => Flip(file, Rng.Range(START, 5000)),
        })
        {
            // Loading repairs files, so each kind of damage starts again from the whole set.
            foreach (var (file, bytes) in whole)
                File.WriteAllBytes(file, bytes);
            foreach (var name in damaged.Split(' '))
                if (harm(whole[m_game.PathOf(name)]) is { } bytes)
                    File.WriteAllBytes(m_game.PathOf(name), bytes);
                else
                    File.Delete(m_game.PathOf(name));

            Assert.Equal(step != null, m_game.RestartAndLoad());
            if (step == null)
                continue;
            Assert.Equal(step, m_game.storedStep);
            // The first load may have had to fall back on a copy. The second one calls Load alone
            // and must succeed at once, which it can only if the damaged files were rewritten.
            m_game.Restart();
            m_game.save.Load(); // what was damaged has been put right
            Assert.Equal((true, step), (m_game.save.result.IsSuccess(), m_game.storedStep));
        }
    }

    [Fact] // The disk is full, or another program holds the file.
    public void CopyIsLoadedAlsoWhereItCannotReplaceTheDamagedSave()
    {
        m_game.StoreStep(1);
        m_game.StoreStep(2);
        File.WriteAllBytes(m_game.PathOf("user"), [1]);
        // New content is first written under the name with ".new" behind it. A folder of that name
        // blocks this, so the copy must be loaded although the repair fails.
        Directory.CreateDirectory(m_game.PathOf("user.new")); // nobody can write there now
        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(2, m_game.storedStep);
    }

    /// <summary>
    /// In the first case the only readable save is step 1, while step 2 exists but is held:
    /// Recovery must refuse, or the older save would overwrite the newer. In the second nothing is
    /// held, and Recovery may go ahead once the key can be had.
    /// </summary>
    [Theory]
    [InlineData("user", "user_", 0)] // a virus scanner has the only other copy of the last save
    [InlineData("user_", "", 5)] // the save itself is whole, but its key came too late
    public void NothingOlderReplacesASaveThatIsOutOfReach(string damaged, string held, int failures)
    {
        var files = new Disk();
        using var game = new SaveFixture(files);
        game.StoreStep(1);
        game.StoreStep(2);
        files.Write($"{files.folder}/{damaged}", [1]);
        files.held = held;
        game.Restart();
        // The initializer reads Device.keys before the assignment, so the new store wraps the one
        // that Restart has left in place.
        Device.keys = new BrokenKeyStore { sound = Device.keys, failures = failures };
        game.Run(game.save.LoadCoroutine());
        Assert.Equal(held == "", game.save.Recovery());
        files.held = "";
        Assert.True(game.RestartAndLoad());
        Assert.Equal(2, game.storedStep);
    }

    [Fact]
    public void FinishedSaveOutlastsALossOfPower()
    {
        var files = new Disk();
        using var game = new SaveFixture(files);
        game.StoreStep(1);
        game.StoreStep(2);
        // Takes back the last write only. Step 2 must by then lie in another file too, so the last
        // file of a save may never be the only one that holds it.
        files.LosePower();
        Assert.True(game.RestartAndLoad());
        Assert.Equal(2, game.storedStep);
    }

    [Fact]
    public void WhatThisGameCannotOpenIsKept()
    {
        m_game.StoreStep(1);
        m_game.StoreStep(2);
        // Collected, then signed, then encrypted, as a real save would be: the file is whole, and
        // only its version, one above the newest, keeps the game from opening it.
        var (newer, file) = (new PlainImage(), new byte[Constants.FILE_SIZE]);
        newer.Collect(new() { version = Version.Newest + 1 }, m_game.save.serializeData);
        newer.Sign(new SaveControl_Android());
        SaveImage.Encrypt(newer.bytes, EncryptionUtil.VerifyKey(""), EncryptionUtil.GetInitialVector(), file);
        File.WriteAllBytes(m_game.PathOf("user"), file);

        Assert.False(m_game.RestartAndLoad()); // though the save before it could be read
        Assert.Equal("E100-202", m_game.save.result.GetErrorCode());
        // Neither the repair nor the older copy may write over it, since a newer game could still
        // read it.
        Assert.Equal(file, File.ReadAllBytes(m_game.PathOf("user")));

        m_game.save.SetAside();
        Assert.False(m_game.save.IsSaveDataExists());
        // Setting aside moves the file and keeps its bytes. Single throws if there is no file of
        // that name below the folder, or more than one.
        Assert.Equal(file, File.ReadAllBytes(Directory.GetFiles(m_game.PathOf(""), "user", SearchOption.AllDirectories).Single()));
    }

    [Fact]
    public void KilledGameFindsItsLastSave() => Assert.Empty(KillTest.Killer.Kill(30).losses);

    [Fact]
    public void NewPlayerNeedsRoomForAllThatSavingTakes()
    {
        // Room for the three files is not enough: one more of the same size is needed. Create has
        // to find that out before it writes, so no "user" may exist after the refusal.
        var files = new MemoryFiles { freeBytes = Constants.FILE_SIZE * 3 };
        using var game = new SaveFixture(files);
        game.save.Create();
        Assert.Equal("E100-100", game.save.result.GetErrorCode());
        Assert.False(files.Exists("user"));

        files.freeBytes = Constants.FILE_SIZE * 4;
        game.save.Create();
        Assert.True(game.save.result.IsSuccess());
        Assert.True(files.Exists("user_backup"));
    }

    /// <summary>
    /// A block that goes away after 30 frames is waited out and the save succeeds. After 100 frames
    /// it has been given up. With "user" blocked the mirror may already hold step 2, but step 1 in
    /// the whole "user" is what loads.
    /// </summary>
    [Theory]
    [InlineData("user_", 30, 2)] // a virus scanner held it for half a second
    [InlineData("user_", 100, 1)]
    [InlineData("user", 100, 1)] // only the mirror could be written: the save before it counts
    public void SaveThatFailsEndsTheGameAndKeepsTheOldOne(string held, int frames, int step)
    {
        m_game.StoreStep(1);
        // The same value that StoreStep stores, changed here by hand so that the save can be
        // started without waiting for its end.
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 2);
        var obstacle = Directory.CreateDirectory(m_game.PathOf(held + ".new")); // nobody can write there now
        m_game.save.StartSave(false);
        for (var frame = 0; frame < frames; frame++)
            SaveFixture.StepFrame();
        // The further frames give a late success time to finish, and show that a save given up
        // does not come back to life once the way is free.
        obstacle.Delete();
        for (var frame = 0; frame < 100; frame++)
            SaveFixture.StepFrame();
        Assert.Equal(step == 1, GameLoop.isQuitting);
        Assert.Equal(step == 1 ? "Failed_Unknown\n" : "", m_game.save.result.GetErrorString());
        Assert.Equal(step == 2, m_game.save.IsSaveFinished());

        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(step, m_game.storedStep);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WithoutAKeyNothingWaitsForEver(bool isSave)
    {
        m_game.StoreStep(1);
        // Without a sound store behind it, every request for a key throws, however often it is
        // repeated.
        Device.keys = new BrokenKeyStore();
        m_game.save.ClearSaveRequest();
        if (isSave)
            m_game.save.StartSave(false);
        else
            m_game.save.StartLoad();
        // A fixed number of frames, within which the attempt has to end with an error by itself.
        for (var frame = 0; frame < 400; frame++)
            SaveFixture.StepFrame();
        Assert.True(m_game.save.result.IsErrorIncludes(isSave ? Detail.Failed_Ecryption : Detail.Failed_Decryption));
        // A failed save ends the game, because playing on would lose progress; a failed load
        // leaves it running.
        Assert.Equal(isSave, GameLoop.isQuitting);

        m_game.save.Load();
        Assert.Equal("E100-201", m_game.save.result.GetErrorCode());
    }

    /// <summary>A virus scanner looks at the file of the key while the game starts.</summary>
    [Fact]
    public void KeyThatIsHeldForAMomentIsWaitedFor()
    {
        m_game.StoreStep(1);
        m_game.Restart();
        // Three requests fail and the fourth is answered. LoadCoroutine must repeat the request
        // instead of reporting the first failure.
        Device.keys = new BrokenKeyStore { sound = Device.keys, failures = 3 };
        m_game.Run(m_game.save.LoadCoroutine());
        Assert.Equal((true, 1), (m_game.save.result.IsSuccess(), m_game.storedStep));
    }

    /// <summary>However many it has been: each start puts right what the last one has left.</summary>
    [Fact]
    public void SavesOutlastAChangedByteInTheirKeyOrItsCopy()
    {
        var folder = m_game.PathOf("keys");
        Device.keys = new FileKeyStore(folder);
        m_game.StoreStep(1);
        var files = Directory.GetFiles(folder).Order().ToArray();
        var key = File.ReadAllText(files[0]);
        Assert.Equal(2, files.Length);
        // The key, its copy, then the key again. The third round works only if the second has
        // repaired the copy, since it is then the only sound one.
        foreach (var damaged in new[] { files[0], files[1], files[0] })
        {
            // The first letter becomes A, or B if it was A already, so the text is sure to differ
            // while its length stays.
            File.WriteAllText(damaged, (key[0] == 'A' ? 'B' : 'A') + key[1..]);
            m_game.Restart();
            // A new store has to read the files again and can't answer from what the old one may
            // remember.
            Device.keys = new FileKeyStore(folder);
            m_game.Run(m_game.save.LoadCoroutine());
            // Either way is allowed, direct success or recovery, as long as step 1 is there and
            // both files hold the old key again.
            Assert.True(m_game.save.result.IsSuccess() || m_game.save.Recovery());
            Assert.Equal(1, m_game.storedStep);
            Assert.All(files, file => Assert.Equal(key, File.ReadAllText(file)));
        }
    }

    [Fact]
    public void RequestsOfOneMomentBecomeOneSave()
    {
        var log = new List<string>();
        void Write(LogLevel level, string line) => log.Add(line);
        Log.written += Write;
        // The first request starts a save, and the nine that come while it runs become a single
        // second one. That is why two commits are expected, and why the 7 set afterwards is
        // stored.
        for (var i = 0; i < 10; i++)
            m_game.save.StartSave(false);
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 7); // after the first save has started
        for (var frame = 0; frame < 20; frame++)
            SaveFixture.StepFrame();
        // The event is static and would otherwise go on filling the list during other tests.
        Log.written -= Write;
        Assert.Equal(2, log.Count(line => line == "Savedata Commit"));

        m_game.save.SaveStop();
        m_game.save.StartSave(false);
        // After SaveStop a request is dropped, not kept for later.
        Assert.False(m_game.save.IsExistSaveRequest());
        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(7, m_game.storedStep);
    }

    /// <summary>
    /// The frame counts catch the save at different stages, from just requested to long finished.
    /// </summary>
    [Theory, InlineData(0), InlineData(2), InlineData(3), InlineData(20)]
    public void SaveThatIsUnderWayWhenTheWindowClosesIsNotLost(int frames)
    {
        m_game.StoreStep(1);
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 2);
        m_game.save.StartSave(false);
        for (var frame = 0; frame < frames; frame++)
            SaveFixture.StepFrame();
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 3);
        StepRunner.Start(m_game.save.SaveCoroutine(false)); // waits for the other one first
        // Has to finish both, the running save with 2 and the waiting one with 3, in this order,
        // for 3 to be the last on the disk.
        GameLoop.EndApplication();
        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(3, m_game.storedStep);
    }

    /// <summary>A virus scanner looks at what has just been written, while the window closes.</summary>
    [Theory, InlineData("user_"), InlineData("user")]
    public void FileThatIsHeldForAMomentWhenTheWindowClosesIsWaitedFor(string held)
    {
        m_game.StoreStep(1);
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 2);
        m_game.save.StartSave(false);
        var obstacle = Directory.CreateDirectory(m_game.PathOf(held + ".new")); // nobody can write there now
        // The window closes without further frames, so the block is lifted by real time, after 300
        // milliseconds on another thread. The variable keeps the timer alive until then.
        using var release = new Timer(_ => obstacle.Delete(), null, 300, Timeout.Infinite);
        GameLoop.EndApplication();
        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(2, m_game.storedStep);
    }

    /// <summary>The window closes while something that belongs together is half changed. What was to be stored before is stored without it.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(20)]
    public void WhatWasAskedForBeforeAHoldIsStored(int frames)
    {
        m_game.StoreStep(1);
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 2);
        m_game.save.StartSave(false);
        for (var frame = 0; frame < frames; frame++)
            SaveFixture.StepFrame();
        // From here on nothing that changes may reach the disk. The pending save must be stored
        // with the 2 it was asked for, even if it has not run for a single frame.
        using (m_game.save.Hold())
        {
            m_game.save.flagWork.SetWork(Work.TutorialSeq, 3);
            m_game.save.StartSave(false);
            SaveFixture.StepFrame();
            // Called inside the block on purpose: the hold is still in force when the window
            // closes, so neither the 3 nor the request made for it may be stored.
            GameLoop.EndApplication();
        }
        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(2, m_game.storedStep);
    }

    /// <summary>The same, asked for while an earlier save is still on its way to the disk.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(4), InlineData(20)]
    public void WhatWasAskedForDuringAnotherSaveIsStoredDespiteAHold(int frames)
    {
        m_game.StoreStep(1);
        m_game.save.StartSave(false);
        // Two frames bring the first save under way, so the request with 2 has to wait. The hold
        // then has to preserve the 2 for a save that has not begun.
        SaveFixture.StepFrame();
        SaveFixture.StepFrame();
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 2);
        m_game.save.StartSave(false);
        Assert.True(m_game.save.IsExistSaveRequest());
        using (m_game.save.Hold())
        {
            m_game.save.flagWork.SetWork(Work.TutorialSeq, 3);
            for (var frame = 0; frame < frames; frame++)
                SaveFixture.StepFrame();
            GameLoop.EndApplication();
        }
        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(2, m_game.storedStep);
    }

    /// <summary>Killed in the middle of a change, the game finds nothing of it.</summary>
    [Fact]
    public void SaveThatIsUnderWayTakesNothingOfAHold()
    {
        m_game.StoreStep(1);
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 2);
        m_game.save.StartSave(false);
        // Stays in force to the end of the method, so the running save finishes under the hold and
        // must still write 2.
        using var hold = m_game.save.Hold();
        m_game.save.flagWork.SetWork(Work.TutorialSeq, 3);
        while (!m_game.save.IsSaveFinished())
            SaveFixture.StepFrame();
        Assert.True(m_game.RestartAndLoad());
        Assert.Equal(2, m_game.storedStep);
    }

    [Fact]
    public void BackupIsTakenOverOnlyIfItIsWhole()
    {
        m_game.save.playerData.SetName("Kept");
        var backup = m_game.save.GetBuckupData()!;
        Assert.Equal(56, BitConverter.ToInt32(backup)); // the root stands behind 56 bytes of signature
        m_game.save.playerData.SetName("Mine");

        // One bit in the signature, one in the content, one byte too few, and nothing at all. Each
        // must be refused before anything of it is taken over, so the name stays "Mine".
        foreach (var damaged in new[] { Flip(backup, 30), Flip(backup, 3000), backup[..^1], [] })
            Assert.False(m_game.save.MigrationBackup(0, damaged));
        Assert.Equal("Mine", m_game.save.playerData.GetName());

        Assert.True(m_game.save.MigrationBackup(0, backup));
        Assert.Equal("Kept", m_game.save.playerData.GetName());
        // Taking a backup over and making a new one gives the same bytes, so nothing is lost on
        // the way.
        Assert.Equal(backup, m_game.save.GetBuckupData());
    }

    /// <summary>Somebody may have edited it by hand. The camp of such a creature would never open.</summary>
    [Fact]
    public void BackupWithACreatureThatCannotBeIsRefused()
    {
        // Each edit sets one field to its limit, the first value that is no longer allowed. The
        // data stays well formed, so only a check of the values can refuse it.
        Action<SaveCharacterData>[] edits =
        [
            static creature => creature.seikaku = (byte)Seikaku.Max,
            static creature => creature.potential.slotPropertyTypes[8] = (sbyte)SlotPropertyType.Max,
            static creature => creature.potential.bingoPropertyIndices = CreatureLimits.BingoPropertyMax,
            static creature => creature.potential.potentialSkill[0].skillID = (ushort)SkillID.Max,
            static creature => creature.potential.potentialSkill[3].slotIndex = CreatureLimits.PotentialSkillSlotMax,
        ];
        var storage = m_game.save.characterStorage;
        // Room for one creature, so each must be removed before the next is added. This also keeps
        // every refusal tied to a single edit.
        storage.dataCapacity = 1;
        foreach (var edit in edits)
        {
            var creature = SaveFixture.Creature(1);
            edit(creature);
            var index = storage.Add(creature);
            Assert.False(m_game.save.CheckBackup(m_game.save.GetBuckupData()!));
            storage.Remove(index);
        }
        // With the creatures gone the same save passes, so it was the edits that were refused.
        Assert.True(m_game.save.CheckBackup(m_game.save.GetBuckupData()!));
    }

    /// <summary>
    /// The cipher fills up to whole blocks of 16 and adds 1 to 16 bytes. With 17 bytes less than
    /// the file, one byte is added and it is just full. With 16 less, a whole block would be added,
    /// which no longer fits and must throw.
    /// </summary>
    [Theory]
    [InlineData(Constants.FILE_SIZE - START - 1, true)] // padding adds at least a byte
    [InlineData(Constants.FILE_SIZE - START, false)]
    public void LargestSaveFillsTheWholeFile(int length, bool fits)
    {
        var file = new byte[Constants.FILE_SIZE];
        var plain = new byte[length];
        // A last byte that is not zero shows whether the end of the content comes back too.
        plain[^1] = 5;
        void Encrypt() => SaveImage.Encrypt(plain, "0123456789abcdef", new byte[16], file);
        if (fits)
            Encrypt();
        else
            Assert.Throws<InvalidOperationException>(Encrypt);
        if (fits)
            Assert.Equal(plain, SaveImage.Decrypt(file, "0123456789abcdef", new byte[16]));
    }

    /// <summary>Whoever collects everything can still save.</summary>
    [Fact]
    public void FullestSaveFitsIntoItsFile()
    {
        using var fixture = new GameFixture();
        EncryptionUtil.Initialize();
        var (save, game) = (fixture.save, fixture.game);
        game.potentialDataManager.Initialize(200, isTutorial: false);
        save.characterStorage.AddDataCapacity(1000);
        // Add answers -1 once no index is left, which ends the loop; the stones are filled up in
        // the same way.
        for (var i = 0; save.characterStorage.Add(SaveFixture.Creature(i)) >= 0; i++) { }
        while (save.potentialStorage.AddData(MakeStone()) >= 0) { }
        foreach (var goods in game.goodsDataSet.datas)
            save.goods.AddGoods(goods.id);
        for (var stage = 0; stage < 100; stage++)
            save.battleData.UpdateStageHighScore(stage, new() { teamMembers = [SaveFixture.Creature(1), SaveFixture.Creature(2), SaveFixture.Creature(3)] });
        for (var drop = 0; drop < 100; drop++)
            save.battleData.battleBreakData.dropStoneData.Add(MakeStone());
        // The limit of LargestSaveFillsTheWholeFile. Whoever adds a field to the save or raises a
        // capacity learns here whether the fixed size of the file still suffices.
        Assert.InRange(save.GetBuckupData()!.Length, 1, Constants.FILE_SIZE - START - 1);

        byte[] MakeStone()
        {
            game.potentialDataManager.stoneCreator.Create(out var stone, out _, out _, out _, out _, 200, PotentialType.Passive, isRareDrop: true);
            return stone!;
        }
    }

    /// <summary>
    /// One code stands for all faults: an unknown one outranks a failed decryption, and no fault at
    /// all gives 10000 as well. The text, in contrast, lists each fault in the order of adding,
    /// each with a line break behind it.
    /// </summary>
    [Theory]
    [InlineData("E100-10000")]
    [InlineData("E100-100", Detail.Failed_LackSpace)]
    [InlineData("E100-201", Detail.Failed_NotEqualHash, Detail.Failed_Decryption)]
    [InlineData("E100-10000", Detail.Failed_Decryption, Detail.Failed_Unknown)]
    public void PlayerSeesTheCodeOfTheGravestFault(string code, params Detail[] details)
    {
        var result = new SaveResult();
        foreach (var detail in details)
            result.AddError(detail);
        Assert.Equal(code, result.GetErrorCode());
        Assert.Equal(string.Concat(details.Select(detail => $"{detail}\n")), result.GetErrorString());
    }

    private static byte[] Flip(byte[] bytes, int index)
    {
        // Works on a clone, because the callers use the whole bytes again. The XOR turns exactly
        // one bit, so the result differs whatever the byte was.
        var flipped = (byte[])bytes.Clone();
        flipped[index] ^= 0x10;
        return flipped;
    }

    /// <summary>
    /// Fails the given number of times and then passes requests on to the sound store, or fails for
    /// good if there is none.
    /// </summary>
    private sealed class BrokenKeyStore : IKeyStore
    {
        public IKeyStore? sound { get; init; }
        public int failures { get; set; }

        /// <summary>
        /// With failures at 3 the calls see 3, 2 and 1 and throw, and the fourth sees 0 and gets
        /// through. Without a sound store the count is not even touched.
        /// </summary>
        public string GetKey(string alias) => sound != null && failures-- <= 0 ? sound.GetKey(alias) : throw new IOException("The folder of the keys cannot be read.");
        public void RemoveKey(string alias) { }
    }
}
