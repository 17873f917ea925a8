/*
 * Runs the save code without the rest of the game, for tests that store, kill and reload. Restart
 * begins a session, hands Device the files and keys of this fixture and mounts a new SaveData;
 * files and keys outlive the session, so the next game finds what the last one wrote. Coroutines
 * don't move by themselves: Run steps frames until one has ended. Device is static, so the fixture
 * that was restarted last decides which files are used. New, Used and Creature build the data to
 * fill a save with.
 */
namespace Kelvo.Save;

/// <summary>A game with a save folder of its own, stepped frame by frame.</summary>
internal sealed class SaveFixture : IDisposable
{
    private readonly string m_folder = Directory.CreateTempSubdirectory("save").FullName;
    private readonly IPrivateFiles m_files;
    private readonly MemoryKeyStore m_keys = new();
    private Session? m_session;

    public SaveFixture(IPrivateFiles? files = null)
    {
        m_files = files ?? new FolderFiles(m_folder);
        Restart();
    }

    public SaveData save { get; private set; } = null!;

    /// <summary>As if the game had been killed and started again, up to where it looks for a save.</summary>
    public void Restart()
    {
        End();
        m_session = Session.Begin();
        Device.files = m_files;
        Device.keys = m_keys;
        EncryptionUtil.Initialize(Bundle.Open("bytes_sp_addition")!.Load<TextAsset>("parameters")!.bytes);
        var hub = new SceneObject("GameData").Add<GameData>();
        save = hub.savedata = new(hub);
        save.Mount();
    }

    /// <summary>What the game does when it starts.</summary>
    public bool RestartAndLoad()
    {
        Restart();
        if (!save.IsSaveDataExists())
            return false;
        Run(save.LoadCoroutine());
        // Recovery is tried only after a load that failed. False therefore means that there was no
        // save, or that neither way led to one.
        return save.result.IsSuccess() || save.Recovery();
    }

    public void StoreStep(int step)
    {
        save.flagWork.SetWork(Work.TutorialSeq, step);
        Run(save.SaveCoroutine(false));
    }

    public int storedStep => save.flagWork.GetWork(Work.TutorialSeq);

    public void Run(Flow steps)
    {
        var sequence = StepRunner.Start(steps);
        for (var frame = 0; !sequence.isDone; frame++)
        {
            // A coroutine that waits for something that never comes would hang the test. 1000
            // frames are more than 16 seconds of game time.
            if (frame == 1000)
                throw new TimeoutException($"{sequence} goes on and on.");
            StepFrame();
        }
        // The sequence keeps its error instead of throwing it out of a frame; unless it is thrown
        // here, a failed save would look like one that ended well.
        if (sequence.error != null)
            throw sequence.error;
    }

    public static void StepFrame()
    {
        // Work on other threads ends before the frame begins, so the frame finds it done however
        // slow the machine is.
        Background.WaitForAll();
        GameLoop.Step(1 / 60f);
    }

    private void End()
    {
        if (m_session == null)
            return;
        Background.WaitForAll(); // what it still writes would land in the files of the next game
        m_session.Dispose();
    }

    public string PathOf(string file) => Path.Combine(m_folder, file);

    public void Dispose()
    {
        // The session goes first: what is still being written needs the folder.
        End();
        Directory.Delete(m_folder, recursive: true);
    }

    public static SerializeData New()
    {
        var root = new SerializeData();
        root.Format();
        return root;
    }

    /// <summary>The save of somebody who has played: something in every list and map.</summary>
    public static SerializeData Used(int creatures = 5, int stones = 5)
    {
        var root = New();
        root.characterStorage.dataCapacity = creatures;
        for (var i = 0; i < creatures; i++)
            root.characterStorage.Add(Creature(i));
        // Stone i has 60 + i % 50 bytes, and byte n is n * i: number 0 is 60 zeros, number 1
        // counts from 0 to 60. Entries that get mixed up can be told apart by length and content.
        for (var i = 0; i < stones; i++)
            root.potentialStorage.AddData([.. Enumerable.Range(0, 60 + i % 50).Select(n => (byte)(n * i))]);
        root.visitCharacter.Add(VisitCharacter.VisitType.Cooking, 2, Creature(8));
        root.battleData.UpdateStageHighScore(3, new() { teamMembers = [Creature(1), null, Creature(2)], clearSecond = 60 });
        root.battleData.battleBreakData.dropStoneData.Add([1, 2, 3]);
        root.itemStorage.UpdateNum(Ingredient.Rare, 20);
        root.goods.AddGoods(7);
        root.goods.Placement(2, 7, 1);
        return root;
    }

    public static SaveCharacterData Creature(int number)
    {
        var creature = SaveCharacterData.CreateEmptyCharacterData();
        creature.monsterNo = (ushort)(1 + number % 151);
        // Neighbours get ids that are far apart. From number 14 on the product no longer fits 32
        // bits and wraps.
        creature.id = 0x12345678u * (uint)(number + 1);
        creature.level = (ushort)(number + 1);
        creature.SetName($"Toy {number}");
        return creature;
    }
}
