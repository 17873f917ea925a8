namespace Kelvo.Battle;

/// <summary>Shakes when a body falls. The battle's camera does.</summary>
public interface IShakeable
{
    void Shake();
}
