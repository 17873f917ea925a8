namespace Benchmarks.Save;

using System.Diagnostics;
using MessagePack;

/// <summary>The save of a player with 400 creatures and 400 stones. Goal: below 2 ms of the game's own time.</summary>
internal static class SaveBenchmarks
{
    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("save").FullName;
        using var session = Session.Begin();
        Device.files = new FolderFiles(folder);
        var host = new SceneObject("Benchmark").Add<ResourceManager>();
        EncryptionUtil.Initialize();
        FormatterInitializer.Register();

        new SceneObject("GameData").Add<GameData>(); // counts what the save tells it
        var save = new SaveData(host);
        save.Mount();
        Fill(save);
        for (var frame = 0; frame < 10; frame++)
            GameLoop.Step(1 / 60f);
        Console.WriteLine($"Save, game thread, first time: {Store(save):0.000} ms");
        var times = Enumerable.Range(0, 200).Select(_ => Store(save)).ToArray();
        Measurement.Print("Save, game thread, all frames together", times, 0);

        var root = save.serializeData;
        var records = Mirror.Of(root);
        Measurement.Print("Records into bytes", () => Serializer.Serialize(root));
        Measurement.Print("The same records with MessagePack", () => MessagePackSerializer.Serialize(records.GetType(), records));

        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Milliseconds that the game's frames take longer until everything is on the disk.</summary>
    private static double Store(SaveData save)
    {
        var total = 0.0;
        save.StartSave(true);
        while (!save.IsSaveFinished())
        {
            Background.WaitForAll();
            var start = Stopwatch.GetTimestamp();
            GameLoop.Step(1 / 60f);
            total += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        return total;
    }

    private static void Fill(SaveData save)
    {
        save.characterStorage.AddDataCapacity(400);
        for (var i = 0; i < 400; i++)
        {
            var creature = SaveCharacterData.CreateEmptyCharacterData();
            creature.monsterNo = (ushort)(1 + i % 151);
            creature.id = Rng.NextBits();
            creature.rareRandom = Rng.NextBits();
            creature.exp = Rng.NextBits() >> 8;
            creature.hp = Rng.Range(100, 10000);
            creature.attack = Rng.Range(100, 10000);
            creature.SetName($"Creature {i}");
            save.characterStorage.Add(creature);

            var stone = new byte[120];
            for (var n = 0; n < stone.Length; n++)
                stone[n] = (byte)Rng.Range(0, 256);
            save.potentialStorage.AddData(stone);
        }
    }
}
