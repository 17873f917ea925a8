namespace Kelvo.Save;

using Xunit;

/// <summary>
/// Everything that the game would store if it ended in any of the frames from now on. A game that goes on from there has to come to the
/// same end as the one that nobody disturbed: nothing half, nothing twice, nothing lost.
/// </summary>
internal sealed class StoredMoments : IDisposable
{
    private readonly List<Moment> m_moments = [];
    private readonly IKeyStore m_keys = Device.keys;
    private readonly IDisposable m_watch;

    public StoredMoments()
    {
        Look();
        m_watch = Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ => Look());
    }

    /// <summary>All but the clock, which goes on by itself.</summary>
    private static readonly (string name, Func<byte[]> read)[] s_records =
    [
        ("friends", ReadFriends), ("battles", static () => Serializer.Serialize(save.battleData)),
        ("stones", static () => Serializer.Serialize(save.potentialStorage)), ("progress", ReadProgress),
        ("food", static () => Serializer.Serialize(save.itemStorage)), ("guests and pots", static () => Serializer.Serialize(save.visitCharacter)),
        ("book", static () => Serializer.Serialize(save.glimbleMemory)), ("tickets and battery", static () => Serializer.Serialize(save.misc)),
        ("player", static () => Serializer.Serialize(save.playerData)), ("goods", static () => Serializer.Serialize(save.goods)), ("recipes", static () => Serializer.Serialize(save.cook)),
    ];

    private sealed record Moment(long frame, byte[][] records, byte[] file);

    private static SaveData save => GameData.instance.savedata;

    private void Look()
    {
        if (save.isHeld)
            return;
        var records = Read();
        if (m_moments.Count == 0 || Compare(records, m_moments[^1].records) != "")
            m_moments.Add(new(Engine.Time.frame, records, new SaveControl_Android { serializeData = save.serializeData }.Serialize(new(), encrypt: true, "")!));
    }

    /// <summary>Sorted: the same friends may have come in another order.</summary>
    private static byte[] ReadFriends()
    {
        var storage = save.characterStorage;
        return [.. storage.characterDataDictionary.Keys.Select(key => Convert.ToHexString(Serializer.Serialize(storage.GetData(key)))).Order().SelectMany(Convert.FromHexString)];
    }

    /// <summary>The best power of a team is noted whenever one is shown.</summary>
    private static byte[] ReadProgress()
    {
        var award = GameData.instance.achievementDataSet.m_datas.First(static award => award.id == AwardID.TeamPowerBest);
        var best = award.GetTotal(save.flagWork);
        award.Set(save.flagWork, 0);
        var progress = Serializer.Serialize(save.flagWork);
        award.Set(save.flagWork, best);
        return progress;
    }

    private static byte[][] Read() => Array.ConvertAll(s_records, static record => record.read());

    /// <summary>Which records differ.</summary>
    private static string Compare(byte[][] one, byte[][] other) => string.Join(", ", s_records.Select(static record => record.name).Where((_, i) => !one[i].AsSpan().SequenceEqual(other[i])));

    /// <summary>To be called at the end of all that was to be seen.</summary>
    /// <param name="goOn">Starts a game with these files and keys and does whatever is left to do. Without it all has to happen at once.</param>
    public void Check(Func<IPrivateFiles, IKeyStore, IDisposable>? goOn = null)
    {
        m_watch.Dispose();
        var (first, last) = (m_moments[0].records, m_moments[^1].records);
        Assert.NotEqual("", Compare(first, last));
        foreach (var moment in m_moments.Where(moment => Compare(moment.records, first) != "" && Compare(moment.records, last) != ""))
        {
            var name = $"In frame {moment.frame} of {m_moments[0].frame} to {m_moments[^1].frame}, {Compare(moment.records, first)} had changed, but not yet {Compare(moment.records, last)}.";
            Assert.True(goOn != null, name);
            var files = new MemoryFiles();
            files.Write(Constants.FILE_NAME, moment.file);
            using var game = goOn(files, m_keys);
            var difference = Compare(Read(), last);
            Assert.True(difference == "", $"{name} A game that ends there comes to another end: {difference}");
        }
    }

    public void Dispose() => m_watch.Dispose();
}
