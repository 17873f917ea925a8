namespace Kelvo.Battle.ObjectBehavior;

public interface IDieable
{
    void ApplyDeath();
}
