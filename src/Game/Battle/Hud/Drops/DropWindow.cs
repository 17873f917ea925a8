namespace Kelvo.Battle.UI;

/// <summary>All that a battle has dropped so far, as cards: ingredients with their number, and stones with what they can do.</summary>
public sealed class DropWindow : Component
{
    private const float CARD_INTERVAL_SECOND = 0.2f;

    /// <summary>Around the cells of a sheet, its title included; between the sheets; and what both take at most.</summary>
    private static readonly Vector2 s_frame = new(36, 70);
    private static readonly Vector2 s_least = new(210, 190);
    private static readonly Vector2 s_most = new(1232, 560);
    private const float GAP = 16;

    private static readonly Dictionary<UIAnimation, int> s_windowStates = new()
    {
        [UIAnimation.In] = Crc32.Of("result_get_window_in"),
        [UIAnimation.Out] = Crc32.Of("result_get_window_out"),
    };

    [Authored] private ItemWindow m_itemWindow;
    [Authored] private StoneWindow m_stoneWindow;

    /// <summary>Says that all of it is the player's now, or why not.</summary>
    [Authored] private Text? m_noteText;

    private readonly List<DropItem> m_items = [];
    private readonly List<DropStone> m_stones = [];
    private int m_seenStones;
    private Description m_desc;
    private TapBackgroundTransparent? m_tapBackgournd;

    /// <summary>The player has tapped since the window was filled.</summary>
    public bool isTapBackground { get; private set; }

    public async Flow Initialize(Description desc)
    {
        m_desc = desc;
        foreach (var window in (UIAnimator[])[m_itemWindow.rootUIAnimator, m_stoneWindow.rootUIAnimator])
        {
            window.Initialize(s_windowStates);
            window.SetUpdateMode(desc.m_animatorUpdateMode);
        }
        foreach (var card in m_itemWindow.items)
            card.Initialize(desc.m_animatorUpdateMode);
        foreach (var card in m_stoneWindow.stones)
            card.Initialize(desc.m_animatorUpdateMode);
        await SetupTapBackground();
    }

    public async Flow Setup(Description desc)
    {
        m_desc = desc;
        await Setup();
    }

    /// <summary>Fills it with what is there now. Stones that find no card wait for <see cref="ShowMoreStones"/>.</summary>
    public async Flow Setup()
    {
        await SetupItems();
        m_seenStones = 0;
        await SetupStones();
        Arrange();
        m_noteText?.text = m_items.Count + m_stones.Count == 0 ? Words.Battle_NothingToCarry.text
            : m_desc.itemDictionary.All(static found => save.itemStorage.HasRoom(found.Key, found.Value)) ? Words.Battle_FindsComeHome.text
            : Words.MonsterCustom_RecycleFull.With(ItemStorage.MOST, 3);
        m_itemWindow.titleText?.text = Words.Battle_Ingredients.text;
        m_stoneWindow.titleText?.text = Words.Battle_Stones.text;
        Find<Canvas>()?.sortingOrder = m_desc.sortingOrder;
        if (m_tapBackgournd == null)
            await SetupTapBackground();
        isTapBackground = false;
        SetActiveTapBackground(false);
    }

    public async Flow In()
    {
        m_itemWindow.rootUIAnimator.PlayInAnimation();
        m_stoneWindow.rootUIAnimator.PlayInAnimation();
        EventID.Play_SE_SYS_WINDOW.Post();
        await Step.UntilNextFrame(() => IsFinish(UIAnimation.In));
    }

    public async Flow Out()
    {
        SetActiveTapBackground(false);
        m_itemWindow.rootUIAnimator.PlayOutAnimation();
        m_stoneWindow.rootUIAnimator.PlayOutAnimation();
        await Step.All([.. m_items.Select(static card => card.Out()), .. m_stones.Select(static card => card.Out())]);
        await Step.Until(() => IsFinish(UIAnimation.Out));
    }

    /// <summary>The cards pop up one after the other, ingredients and stones side by side.</summary>
    public Flow ApplyGetEffect() => PopUp(CARD_INTERVAL_SECOND, m_items, m_stones);

    public Flow ApplyGetEffectFast() => PopUp(0, m_items, m_stones);

    /// <summary>A tap meanwhile brings the rest at once. Only the next one says that the player has seen them.</summary>
    private async Flow PopUp(float interval, params IEnumerable<DropCard>[] columns)
    {
        SetActiveTapBackground(true);
        await Step.All([.. columns.SelectMany(cards => cards.Select((card, i) => card.In(i * interval, () => isTapBackground)))]);
        isTapBackground = false;
        SetActiveTapBackground(true);
    }

    public bool hasMoreStones => m_seenStones < m_desc.stoneDatas.Count;

    /// <summary>The next stones take the cards of those that have been seen.</summary>
    public async Flow ShowMoreStones()
    {
        SetActiveTapBackground(false);
        isTapBackground = false;
        await Step.All([.. m_stones.Select(static card => card.Out())]);
        await SetupStones();
        await PopUp(CARD_INTERVAL_SECOND, m_stones);
    }

    private bool IsFinish(UIAnimation type) => m_itemWindow.rootUIAnimator.IsFinish(type) && m_stoneWindow.rootUIAnimator.IsFinish(type);

    private async Flow SetupItems()
    {
        m_items.Clear();
        var pictures = new List<Flow>(); // all come at once: a paused player waits for them
        foreach (var (card, (item, num)) in m_itemWindow.items.Zip(m_desc.itemDictionary.OrderBy(static entry => entry.Key)))
        {
            card.sceneObject.SetActive(true);
            pictures.Add(card.Setup(item, num, m_desc.isSecretMode));
            m_items.Add(card);
        }
        await Step.All([.. pictures]);
        foreach (var card in m_itemWindow.items.Skip(m_items.Count))
            card.sceneObject.SetActive(false);
        m_itemWindow.emptySign?.SetActive(m_items.Count == 0);
    }

    private async Flow SetupStones()
    {
        var stones = m_desc.stoneDatas
            .Select(stone => CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone))
            .OrderBy(static stone => stone.GetHeader().potentialType)
            .ThenByDescending(static stone => stone.GetHeader().rank)
            .ThenByDescending(static stone => stone.commands.Count)
            .ThenBy(static stone => stone.GetHeader().graphicType)
            .Skip(m_seenStones)
            .ToList();
        await Step.nextFrame;
        m_stones.Clear();
        var pictures = new List<Flow>();
        foreach (var (card, stone) in m_stoneWindow.stones.Zip(stones))
        {
            card.sceneObject.SetActive(true);
            var rarity = (Rarity)hub.potentialDataManager.GetStoneRarity(stone.GetHeader().rarity);
            pictures.Add(card.Setup(stone, rarity, m_desc.isSecretMode));
            m_stones.Add(card);
        }
        await Step.All([.. pictures]);
        m_seenStones += m_stones.Count;
        foreach (var card in m_stoneWindow.stones.Skip(m_stones.Count))
            card.sceneObject.SetActive(false);
        m_stoneWindow.emptySign?.SetActive(m_stones.Count == 0);
    }

    /// <summary>Both sheets are as large as what lies on them: one row of stones beside the ingredients, or two if there are many.</summary>
    private void Arrange()
    {
        if (m_itemWindow.cells == null || m_stoneWindow.cells == null)
            return;
        var (items, stones) = (SizeOf(m_itemWindow.cells, m_items.Count, 2), SizeOf(m_stoneWindow.cells, m_stones.Count, 1));
        if (items.X + GAP + stones.X > s_most.X)
            (items, stones) = (SizeOf(m_itemWindow.cells, m_items.Count, 5), SizeOf(m_stoneWindow.cells, m_stones.Count, 2));
        var (all, height) = (items.X + GAP + stones.X, MathF.Max(items.Y, stones.Y));
        Place(m_itemWindow.rootUIAnimator, (items.X - all) / 2, new(items.X, height));
        Place(m_stoneWindow.rootUIAnimator, (all - stones.X) / 2, new(stones.X, height));

        static Vector2 SizeOf(GridLayout cells, int count, int rows)
        {
            cells.columnCount = Math.Max(Math.Min(count, 2), (count + rows - 1) / rows);
            rows = count == 0 ? 0 : (count + cells.columnCount - 1) / cells.columnCount;
            return Vector2.Max(s_least, new Vector2(cells.columnCount, rows) * (cells.cellSize + cells.spacing) - cells.spacing + s_frame);
        }

        static void Place(UIAnimator sheet, float middle, Vector2 size)
        {
            var element = (RectTransform)sheet.transform;
            element.sizeDelta = size;
            element.anchoredPosition = element.anchoredPosition with { X = middle };
        }
    }

    private async Flow SetupTapBackground()
    {
        if (!m_desc.isEnableTapBackground)
            return;
        m_tapBackgournd = await UIUtility.CreateTapBackgroundTransparent();
        m_tapBackgournd?.OnPointerDownObservable.Subscribe(_ => isTapBackground = true).AddTo(this);
    }

    private void SetActiveTapBackground(bool isActive)
    {
        if (!m_desc.isEnableTapBackground)
            return;
        if (isActive)
            m_tapBackgournd?.Activate(TapType.Press, m_desc.sortingOrder + 1);
        else
            m_tapBackgournd?.Deactivate();
    }

    public sealed class ItemWindow
    {
        public required UIAnimator rootUIAnimator;
        public Text? titleText;
        public DropItem[] items = [];

        public GridLayout? cells;

        /// <summary>Seen while there are no cards.</summary>
        public SceneObject? emptySign;
    }

    public sealed class StoneWindow
    {
        public required UIAnimator rootUIAnimator;
        public Text? titleText;
        public DropStone[] stones = [];
        public GridLayout? cells;
        public SceneObject? emptySign;
    }

    public sealed class Description
    {
        public IReadOnlyDictionary<Ingredient, int> itemDictionary = new Dictionary<Ingredient, int>();
        public IReadOnlyList<byte[]> stoneDatas = [];
        public int sortingOrder = 10;

        /// <summary>A tap anywhere tells that the player has seen enough.</summary>
        public bool isEnableTapBackground;

        public AnimatorUpdateMode m_animatorUpdateMode;

        /// <summary>The stones keep their values to themselves.</summary>
        public bool isSecretMode;
    }
}
