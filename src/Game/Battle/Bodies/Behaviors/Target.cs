namespace Kelvo.Battle.ObjectBehavior;

/// <summary>An object that a body may take as its target.</summary>
public sealed class Target
{
    public SceneObject? target;

    /// <summary>One of <see cref="TargetingPriority"/>, or any number between.</summary>
    public int priority;

    /// <summary>Seconds for which the target is kept; 0 or less: without limit.</summary>
    public float life;

    /// <summary>Shows that the body is surprised.</summary>
    public bool withEffect;
}
