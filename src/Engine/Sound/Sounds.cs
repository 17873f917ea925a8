namespace Engine.Sound;

using System.Numerics;

/// <summary>
/// Plays what the loaded banks say for the events that are posted. An event that no bank knows is silent. Everything here
/// takes its course whether or not there is a device to hear it on, and draws nothing from the game's random numbers.
/// </summary>
public static class Sounds
{
    /// <summary>So many clips at once. Music is never silenced to make room.</summary>
    public const int VOICES = 48;

    /// <summary>Seconds in which mutes, jingles and stops without a fade of their own take effect: without them it clicks.</summary>
    private const float SOFT = .02f;
    private const float DUCKED = .3f;

    /// <summary>The device is a little behind the frames: a clip may ring out before its voice is free.</summary>
    private const float RING_OUT = .1f;

    private sealed class State
    {
        public readonly Dictionary<string, LoadedBank> banks = [];
        public readonly Voice[] voices = [.. Enumerable.Range(0, VOICES).Select(static number => new Voice(number))];
        public readonly List<(uint id, SceneObject? source, double time)> delayed = [];
        public readonly Dictionary<(int source, string group), string> switches = [];
        public readonly Dictionary<string, string> states = [];
        public readonly Dictionary<string, float> parameters = [];
        public readonly Dictionary<SoundClip, float> stoppedAt = [];
        public readonly bool[] isMuted = new bool[2];
        public readonly float[] groupLevels = [1, 1];
        public float musicRoom = 1;
        public int turn;
        public ISoundOutput output = new SilentOutput();
    }

    private static State state => Session.Get<State>();

    /// <summary>What goes on and on is heard on a new one from where it is; short sounds end with the old one.</summary>
    public static ISoundOutput output
    {
        get => state.output;
        set
        {
            foreach (var voice in state.voices)
                voice.LeaveOutput();
            state.output = value;
            foreach (var voice in state.voices)
                voice.EnterOutput();
        }
    }

    /// <summary>What can be heard now, for tests and logs.</summary>
    public static IEnumerable<string> playing => state.voices.Where(static voice => voice.isBusy && !voice.isLeaving).Select(static voice => voice.clip!.name);

    internal static void EndAll()
    {
        foreach (var voice in state.voices)
            voice.End();
    }

    /// <summary>From now on the events of this bank are heard. A bank of the same name is replaced.</summary>
    public static void AddBank(SoundBank bank, Func<string, SoundClip?> findClip) => state.banks[bank.name] = new(bank, findClip);

    /// <summary>What plays goes on to its end.</summary>
    public static void RemoveBank(string name) => state.banks.Remove(name);

    /// <param name="source">The object that makes the sound; null is the player's own ear.</param>
    public static void Post(uint id, SceneObject? source = null)
    {
        foreach (var bank in state.banks.Values)
        {
            if (!bank.cues.TryGetValue(id, out var cues))
                continue;
            // While the switch stands on nothing that the event names, the first state holds.
            SoundCue? otherwise = null;
            var isMet = false;
            foreach (var cue in cues)
            {
                if (cue.when.Length > 0 && !Applies(cue.when, source))
                {
                    otherwise ??= cue;
                    continue;
                }
                isMet |= cue.when.Length > 0;
                Act(bank, cue, source);
            }
            if (!isMet && otherwise is not null)
                Act(bank, otherwise, source);
        }
    }

    public static void Post(string name, SceneObject? source = null) => Post(SoundId.Of(name), source);

    /// <summary>Posts after so many seconds of game time, unless the object is gone by then.</summary>
    public static void Post(uint id, float delay, SceneObject? source = null) => state.delayed.Add((id, source, Time.now + delay));

    /// <summary>Holds for what this object posts; without an object for all that have no switch of their own.</summary>
    public static void SetSwitch(string group, string value, SceneObject? source = null) => state.switches[(source?.id ?? -1, group)] = value;

    public static void SetState(string group, string value) => state.states[group] = value;

    /// <summary>"Music" and "Effects" from 0 to 100 are the volumes of the groups; others are kept for whoever asks.</summary>
    public static void SetParameter(string name, float value) => state.parameters[name] = value;

    public static float GetParameter(string name, float otherwise) => state.parameters.GetValueOrDefault(name, otherwise);

    /// <summary>The last thing in a frame. Sound goes on while the game stands still.</summary>
    internal static void Step()
    {
        var state = Sounds.state;
        for (var i = 0; i < state.delayed.Count; i++)
        {
            var (id, source, time) = state.delayed[i];
            if (time > Time.now && (source is null || source.IsAlive()))
                continue;
            state.delayed.RemoveAt(i--);
            if (source is null || source.IsAlive())
                Post(id, source);
        }

        var seconds = Time.unscaledDelta;
        for (var group = 0; group < state.groupLevels.Length; group++)
            state.groupLevels[group] = Approach(state.groupLevels[group], state.isMuted[group] ? 0 : 1, seconds / (SOFT * 4));

        var hasJingle = false;
        foreach (var voice in state.voices)
            hasJingle |= voice.isBusy && voice.cue!.isJingle && !state.isMuted[(int)voice.cue.group];
        state.musicRoom = Approach(state.musicRoom, hasJingle ? DUCKED : 1, hasJingle ? seconds / .15f : seconds / 1.2f);

        foreach (var voice in state.voices)
            if (voice.isBusy)
                voice.Step(seconds);
    }

    private static void Act(LoadedBank bank, SoundCue cue, SceneObject? source)
    {
        switch (cue.does)
        {
            case SoundVerb.Play:
                Play(bank, cue, source);
                break;
            case SoundVerb.Mute or SoundVerb.Unmute:
                state.isMuted[(int)cue.group] = cue.does == SoundVerb.Mute;
                break;
            default:
                foreach (var voice in state.voices)
                    if (voice.isBusy && IsMeant(voice, cue, source))
                        voice.Act(cue);
                break;
        }
    }

    private static bool IsMeant(Voice voice, SoundCue cue, SceneObject? source) =>
        voice.cue!.group == cue.group && (!cue.onlyHere || voice.source == source) &&
        (cue.clips.Length == 0 || Array.IndexOf(cue.clips, voice.clip!.name) >= 0);

    private static void Play(LoadedBank bank, SoundCue cue, SceneObject? source)
    {
        if (cue.clips.Length == 0 || bank.FindClip(cue.clips[state.turn++ % cue.clips.Length]) is not { } clip)
            return;

        Voice? free = null, oldest = null, oldestOfAll = null;
        var count = 0;
        foreach (var voice in state.voices)
        {
            if (!voice.isBusy)
            {
                free ??= voice;
                continue;
            }
            if (voice.cue!.group == SoundGroup.Effects && (oldestOfAll is null || voice.age > oldestOfAll.age))
                oldestOfAll = voice;
            if (voice.cue != cue || voice.isLeaving)
                continue;
            if (voice.age < cue.gap)
                return;
            count++;
            if (oldest is null || voice.age > oldest.age)
                oldest = voice;
        }

        // Whoever makes room goes softly while another voice begins: cut off at once it would click.
        if (count >= cue.limit && free is not null)
            oldest!.Leave();
        else if (count >= cue.limit)
            free = oldest;
        free ??= oldestOfAll;
        if (free is null)
            return;
        free.End();
        free.Begin(cue, clip, source, cue.pitch * (1 + cue.pitchSpread * (state.turn * .618034f % 1 - .5f)));
    }

    private static bool Applies(string when, SceneObject? source)
    {
        var equals = when.IndexOf('=');
        var group = when[..equals];
        var value = state.switches.GetValueOrDefault((source?.id ?? -1, group)) ?? state.switches.GetValueOrDefault((-1, group)) ?? state.states.GetValueOrDefault(group);
        return when.AsSpan(equals + 1).SequenceEqual(value);
    }

    private static float Approach(float from, float to, float step) => from < to ? MathF.Min(to, from + step) : MathF.Max(to, from - step);

    private sealed class LoadedBank(SoundBank bank, Func<string, SoundClip?> findClip)
    {
        private readonly Dictionary<string, SoundClip?> m_clips = [];

        public readonly Dictionary<uint, SoundCue[]> cues = bank.cues.GroupBy(static cue => SoundId.Of(cue.name)).ToDictionary(static group => group.Key, static group => group.ToArray());

        public SoundClip? FindClip(string name)
        {
            if (!m_clips.TryGetValue(name, out var clip))
            {
                m_clips[name] = clip = findClip(name);
                if (clip is null)
                    Log.Warning($"The sound bank '{bank.name}' names a clip '{name}' that does not exist.");
            }
            return clip;
        }
    }

    private sealed class Voice(int number)
    {
        private SoundMix m_mix;
        private Vector3 m_position;
        private float m_pitch, m_level, m_fade, m_played;
        private bool m_isPaused, m_isOnScreen;

        public SoundCue? cue { get; private set; }
        public SoundClip? clip { get; private set; }
        public SceneObject? source { get; private set; }
        public float age { get; private set; }

        /// <summary>On its way out: no longer counts for whoever asks what plays.</summary>
        public bool isLeaving { get; private set; }
        public bool isBusy => cue is not null;

        public void Begin(SoundCue cue, SoundClip clip, SceneObject? source, float pitch)
        {
            (this.cue, this.clip, this.source, m_pitch) = (cue, clip, source, pitch);
            m_fade = cue.fade;
            m_level = cue.fade > 0 ? 0 : 1;
            m_played = cue.resumes && clip.loops ? state.stoppedAt.GetValueOrDefault(clip) : 0;
            age = 0;
            m_isPaused = isLeaving = false;
            m_mix = Mix();
            output.Start(number, clip, m_mix, m_played);
        }

        public void Act(SoundCue order)
        {
            if (order.does == SoundVerb.Stop)
            {
                if (cue!.resumes && !isLeaving)
                    state.stoppedAt[clip!] = m_played % clip!.seconds;
                isLeaving = true;
                m_fade = MathF.Max(SOFT, order.fade);
                if (m_isPaused)
                    End();
                return;
            }
            // The click that pauses is heard at once, not when the game goes on.
            if (order.does == SoundVerb.Pause && age == 0)
                return;
            m_isPaused = order.does == SoundVerb.Pause;
            output.SetPaused(number, m_isPaused);
        }

        public void LeaveOutput()
        {
            if (isBusy && clip!.loops)
                output.Stop(number);
            else
                End();
        }

        public void EnterOutput()
        {
            if (!isBusy)
                return;
            output.Start(number, clip!, m_mix, m_played % clip!.seconds);
            if (m_isPaused)
                output.SetPaused(number, true);
        }

        public void Leave()
        {
            if (m_isPaused)
                End();
            (isLeaving, m_fade) = (true, SOFT);
        }

        public void Step(float seconds)
        {
            age += seconds;
            if (m_isPaused)
                return;

            m_played += seconds * m_pitch;
            m_level = m_fade > 0 ? Approach(m_level, isLeaving ? 0 : 1, seconds / m_fade) : 1;
            // A loop belongs to what makes it; a last cry is heard to its end.
            if (clip!.loops && source is not null && !source.IsAlive())
                isLeaving = true;
            if (isLeaving && m_fade <= 0)
                m_fade = SOFT;
            if (isLeaving && m_level <= 0 || !clip.loops && m_played >= clip.seconds + RING_OUT)
            {
                End();
                return;
            }

            var mix = Mix();
            if (mix == m_mix)
                return;
            m_mix = mix;
            output.Change(number, mix);
        }

        public void End()
        {
            if (!isBusy)
                return;
            output.Stop(number);
            (cue, clip, source) = (null, null, null);
        }

        private SoundMix Mix()
        {
            var group = cue!.group;
            var volume = cue.volume * m_level * state.groupLevels[(int)group] * GetParameter(group == SoundGroup.Music ? "Music" : "Effects", 100) / 100;
            if (group == SoundGroup.Music)
                volume *= state.musicRoom;

            var pan = 0f;
            if (source.IsAlive())
                (m_position, m_isOnScreen) = (source.transform.position, source.transform is RectTransform);
            // The player hears from where the camera is; without one everything sounds close by, and so does the interface.
            if (source is not null && m_isOnScreen)
                pan = Math.Clamp(m_position.X / Screen.width * 2 - 1, -1, 1) * .3f;
            else if (source is not null && Camera.main is { } camera)
                volume *= Hear(camera.transform, m_position, out pan);
            return new(volume, pan, m_pitch);
        }

        /// <summary>The camera looks at a field from afar: all of it is heard well, and only places far off grow quiet.</summary>
        private static float Hear(Transform ear, Vector3 position, out float pan)
        {
            const float NEAR = 60;
            var way = position - ear.position;
            var distance = way.Length();
            pan = distance < .01f ? 0 : Math.Clamp(Vector3.Dot(way, ear.right) / MathF.Max(distance, NEAR / 2), -1, 1) * .7f;
            return NEAR / MathF.Max(NEAR, distance);
        }
    }
}
