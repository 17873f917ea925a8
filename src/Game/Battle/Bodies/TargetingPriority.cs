namespace Kelvo.Battle;

/// <summary>How much a body prefers a target; any number between these will do, too.</summary>
public enum TargetingPriority
{
    /// <summary>Never taken.</summary>
    Ignore = -1,
    Min = 0,
    Defalut = 128,

    /// <summary>Taken at any distance, and kept until it is gone.</summary>
    Force = 255,
}
