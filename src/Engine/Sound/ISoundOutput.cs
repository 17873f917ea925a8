namespace Engine.Sound;

/// <summary>Makes audible what <see cref="Sounds"/> decides. Voices are numbered from 0 to <see cref="Sounds.VOICES"/> - 1.</summary>
public interface ISoundOutput
{
    /// <summary>The voice is free. One that does not loop falls silent by itself at its end.</summary>
    /// <param name="from">Seconds of the clip to leave out; only a loop begins in its middle.</param>
    void Start(int voice, SoundClip clip, in SoundMix mix, float from);

    void Change(int voice, in SoundMix mix);
    void SetPaused(int voice, bool isPaused);

    /// <summary>Also called at the end of a clip that has fallen silent by itself.</summary>
    void Stop(int voice);
}

/// <param name="pan">From -1, left, to 1, right.</param>
/// <param name="pitch">1 as recorded, 2 twice as fast and high.</param>
public readonly record struct SoundMix(float volume, float pan, float pitch);

/// <summary>For a machine without a sound device.</summary>
public sealed class SilentOutput : ISoundOutput
{
    public void Start(int voice, SoundClip clip, in SoundMix mix, float from) { }
    public void Change(int voice, in SoundMix mix) { }
    public void SetPaused(int voice, bool isPaused) { }
    public void Stop(int voice) { }
}
