/*
 * Plays two short stretches of the story with a fixed seed, one straight through and one with
 * restarts, and expects no faults from either.
 */
namespace Kelvo.Tests.Play;

using Xunit;

/// <summary>The beginning of the games that <c>tests/Bot</c> plays to the end.</summary>
public sealed class TravellerTests
{
    [Fact]
    public void TheStoryLeadsFromTheFirstFriendToTheFirstBoss()
    {
        using var game = new Traveller(1, Way.Sense, static _ => { });
        game.Play(static diary => diary.battles.Any(static battle => battle.place != DungeonID.grass1));
        // Play records exceptions as faults instead of throwing them, so this comes before the
        // battles are read.
        Assert.Empty(game.diary.faults);
        Assert.InRange(game.diary.battles[^1].minute, 10, 60);
    }

    [Fact]
    public void AGameThatIsKilledGoesOnWhereItWas()
    {
        var restarts = new List<string>();
        Assert.Empty(Interruptions.Try(seed: 1, Way.Sense, minutes: 9, restarts: 4, restarts.Add));
        Assert.True(restarts.Count > 2, "Hardly a restart could be compared");
    }
}
