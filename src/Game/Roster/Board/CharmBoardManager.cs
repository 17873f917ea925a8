namespace Kelvo.UI;

/// <summary>Lends the pictures of boards.</summary>
public sealed class CharmBoardManager : WidgetPool<CharmBoardManager, CharmBoard>
{
    private const int STOCK_NUM = 3;

    public async Flow Initialize()
    {
        for (var i = 0; i < STOCK_NUM; i++)
            Add(await CharmBoardCreator.Create());
        isInitialized = true;
    }

    /// <exception cref="InvalidOperationException">All are lent, or the pool is not filled yet.</exception>
    public CharmBoard GetCharmBoard() => Lend();

    public void ReturnCharmBoard(CharmBoard board) => TakeBack(board);
}
