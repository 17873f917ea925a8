namespace Kelvo.Tests.Play;

using System.Collections.Immutable;

/// <summary>
/// Plays a game and kills it, as far as its files can tell, at any moment: from what they held right then another game starts. It has to
/// lead back to the player's turn, and nothing may be lost, half done or there twice. Half of these moments are frames in which something
/// has just come or gone, as if the window had been closed there: somebody may ask for a save in any frame.
/// </summary>
internal static class Interruptions
{
    private static readonly string[] s_names = ["tickets", "friends", "experience", "stones", "food", "goods", "beds", "shelves", "progress", "awards", "pots"];

    /// <summary>Tickets, friends, goods, beds, shelves, progress, awards and pots.</summary>
    private static readonly int[] s_ofLessons = [0, 1, 5, 6, 7, 8, 9, 10];

    /// <summary>What somebody who comes back would miss, or wonder to have twice.</summary>
    private static long[] CountBelongings()
    {
        var save = Hand.save;
        return
        [
            save.misc.fsGiftTicketNum, save.characterStorage.GetDataCount(), save.characterStorage.characterDataDictionary.Keys.Sum(static key => (long)Team.Get(key).exp),
            save.potentialStorage.GetDataCount(), save.itemStorage.GetTotalNum(), save.goods.GetHasGoodIDs().Count, save.characterStorage.CurrentDataCapacity, save.potentialStorage.CurrentDataCapacity,
            Enumerable.Range((int)Work.Dungeon00_00, 12).Sum(place => save.flagWork.GetWork((Work)place)), hub.achievementDataSet.m_datas.Sum(award => award.GetLevel(save.flagWork)),
            save.cook.GetOpenCount(),
        ];
    }

    private static string Tell(long[] belongings) => string.Join(", ", belongings.Select(static (number, i) => $"{s_names[i]} {number}"));

    private static bool isFree => TutorialProgress.IsFinished() && Hand.isSceneReady && GeneralDialog.windowInCount == 0 && !Controls.IsHeld(Held.Player);

    /// <summary>The files after one of them has changed.</summary>
    private sealed record Moment(long frame, DateTimeOffset clock, string scene, ImmutableDictionary<string, byte[]> content);

    /// <returns>What went wrong.</returns>
    public static List<string> Try(int seed, Way way, double minutes, int restarts, Action<string> tell)
    {
        var faults = new List<string>();
        var (files, free, closed, before) = (new RememberedFiles(), new List<(long frame, long[] belongings)>(), new List<Moment>(), Array.Empty<long>());
        using (var game = new Traveller(seed, way, static _ => { }, files: files))
        {
            using var look = Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ =>
            {
                if (hub is not { savedata.isHeld: false })
                    return;
                var now = CountBelongings();
                if (isFree && (free.Count == 0 || !free[^1].belongings.SequenceEqual(now)))
                    free.Add((Engine.Time.frame, now));
                else if (!isFree && TutorialProgress.IsFinished() && !before.SequenceEqual(now))
                    closed.Add(files.CloseWindow());
                before = now;
            });
            game.Play(diary => Hand.minute > minutes);
            faults.AddRange(game.diary.faults);
        }
        // What comes of the last ones nobody has seen: the map may have had more to show when the game ended.
        var known = free.Count > 0 ? free[Math.Max(free.Count - 2, 0)].frame : 0;
        var moments = files.moments.FindAll(moment => moment.frame < known);
        closed.RemoveAll(moment => moment.frame >= known);
        tell($"Game {seed}: {moments.Count} moments, {closed.Count} frames of change, {free.Count} states");
        var random = new Random(seed);
        for (var i = 0; i < restarts && moments.Count > 0; i++)
        {
            var chosen = i % 2 == 0 && closed.Count > 0 ? closed : moments;
            var moment = chosen[random.Next(chosen.Count)];
            var name = $"Game {seed}, killed in frame {moment.frame} ({moment.scene})";
            using var again = new Traveller(seed + i, way, static _ => { }, files: new RememberedFiles(moment.content));
            Engine.Time.clock = moment.clock;
            var seen = new List<long[]>();
            again.ComeBack(() => seen.Add(CountBelongings()));
            faults.AddRange(again.diary.faults.Select(fault => $"{name}: {fault}"));
            if (seen is [var learnt] && moment.frame < free[0].frame)
            {
                // What is found in battles is another each time.
                if (Array.TrueForAll(s_ofLessons, one => learnt[one] == free[0].belongings[one]))
                    tell($"{name}: all there after the lessons");
                else
                    faults.Add($"{name}: the lessons end with\n  {Tell(learnt)}\n not with\n  {Tell(free[0].belongings)}");
            }
            if (seen is not [var stored, var withGifts, var onMap])
                continue;
            // In the other game the gifts came at another time.
            var withoutGifts = onMap.Zip(withGifts, stored).Select(static one => one.First - one.Second + one.Third).ToArray();
            var last = new[] { onMap, withoutGifts }.Max(state => free.FindLastIndex(known => known.belongings.SequenceEqual(state)));
            if (last < 0)
                faults.Add($"{name}: there was never\n  {string.Join("\n  ", seen.Select(Tell))}\n but\n  {string.Join("\n  ", free.Where(known => Math.Abs(known.frame - moment.frame) < 7200).Select(static known => $"{known.frame} {Tell(known.belongings)}"))}");
            else
                tell($"{name}: {(last + 1 < free.Count && free[last + 1].frame < moment.frame ? $"{(moment.frame - free[last + 1].frame) / 60} s lost" : "all there")}");
        }
        return faults;
    }

    private sealed class RememberedFiles(ImmutableDictionary<string, byte[]>? content = null) : IPrivateFiles
    {
        private ImmutableDictionary<string, byte[]> m_content = content ?? ImmutableDictionary<string, byte[]>.Empty;

        public List<Moment> moments { get; } = [];
        public string folder { get; } = Path.GetFullPath("/memory");
        public long freeBytes => long.MaxValue;

        public bool Exists(string name) => m_content.ContainsKey(PathOf(name));
        public byte[] Read(string name) => m_content.TryGetValue(PathOf(name), out var found) ? (byte[])found.Clone() : throw new FileNotFoundException($"There is no private file '{name}'.");
        public void Write(string name, ReadOnlySpan<byte> content) => Change(m_content.SetItem(PathOf(name), content.ToArray()));
        public void Copy(string from, string to) => Write(to, Read(from));
        public void Delete(string name) => Change(m_content.Remove(PathOf(name)));

        /// <summary>What the game would leave behind if it ended now.</summary>
        public Moment CloseWindow() => new(Engine.Time.frame, Engine.Time.clock, Hand.scene,
            m_content.SetItem(PathOf(Kelvo.Save.Constants.FILE_NAME), new SaveControl_Android { serializeData = Hand.save.serializeData }.Serialize(new(), encrypt: true, "")!));

        private void Change(ImmutableDictionary<string, byte[]> content)
        {
            m_content = content;
            moments.Add(new(Engine.Time.frame, Engine.Time.clock, Hand.scene, content));
        }

        private string PathOf(string name) => Path.GetFullPath(name, folder);
    }
}
