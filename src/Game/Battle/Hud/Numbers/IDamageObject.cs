namespace Kelvo.Battle.Damage;

/// <summary>A number that pops up over a body.</summary>
public interface IDamageObject
{
    void Initialize();
    void Play(int value, Vector3 position, Vector3 offset);
    bool IsFinished();
    NumberKind GetEffectType();

    /// <summary>What it takes up on the screen when it appears; it rises a little from there.</summary>
    Rect area { get; }

    void MoveTo(Vector2 middle);
    SceneObject sceneObject { get; }
}
