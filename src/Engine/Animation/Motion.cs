namespace Engine;

/// <summary>What a state of an animator does to the object while it runs.</summary>
public abstract class Motion : DataAsset
{
    /// <summary>Seconds at speed 1.</summary>
    public float length;

    public bool isLooping;

    /// <summary>Puts the object into the pose at a time between 0 and <see cref="length"/>.</summary>
    public abstract void Apply(Animator animator, float seconds);
}
