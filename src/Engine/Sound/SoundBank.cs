namespace Engine.Sound;

/// <summary>What happens at which event. Lies in its bundle under the name "events", beside the clips that it plays.</summary>
public sealed class SoundBank : DataAsset
{
    public const string ASSET = "events";

    public SoundCue[] cues = [];
}

/// <summary>One thing that an event does. An event may have several cues, which all act.</summary>
public sealed record SoundCue
{
    public string name = "";

    /// <summary>"Group=State": acts only while that switch or state is set. Empty: always.</summary>
    public string when = "";
    public SoundVerb does = SoundVerb.Play;
    public SoundGroup group = SoundGroup.Effects;

    /// <summary>To play: one of these by turns. To stop: these; without any the whole group.</summary>
    public string[] clips = [];

    /// <summary>Stops only what sounds on the object on which the event is posted.</summary>
    public bool onlyHere;

    public float volume = 1;
    public float pitch = 1;

    /// <summary>How much the pitch wanders from one time to the next: .1 is 5 % up and down.</summary>
    public float pitchSpread;

    /// <summary>Seconds to come in, or to go.</summary>
    public float fade;

    /// <summary>So many at once; one more takes the place of the oldest.</summary>
    public int limit = 4;

    /// <summary>
    /// Seconds in which it is not heard again: the same thing at once only makes it louder, and what three get from one hand is
    /// one sound.
    /// </summary>
    public float gap = .035f;

    /// <summary>The music steps back while this plays.</summary>
    public bool isJingle;

    /// <summary>A loop goes on where it was last told to stop, so that one who comes and goes does not always hear its first bars.</summary>
    public bool resumes;
}

public enum SoundVerb { Play, Stop, Pause, Resume, Mute, Unmute }

/// <summary>What the player can switch off by itself.</summary>
public enum SoundGroup { Effects, Music }
