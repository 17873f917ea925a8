namespace Content.Sound;

using MeltySynth;

/// <summary>Plays songs on the instruments of a sound font.</summary>
internal static class SongPlayer
{
    private const int DRUMS = 9;
    private const double TAIL = 2.5;

    /// <summary>Below this frequency goes about this share of everything.</summary>
    private const float LOW = 110, LESS = .45f;
    private const double LEAD = 5;

    /// <summary>A part counts as loud as its loudest seconds: most are silent for a while.</summary>
    private const float LOUDEST = 3;

    /// <summary>So many parts are played at once: each takes 10 MB a minute, and many songs are made side by side.</summary>
    private const int TOGETHER = 4;

    public static SoundFont ReadFont(byte[] file) => new(new MemoryStream(file));

    public static Recording Play(Song song, SoundFont font)
    {
        if (!song.loops)
            return FadeOut(Render(song, font, 0, song.seconds + TAIL), TAIL);

        // What still rings from the end of the last round belongs into the beginning, so that end is played first. Over its
        // last moments the loop turns into what came right before its start.
        var lead = Math.Min(LEAD, song.seconds);
        var (left, right) = Render(song, font, lead, song.seconds);
        var (start, blend) = (Recording.Samples(lead), Recording.Samples(.06));
        foreach (var ear in new[] { left, right })
            for (var i = 0; i < blend; i++)
            {
                var share = (i + 1f) / blend;
                ear[ear.Length - blend + i] = ear[ear.Length - blend + i] * (1 - share) + ear[start - blend + i] * share;
            }
        return new(left[start..], right[start..]);
    }

    /// <param name="lead">So many seconds of the song's end are played before its beginning.</param>
    private static Recording Render(Song song, SoundFont font, double lead, double seconds)
    {
        var length = Recording.Samples(lead) + Recording.Samples(seconds);
        var (left, right, toRoom) = (new float[length], new float[length], new float[length]);
        foreach (var some in Enumerable.Range(0, song.parts.Count).Chunk(TOGETHER))
            foreach (var (number, sound) in some.Zip(some.AsParallel().AsOrdered().Select(part => RenderPart(song, part, font, lead, length)).ToArray()))
            {
                var part = song.parts[number];
                var (toLeft, toRight) = (MathF.Cos((part.pan + 1) * MathF.PI / 4), MathF.Sin((part.pan + 1) * MathF.PI / 4));
                for (var i = 0; i < length; i++)
                {
                    left[i] += sound[i] * toLeft;
                    right[i] += sound[i] * toRight;
                    toRoom[i] += sound[i] * part.room;
                }
            }

        var room = Room.Answer(toRoom, song.room);
        for (var i = 0; i < length; i++)
        {
            left[i] += room.left[i];
            right[i] += room.right[i];
        }
        return new(Lighten(left), Lighten(right));
    }

    /// <summary>Small speakers have nothing of the lowest tones, which would then only make all others softer.</summary>
    private static float[] Lighten(float[] sound)
    {
        var (step, low) = (MathF.Tau * LOW / Recording.RATE, 0f);
        for (var i = 0; i < sound.Length; i++)
        {
            low += step * (sound[i] - low);
            sound[i] -= LESS * low;
        }
        return sound;
    }

    private static float[] RenderPart(Song song, int part, SoundFont font, double lead, int length)
    {
        var program = song.parts[part].program;
        var channel = program < 0 ? DRUMS : 0;
        var player = new Synthesizer(font, new SynthesizerSettings(Recording.RATE) { EnableReverbAndChorus = false });
        player.ProcessMidiMessage(channel, 0xC0, Math.Max(0, program), 0);

        var gestures = Touch.Play(song, part).ToList();
        var rounds = lead > 0 ? [lead - song.seconds, lead] : new[] { 0.0 };
        var events = rounds.SelectMany(start => gestures.Select(gesture => (time: Recording.Samples(start + gesture.time), gesture)));

        var sound = new float[length];
        var done = 0;
        foreach (var (time, gesture) in events.Where(static one => one.time >= 0).OrderBy(static one => one.time).ThenBy(static one => one.gesture.command))
        {
            var until = Math.Min(time, length);
            if (until > done)
            {
                player.Render(sound.AsSpan(done, until - done), sound.AsSpan(done, until - done)); // both ears hear the same: the instruments have one channel only
                done = until;
            }
            player.ProcessMidiMessage(channel, gesture.command, gesture.first, gesture.second);
        }
        player.Render(sound.AsSpan(done), sound.AsSpan(done));

        // Each part is as loud as its volume says, however loud its instrument was recorded.
        var gain = MathF.Pow(10, (song.parts[part].volume - 20 - Loudness.Measure(new(sound, sound), LOUDEST)) / 20);
        for (var i = 0; i < length; i++)
            sound[i] *= gain;
        return sound;
    }

    private static Recording FadeOut(Recording recording, double seconds)
    {
        var count = Recording.Samples(seconds);
        foreach (var ear in new[] { recording.left, recording.right })
            for (var i = 0; i < count; i++)
                ear[ear.Length - count + i] *= 1 - (float)i / count;
        return recording;
    }
}
