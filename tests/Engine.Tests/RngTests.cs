namespace Engine.Tests;

using Xunit;

public sealed class RngTests
{
    [Fact] // Stored battles are rebuilt from seeds: the sequence of a seed must never change.
    public void SeedGivesTheSameSequenceForEver()
    {
        using var session = Session.Begin();
        Rng.Seed(20240901);
        var first = new[] { Rng.NextBits(), Rng.NextBits(), Rng.NextBits() };
        var kept = Rng.state;
        var next = Rng.Range(0, 1000);
        Rng.state = kept;
        Assert.Equal(next, Rng.Range(0, 1000));
        Assert.Equal([411663359, 1654192917, 2323904450], first);
    }

    [Theory]
    [InlineData(int.MinValue, int.MaxValue)]
    [InlineData(0, 1)]
    [InlineData(5, 5)]
    [InlineData(3, -3)]
    public void RangeStaysInside(int min, int max)
    {
        using var session = Session.Begin();
        for (var i = 0; i < 1000; i++)
        {
            var drawn = Rng.Range(min, max);
            Assert.True(min == max ? drawn == min : min < max ? drawn >= min && drawn < max : drawn <= min && drawn > max);
        }
    }
}
