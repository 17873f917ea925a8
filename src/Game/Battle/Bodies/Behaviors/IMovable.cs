namespace Kelvo.Battle.ObjectBehavior;

public interface IMovable
{
    void ApplyMove(Move move);
}
