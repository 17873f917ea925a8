namespace Kelvo.Battle.ObjectBehavior;

/// <summary>A movement that somebody asks of a body.</summary>
public sealed class Move
{
    public SceneObject? issuer;
    public Vector3 direction;
    public float distance;
    public float second;
    public EasingType easing;
}
