namespace Kelvo.UI;

/// <summary>
/// Widgets that are built once, before the first scene of play, and lent to one screen after another. They are never destroyed;
/// what a screen forgets to give back comes back with the change of the scene.
/// </summary>
public abstract class WidgetPool<TPool, TWidget> : SingletonMonoBehaviourBase<TPool> where TPool : WidgetPool<TPool, TWidget> where TWidget : Component
{
    private readonly List<StockData> m_stocks = [];

    private sealed class StockData(TWidget widget)
    {
        public readonly TWidget widget = widget;
        public bool isUse;
    }

    /// <summary>All widgets are there.</summary>
    protected bool isInitialized { get; set; }

    protected override void OnCreated()
    {
        keepOldInstance = true;
        base.OnCreated();
        if (!isInstance)
            return;
        Scenes.Keep(sceneObject);
        // Before the scene goes: what hangs in it would go with it.
        SceneChanger.leaving.Subscribe(_ => Clear()).AddTo(this);
    }

    protected void Add(TWidget widget)
    {
        var stock = new StockData(widget);
        m_stocks.Add(stock);
        Return(stock);
    }

    /// <summary>The number of widgets that can be borrowed now.</summary>
    public int GetCanUseCount() => isInitialized ? m_stocks.Count(static stock => !stock.isUse) : 0;

    /// <summary>Gives all widgets back.</summary>
    public void Clear()
    {
        foreach (var stock in m_stocks)
            Return(stock);
    }

    protected TWidget Lend()
    {
        if (!isInitialized)
            throw new InvalidOperationException($"{GetType().Name} has no widgets yet. They are built before the title; wait for that.");
        var free = m_stocks.Find(static stock => !stock.isUse)
            ?? throw new InvalidOperationException($"All {m_stocks.Count} widgets of {GetType().Name} are lent. Ask GetCanUseCount first, and give back what is no longer shown.");
        free.isUse = true;
        return free.widget;
    }

    protected void TakeBack(TWidget widget) => Return(m_stocks.Find(stock => stock.widget == widget)
        ?? throw new ArgumentException($"'{widget.sceneObject.path}' does not belong to {GetType().Name}.", nameof(widget)));

    private static void Return(StockData stock)
    {
        stock.isUse = false;
        stock.widget.transform.SetParent(null);
        stock.widget.sceneObject.SetActive(false);
        Scenes.Keep(stock.widget.sceneObject);
    }
}
