namespace Engine.Tests.Sound;

using System.Numerics;
using Engine.Sound;
using Xunit;

public sealed class SoundsTests : IDisposable
{
    private readonly Session m_session = Session.Begin();
    private readonly Recorder m_output = new();

    public SoundsTests()
    {
        Sounds.output = m_output;
        SoundCue[] cues =
        [
            new() { name = "Play_Camp", group = SoundGroup.Music, clips = ["camp"], fade = .1f, resumes = true },
            new() { name = "Play_Map", group = SoundGroup.Music, clips = ["map"] },
            new() { name = "Stop_Music", does = SoundVerb.Stop, group = SoundGroup.Music, fade = .5f },
            new() { name = "Mute_Music", does = SoundVerb.Mute, group = SoundGroup.Music },
            new() { name = "Unmute_Music", does = SoundVerb.Unmute, group = SoundGroup.Music },
            new() { name = "Fanfare", clips = ["fanfare"], isJingle = true },
            new() { name = "Hit", clips = ["hard"], when = "Damage=Critical", limit = 2 },
            new() { name = "Hit", clips = ["soft"], when = "Damage=Normal" },
            new() { name = "Knock", clips = ["knock", "tap"] },
            new() { name = "Heal", clips = ["heal"], gap = .25f },
            new() { name = "Waves", clips = ["waves"] },
            new() { name = "Cry", clips = ["cry"] },
            new() { name = "Pause_All", does = SoundVerb.Pause },
            new() { name = "Resume_All", does = SoundVerb.Resume },
            new() { name = "Stop_Here", does = SoundVerb.Stop, onlyHere = true },
        ];
        Sounds.AddBank(new() { name = "test", cues = cues }, static name => new([], seconds: 1, loops: name is "camp" or "map" or "waves") { name = name });
    }

    public void Dispose() => m_session.Dispose();

    [Theory]
    [InlineData("BGM_Mute", 3088028267)]
    [InlineData("bgm_mute", 3088028267)]
    public void AnEventIsKnownByTheHashOfItsLowerCaseName(string name, uint id) => Assert.Equal(id, SoundId.Of(name));

    [Fact] // The old piece is still fading when the new one has begun, so there is no gap between them.
    public void OnePieceOfMusicPassesIntoTheNext()
    {
        Sounds.Post("Play_Camp");
        Run(2);
        Sounds.Post("Stop_Music");
        Sounds.Post("Play_Map");
        Run(.1f);
        Assert.Equal(["map"], Sounds.playing);
        Assert.InRange(m_output.VolumeOf("camp"), .5f, .95f);
        Assert.Equal(1, m_output.VolumeOf("map"));

        Run(1);
        Assert.Equal(["map"], m_output.heard);
    }

    [Fact] // Short stays would otherwise always hear the same first bars.
    public void MusicGoesOnWhereItWasTakenAway()
    {
        foreach (var (seconds, expected) in new[] { (.6f, 0f), (.8f, .6f), (1, .4f) }) // the loop is one second long
        {
            Sounds.Post("Play_Camp");
            Assert.Equal(expected, m_output.begunAt["camp"], tolerance: .03f);
            Run(seconds);
            Sounds.Post("Stop_Music");
            Sounds.Post("Play_Map");
            Assert.Equal(0, m_output.begunAt["map"]);
            Run(.3f); // the old piece still fades when it is called back
            Sounds.Post("Stop_Music");
        }
    }

    [Fact]
    public void AMuteHoldsForMusicThatComesLater()
    {
        Sounds.Post("Mute_Music");
        Run(.2f);
        Sounds.Post("Play_Map");
        Run(.2f);
        Assert.Equal(0, m_output.VolumeOf("map"));

        Sounds.Post("Unmute_Music");
        Run(.2f);
        Assert.Equal(1, m_output.VolumeOf("map"));
    }

    [Fact]
    public void MusicStepsBackForAJingle()
    {
        Sounds.Post("Play_Map");
        Sounds.Post("Fanfare");
        Run(.8f);
        Assert.InRange(m_output.VolumeOf("map"), .1f, .5f);
        Run(2);
        Assert.Equal(1, m_output.VolumeOf("map"));
    }

    [Fact]
    public void ASwitchChoosesWhatAnEventPlays()
    {
        var enemy = new SceneObject("enemy");
        Sounds.Post("Hit");
        Assert.Equal(["hard"], Sounds.playing); // nobody has said anything yet
        Run(2);

        Sounds.SetSwitch("Damage", "Normal");
        Sounds.SetSwitch("Damage", "Critical", enemy);
        Sounds.Post("Hit");
        Assert.Equal(["soft"], Sounds.playing);
        Sounds.Post("Hit", enemy);
        Assert.Equal(["soft", "hard"], Sounds.playing);

        Run(2);
        Sounds.SetSwitch("Damage", "Tickle"); // no row of the event knows it
        Sounds.Post("Hit");
        Assert.Equal(["hard"], Sounds.playing);
    }

    [Fact]
    public void TheOldestMakesRoomWhenTooManySoundAtOnce()
    {
        Sounds.SetSwitch("Damage", "Critical");
        for (var i = 0; i < 3; i++)
        {
            Sounds.Post("Hit");
            Sounds.Post("Hit"); // the same blow twice in a moment is heard once
            Run(.1f);
        }
        Assert.Equal(2, m_output.heard.Count());

        Sounds.Post("Play_Map");
        for (var i = 0; i < Sounds.VOICES + 5; i++)
            Sounds.AddBank(new() { name = "more" + i, cues = [new() { name = "More", clips = ["more" + i] }] }, static name => new([], 1, false) { name = name });
        Sounds.Post("More");
        Assert.Contains("map", m_output.heard);
        Assert.Contains("more" + (Sounds.VOICES + 4), m_output.heard);
    }

    [Fact] // Otherwise a crowd hit by one blow would be louder for every sound that a blow has.
    public void OneMomentHearsOnlyOneOfSeveralClips()
    {
        Sounds.Post("Knock");
        Sounds.Post("Knock");
        Assert.Single(Sounds.playing);
        Run(.1f);
        Sounds.Post("Knock");
        Assert.Equal(2, Sounds.playing.Count());
    }

    [Fact] // Three friends are reached one after the other, by one hand.
    public void OneCastForAllIsOneSound()
    {
        for (var friend = 0; friend < 3; friend++)
        {
            Sounds.Post("Heal");
            Run(.1f);
        }
        Assert.Single(Sounds.playing);
        Sounds.Post("Heal");
        Assert.Equal(2, Sounds.playing.Count());
    }

    [Fact]
    public void ALoopEndsWithItsObjectAndACryDoesNot()
    {
        var beach = new SceneObject("beach");
        Sounds.Post("Waves", beach);
        Sounds.Post("Cry", beach);
        Sounds.Post(SoundId.Of("Fanfare"), .5f, beach);
        EngineObject.Destroy(beach);
        Run(.5f);
        Assert.Equal(["cry"], m_output.heard);
        Run(1);
        Assert.Empty(m_output.heard);
    }

    [Fact]
    public void ADelayFollowsTheTimeOfTheGame()
    {
        Time.scale = 0;
        Sounds.Post(SoundId.Of("Cry"), .5f);
        Run(1);
        Assert.Empty(Sounds.playing);
        Time.scale = 1;
        Run(.6f);
        Assert.Equal(["cry"], Sounds.playing);
    }

    [Fact]
    public void WhatIsPausedGoesOnWhereItStopped()
    {
        Sounds.Post("Cry");
        Run(.5f);
        Sounds.Post("Pause_All");
        Run(5);
        Sounds.Post("Resume_All");
        Run(.3f);
        Assert.Equal(["cry"], Sounds.playing);
        Run(.4f);
        Assert.Empty(Sounds.playing);
    }

    [Fact] // Headphones are pulled out and others plugged in.
    public void MusicGoesOnWithAnotherDevice()
    {
        Sounds.Post("Play_Camp");
        Sounds.Post("Cry");
        Run(.6f);
        var other = new Recorder();
        Sounds.output = other;
        Assert.Empty(m_output.heard);
        Assert.Equal(["camp"], other.heard);
        Assert.Equal(.6f, other.begunAt["camp"], tolerance: .05f);
    }

    [Fact]
    public void OneObjectFallsSilentAlone()
    {
        var (left, right) = (new SceneObject("left"), new SceneObject("right"));
        Sounds.Post("Waves", left);
        Run(.1f);
        Sounds.Post("Waves", right);
        Sounds.Post("Stop_Here", left);
        Run(.1f);
        Assert.Single(Sounds.playing);
    }

    [Fact]
    public void WhatIsOnTheLeftIsHeardOnTheLeft()
    {
        new SceneObject("camera") { tag = "MainCamera" }.Add<Camera>();
        var (near, far) = (new SceneObject("near"), new SceneObject("far"));
        near.transform.position = new Vector3(-20, 0, 30);
        far.transform.position = new Vector3(0, 0, 300);
        Sounds.Post("Cry", near);
        Sounds.Post("Fanfare", far);
        Assert.InRange(m_output.MixOf("cry").pan, -1, -.2f);
        Assert.Equal(1, m_output.VolumeOf("cry"));
        Assert.InRange(m_output.VolumeOf("fanfare"), .1f, .4f);
    }

    [Fact] // Its place counts in units of the screen, which are far away from any camera.
    public void TheInterfaceIsAlwaysClose()
    {
        new SceneObject("camera") { tag = "MainCamera" }.Add<Camera>();
        var button = new SceneObject("button", new RectTransform(), null);
        button.transform.position = new Vector3(1200, 300, 0);
        Sounds.Post("Cry", button);
        Assert.Equal(1, m_output.VolumeOf("cry"));
        Assert.InRange(m_output.MixOf("cry").pan, .1f, .4f);
    }

    private static void Run(float seconds)
    {
        for (var i = 0; i < seconds * 50; i++)
            GameLoop.Step(.02f);
    }

    private sealed class Recorder : ISoundOutput
    {
        private readonly SortedDictionary<int, (string clip, SoundMix mix)> m_voices = [];

        public readonly Dictionary<string, float> begunAt = [];
        public IEnumerable<string> heard => m_voices.Values.Select(static voice => voice.clip);
        public SoundMix MixOf(string clip) => m_voices.Values.Single(voice => voice.clip == clip).mix;
        public float VolumeOf(string clip) => MixOf(clip).volume;

        public void Start(int voice, SoundClip clip, in SoundMix mix, float from)
        {
            m_voices.Add(voice, (clip.name, mix));
            begunAt[clip.name] = from;
        }

        public void Change(int voice, in SoundMix mix) => m_voices[voice] = (m_voices[voice].clip, mix);
        public void SetPaused(int voice, bool isPaused) => Assert.Contains(voice, m_voices.Keys);
        public void Stop(int voice) => Assert.True(m_voices.Remove(voice));
    }
}
