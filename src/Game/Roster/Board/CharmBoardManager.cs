namespace Kelvo.UI;

using Engine;

/// <summary>Lends the pictures of boards.</summary>
public sealed class CharmBoardManager : WidgetPool<CharmBoardManager, CharmBoard>
{
    public IEnumerator<Step?> Initialize() => throw new NotImplementedException();

    /// <summary>None before the pool is filled.</summary>
    /// <exception cref="InvalidOperationException">All are lent.</exception>
    public CharmBoard? GetCharmBoard() => Lend();

    public void ReturnCharmBoard(CharmBoard board) => TakeBack(board);
}
