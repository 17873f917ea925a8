namespace Kelvo.Intro;

/// <summary>The manager of the intro scene.</summary>
public sealed class IntroManager
{
    /// <summary>How often the player has been in the intro scene.</summary>
    public enum Seq { First, ArriveIsland, SelectGlimble, Finish }
}
