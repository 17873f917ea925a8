namespace Content.Sound;

using MeltySynth;

/// <summary>Makes effects out of their layers.</summary>
internal sealed class EffectMaker(SoundFont font)
{
    private const float TAIL = .8f;

    /// <summary>By so much one take differs from the next, in decibels and as a factor.</summary>
    private const float LOUDER = 2.5f, BRIGHTER = 1.22f;
    private static readonly string[] s_waves = ["sine", "triangle", "square", "saw", "noise", "grain"];

    /// <param name="take">From 0. Each has its own noise, and some layers are brighter or louder than in the one before.</param>
    public Recording Make(IReadOnlyList<Layer> layers, int take = 0)
    {
        var loops = layers[0].loops;
        var hasRoom = layers.Any(layer => layer.room > 0);
        var seconds = layers.Max(layer => layer.at + (layer.notes.Split(' ').Length - 1) * layer.every + layer.length);
        var sound = new float[Recording.Samples(seconds + (hasRoom && !loops ? TAIL : 0))];
        var toRoom = new float[sound.Length];
        // The same noise at each build, whatever runs beside it.
        var noise = new Noise((uint)$"{layers[0].clip}{take}".Sum(letter => letter * 2654435761));
        foreach (var (number, layer) in layers.Index())
        {
            var luck = take == 0 ? 0 : (take * .618034f + number * .37f) % 1 * 2 - 1;
            var notes = layer.notes.Split(' ');
            for (var i = 0; i < notes.Length; i++)
            {
                var tone = s_waves.Contains(layer.sound) ? Shape(layer, notes[i], noise, luck) : Play(layer, notes[i], luck);
                var start = Recording.Samples(layer.at + i * layer.every);
                for (var at = 0; at < tone.Length && start + at < sound.Length; at++)
                {
                    sound[start + at] += tone[at];
                    toRoom[start + at] += tone[at] * layer.room;
                }
            }
        }
        if (loops)
            return Surround(Close(sound));
        if (!hasRoom)
            return new(sound, sound);
        var room = Room.Answer(toRoom, .35f); // lies around the sound, not behind it
        return new(Add(sound, room.left), Add(sound, room.right));
    }

    /// <summary>Wind, waves and fire are all around: each ear hears the same round, half of it apart, and a little of the other ear's.</summary>
    private static Recording Surround(float[] round)
    {
        const float OTHER = .4f;
        float[] later = [.. round[(round.Length / 2)..], .. round[..(round.Length / 2)]];
        return new([.. round.Zip(later, static (near, far) => near + far * OTHER)], [.. round.Zip(later, static (near, far) => far + near * OTHER)]);
    }

    private static float[] Add(float[] sound, float[] more)
    {
        var sum = new float[sound.Length];
        var fade = Recording.Samples(TAIL / 2);
        for (var i = 0; i < sum.Length; i++)
            sum[i] = (sound[i] + more[i]) * Math.Min(1, (float)(sum.Length - 1 - i) / fade);
        return sum;
    }

    /// <summary>The last half second runs into the first.</summary>
    private static float[] Close(float[] sound)
    {
        var blend = Recording.Samples(.5);
        var closed = sound[blend..];
        for (var i = 0; i < blend; i++)
        {
            var share = (i + 1f) / blend;
            closed[closed.Length - blend + i] = closed[closed.Length - blend + i] * MathF.Sqrt(1 - share) + sound[i] * MathF.Sqrt(share);
        }
        return closed;
    }

    private float[] Play(Layer layer, string note, float luck)
    {
        var drum = Song.DrumOf(layer.sound);
        if (drum < 0 && !Song.IsInstrument(layer.sound))
            throw new FormatException($"There is no sound '{layer.sound}'. Take {string.Join(", ", s_waves)}, or an instrument or drum of the songs.");
        var channel = drum < 0 ? 0 : 9;
        var player = new Synthesizer(font, new SynthesizerSettings(Recording.RATE) { EnableReverbAndChorus = false });
        player.ProcessMidiMessage(channel, 0xC0, drum < 0 ? Song.ProgramOf(layer.sound) : 0, 0);
        player.NoteOn(channel, drum < 0 ? Layer.KeyOf(note) : drum, 100);
        var sound = new float[Recording.Samples(layer.length)];
        player.Render(sound, new float[sound.Length]);
        // Instruments are recorded at all levels: here each is as loud as a plain wave.
        var gain = .35f / MathF.Max(1e-4f, sound.Max(MathF.Abs));
        for (var i = 0; i < sound.Length; i++)
            sound[i] *= gain;
        return Finish(layer, sound, luck);
    }

    private static float[] Shape(Layer layer, string note, Noise noise, float luck)
    {
        var sound = new float[Recording.Samples(layer.length)];
        var frequency = Layer.FrequencyOf(note);
        var phase = 0f;
        for (var i = 0; i < sound.Length; i++)
        {
            var seconds = (float)i / Recording.RATE;
            var bend = layer.slide * seconds / layer.length + layer.wobble * MathF.Sin(seconds * layer.rate * MathF.Tau);
            phase += frequency * MathF.Pow(2, bend / 12) / Recording.RATE;
            var turn = phase - MathF.Floor(phase);
            sound[i] = layer.sound switch
            {
                "sine" => MathF.Sin(turn * MathF.Tau) * .4f,
                "triangle" => (MathF.Abs(turn - .5f) * 4 - 1) * .4f,
                "square" => turn < .5f ? .25f : -.25f,
                "saw" => (turn * 2 - 1) * .25f,
                "noise" => noise.Next() * .3f,
                // So many clicks in a second, each of its own strength: fire, gravel, drops.
                "grain" => noise.Next() > 1 - 2 * frequency / Recording.RATE ? noise.Next() * 2 : 0,
                _ => 0,
            };
        }
        return Finish(layer, sound, luck);
    }

    private static float[] Finish(Layer layer, float[] sound, float luck)
    {
        var (below, above) = (Layer.Range(layer.below, 0), Layer.Range(layer.above, 0));
        var (dull, thin) = (new BandFilter(), new BandFilter());
        var gain = MathF.Pow(10, (layer.gain + LOUDER * luck) / 20);
        var shift = MathF.Pow(BRIGHTER, luck);
        for (var i = 0; i < sound.Length; i++)
        {
            var seconds = (float)i / Recording.RATE;
            var way = seconds / layer.length;
            var value = sound[i];
            if (below.from > 0)
            {
                dull.Run(value, shift * below.from * MathF.Pow(below.to / below.from, way));
                value = dull.low;
            }
            if (above.from > 0)
            {
                thin.Run(value, shift * above.from * MathF.Pow(above.to / above.from, way));
                value = thin.high;
            }
            var rest = MathF.Max(0, seconds - layer.attack) / MathF.Max(.001f, layer.length - layer.attack);
            // The last moment always goes down to nothing, or it clicks.
            var end = MathF.Min(1, (layer.length - seconds) / .004f);
            sound[i] = value * gain * MathF.Min(1, seconds / layer.attack) * MathF.Pow(MathF.Max(0, 1 - rest), layer.fall) * (layer.loops ? 1 : end);
        }
        return sound;
    }

    /// <summary>Even noise from -1 to 1.</summary>
    private sealed class Noise(uint seed)
    {
        private uint m_state = seed | 1;

        public float Next()
        {
            m_state ^= m_state << 13;
            m_state ^= m_state >> 17;
            m_state ^= m_state << 5;
            return m_state / 2147483648f - 1;
        }
    }
}
