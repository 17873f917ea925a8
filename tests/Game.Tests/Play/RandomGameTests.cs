namespace Kelvo.Tests.Play;

using Xunit;

/// <summary>Some of the games that <c>tests/Bot</c> plays by the hundred.</summary>
public sealed class RandomGameTests
{
    [Theory, InlineData(1), InlineData(2)]
    public void LessonsEndWhateverElseIsTouched(int seed) => RandomGame.PlayLessons(seed);

    [Theory, InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5)]
    public void EveryScreenLeadsHome(int seed) => RandomGame.PlayAnywhere(seed);

    [Theory, InlineData(18), InlineData(26), InlineData(60)]
    public void WhoFightsIsSeenAndAnswers(int seed) => RandomBattle.Play(seed);
}
