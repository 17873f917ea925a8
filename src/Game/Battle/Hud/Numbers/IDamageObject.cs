namespace Kelvo.Battle.Damage;

using System.Numerics;
using Engine;

/// <summary>A number that pops up over a body.</summary>
public interface IDamageObject
{
    void Initialize();
    void Play(int value, Vector3 position, Vector3 offset);
    bool IsFinished();
    EffectType GetEffectType();
    SceneObject sceneObject { get; }
}
