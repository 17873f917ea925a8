namespace Engine;

/// <summary>What a state of an animator does to the object while it runs.</summary>
public abstract class Motion : DataAsset
{
    /// <summary>Seconds at speed 1.</summary>
    public float length;

    /// <summary>Seconds after its end in which the object comes to rest: it is there already, and nobody who waits for the end waits for them.</summary>
    public float settling;

    public bool isLooping;

    /// <summary>When nothing moves any more.</summary>
    internal float restsAt => length + settling;

    /// <summary>Puts the object into the pose at a time between 0 and <see cref="restsAt"/>.</summary>
    public abstract void Apply(Animator animator, float seconds);
}
