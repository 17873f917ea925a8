namespace Kelvo.UI;

/// <summary>Lends the status widgets.</summary>
public sealed class GlimbleStatusManager : WidgetPool<GlimbleStatusManager, GlimbleStatus>
{
    private const int STOCK_NUM = 4;

    public async Flow Initialize()
    {
        for (var i = 0; i < STOCK_NUM; i++)
            Add(await GlimbleStatusCreator.Create());
        isInitialized = true;
    }

    /// <exception cref="InvalidOperationException">All are lent, or the pool is not filled yet.</exception>
    public GlimbleStatus GetGlimbleStatus() => Lend();

    public void ReturnGlimbleStatus(GlimbleStatus status) => TakeBack(status);
}
