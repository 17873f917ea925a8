namespace Content.Tests.Sound;

using Content.Sound;

public sealed class RecordingTests
{
    [Theory] // The standard's own check: a tone of 1 kHz measures what its level says.
    [InlineData(1000, .1f, -20)]
    [InlineData(1000, .5f, -6)]
    [InlineData(60, .1f, -23.6f)] // a deep one sounds softer
    [InlineData(6000, .1f, -16.7f)] // a bright one louder
    public void LoudnessFollowsTheEar(float frequency, float amplitude, float expected) =>
        Assert.Equal(expected, Loudness.Measure(Tone(frequency, amplitude), window: 0), tolerance: .3f);

    [Fact]
    public void ALoudPeakIsRoundedOffAndNotCut()
    {
        var sound = Tone(300, .05f).left;
        sound[4000] = 1;
        var levelled = new Recording(sound, sound).Level(-10, window: 0);
        Assert.InRange(levelled.left.Max(), .5f, .9f);
        Assert.Equal(-10, Loudness.Measure(levelled, window: 0), tolerance: 1f);
    }

    [Fact] // Heard as a click each time round if it were not so.
    public void ALoopingEffectComesBackToItsStartWithoutAStep()
    {
        var layers = new Layer[] { new() { clip = "wind", loops = true, sound = "noise", below = "200", length = 2, fall = 0 } };
        var wind = new EffectMaker(null!).Make(layers).left;
        var steps = wind.Zip(wind.Skip(1), (a, b) => MathF.Abs(a - b)).ToArray();
        Assert.True(MathF.Abs(wind[0] - wind[^1]) <= steps.Max());
        // No hole where the ends meet either.
        Assert.InRange(Power(wind[^2000..]) / Power(wind), .3f, 3);
    }

    [Fact] // The ear would notice the second one otherwise.
    public void NoTakeRepeatsAnother()
    {
        var layers = new Layer[] { new() { clip = "puff", takes = 3, sound = "noise", below = "900>300" }, new() { sound = "sine", gain = -20 } };
        var takes = Enumerable.Range(0, 3).Select(take => new EffectMaker(null!).Make(layers, take).left).ToList();
        for (var i = 0; i < takes.Count; i++)
        {
            var (one, other) = (takes[i], takes[(i + 1) % takes.Count]);
            Assert.InRange(Power([.. one.Zip(other, static (a, b) => a - b)]) / Power(one), .1f, 10);
        }
    }

    [Theory] // The speakers let go of a long sound up to 8192 samples before its file ends: the last of a call must not lie there.
    [InlineData(1f, false, 8192)]
    [InlineData(.5f, false, 0)]
    [InlineData(1f, true, 0)]
    public void ALongSoundIsHeardToItsEnd(float seconds, bool loops, int silence)
    {
        var sound = Tone(440, .2f).left[..Recording.Samples(seconds)];
        var file = VorbisFile.Write(new(sound, sound), loops);
        var length = BitConverter.ToInt64(file, file.AsSpan().LastIndexOf("OggS"u8) + 6);
        Assert.InRange(length - sound.Length, silence, silence + 1024);
    }

    private static float Power(float[] sound) => sound.Sum(value => value * value) / sound.Length;

    private static Recording Tone(float frequency, float amplitude)
    {
        var sound = Enumerable.Range(0, Recording.RATE).Select(i => amplitude * MathF.Sin(i * frequency * MathF.Tau / Recording.RATE)).ToArray();
        return new(sound, sound);
    }
}
