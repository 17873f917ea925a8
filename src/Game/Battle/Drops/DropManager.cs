namespace Kelvo.Battle.Drop;

/// <summary>
/// Turns what an enemy leaves behind into ingredients and stones, puts them into the store of the battle, and lets the player see
/// them fly into the bag. The draws hang on the enemy's seed alone, so a battle that is gone on with gives the same.
/// </summary>
public sealed class DropManager : SingletonMonoBehaviourBase<DropManager>
{
    private const int OBJECT_LIST_MAX = 32;
    private const float INTERVAL_SECOND = 0.15f;

    // Where ingredients and stones fly to.
    [Authored] private SceneObject m_dropTargetItem;
    [Authored] private SceneObject m_dropTargetStone;

    [Authored] private Template m_dropObjectPrefab;

    private readonly List<ObjectBase> m_list = new(OBJECT_LIST_MAX);
    private readonly List<ObjectBase> m_updateList = new(OBJECT_LIST_MAX);
    private readonly ObjectFactory m_factory = new();
    private BattleBag m_battleBag;

    /// <summary>Drops of which not everything is to be seen yet.</summary>
    private int m_dropCoroutineCount;

    /// <summary>Drops that are not in the store yet.</summary>
    private int m_dropLotteryCount;

    private static BattleInput battle => hub.battleData;

    public async Flow Initialzie(BattleBag battleBag)
    {
        m_battleBag = battleBag;
        await Step.nextFrame;
    }

    /// <summary>All that has dropped so far is in the store of the battle: whoever saves it now loses nothing.</summary>
    public bool IsFinishedDropLottery() => m_dropLotteryCount == 0;

    /// <summary>All that has dropped so far is to be seen.</summary>
    public bool IsFinishedDropCoroutine() => m_dropCoroutineCount == 0;

    /// <param name="fixItem">In place of drawn items, unless it is invalid.</param>
    /// <param name="isLastDrop">Now and then the last stone of a stage is a rare one.</param>
    public void StartDropCoroutine(List<Group> drops, Vector3 position, int seed, Ingredient fixItem, bool isLastDrop)
    {
        if (drops.Count == 0)
            return;
        Run(DropCoroutine(drops, position, seed, fixItem, isLastDrop));
    }

    private async Flow DropCoroutine(List<Group> drops, Vector3 position, int seed, Ingredient fixItem, bool isLastDrop)
    {
        // Also if something goes wrong: the victory waits until both are zero.
        m_dropCoroutineCount++;
        m_dropLotteryCount++;
        using var shown = Disposable.Create(() => m_dropCoroutineCount--);
        using var stored = Disposable.Create(() => m_dropLotteryCount--);
        var items = new OrderedDictionary<Ingredient, ResultItem>(drops.Count);
        var stones = new List<ResultStone>(drops.Count);
        GameRandom.InitSeed(seed);
        foreach (var group in drops)
        {
            if (group == Group.Stone)
                LotteryStone(stones, group, isLastDrop);
            else if (group == Group.Item)
                LotteryItem(items, group, fixItem);
        }
        foreach (var result in items.Values)
            result.num = GoodsEffectParameter.Multiply(result.num, hub.goodsEffectParameter.GetItemDropPercent(result.item, hub.itemDataSet));
        GameRandom.ReturnState();
        await Step.nextFrame;

        foreach (var result in items.Values)
            battle.dropStore.AddItem(result.item, result.num);
        foreach (var result in stones)
            battle.dropStore.AddStone(result.stone, result.potentialType);
        stored.Dispose();
        await CreateObjectCoroutine(items.Values.SelectMany(static result => Enumerable.Repeat(result, result.num)), position);
        await CreateObjectCoroutine(stones, position);
    }

    private static void LotteryItem(OrderedDictionary<Ingredient, ResultItem> items, Group group, Ingredient fixItem)
    {
        var item = fixItem == Ingredient.Invalid ? battle.dropItemDataSet.Lottery() : fixItem;
        if (items.TryGetValue(item, out var result))
        {
            result.num++;
            return;
        }
        var table = hub.itemDataSet;
        items.Add(item, new()
        {
            group = group,
            hash = Crc32.Of(table.GetIconResourcePath(item)),
            sprite = table.LoadIcon(item),
            lotteryResultType = IngredientLook.GetLotteryResultType(item, table),
            item = item,
            num = 1,
        });
    }

    private void LotteryStone(List<ResultStone> stones, Group group, bool isLastDrop)
    {
        var tables = hub.potentialDataManager;
        var memory = save.battleData;
        var isRare = isLastDrop && memory.isRareDropDue;
        if (isRare)
        {
            battle.dropStore.isRareDrop = true;
            memory.ResetAroundCount();
        }
        var type = isRare ? PotentialType.Passive : tables.stoneTypeSet.Lottery();
        tables.stoneCreator.Create(
            out var stone, out var rank, out var graphicType, out var rarity, out var mainPropValue, battle.stageData.StageLevel, type, isRare);
        if (stone == null)
            return;
        var icon = tables.stoneGraphicDataSet.GetIconName(graphicType, rank, rarity);
        stones.Add(new()
        {
            group = group,
            hash = Crc32.Of(icon),
            sprite = tables.stoneGraphicDataSet.LoadIcon(graphicType, rank, rarity),
            lotteryResultType = StoneLook.GetLotteryResultType(type, (Rarity)tables.GetStoneRarity(rarity)),
            stone = stone,
            potentialType = type,
            mainPropValue = mainPropValue,
        });
    }

    /// <summary>One after the other, the first at once.</summary>
    private async Flow CreateObjectCoroutine(IEnumerable<ResultBase> results, Vector3 position)
    {
        var second = INTERVAL_SECOND;
        foreach (var result in results)
        {
            for (; second < INTERVAL_SECOND; second += Time.delta)
                await Step.nextFrame;
            second = 0;
            CreateObject(result, position, Quaternion.Identity);
        }
    }

    private void CreateObject(ResultBase result, Vector3 position, Quaternion rotation)
    {
        var found = m_list.Find(old => !old.isUse && old.hash == result.hash);
        if (found == null)
        {
            var text = result is ResultStone { potentialType: PotentialType.Passive }
                ? Words.PStoneEffectDesc_Unknown.text : "";
            found = m_factory.Create(m_dropObjectPrefab, result.sprite, result.group, result.lotteryResultType, text);
            found.transform.SetParent(transform);
            found.transform.localScale = Vector3.One;
            m_list.Add(found);
        }
        found.sceneObject.SetActive(true);
        found.sceneObject.layer = LayerIndex.Drop;
        SoundManager.instance.PlayDropSE(found.sceneObject, result.lotteryResultType);
        found.Initialize(result.group, result.hash, position, rotation, result.group == Group.Stone ? m_dropTargetStone : m_dropTargetItem, m_battleBag);
        found.isUse = true;
        m_updateList.Add(found);
    }

    protected override void OnUpdate()
    {
        for (var i = m_updateList.Count - 1; i >= 0; i--)
            if (m_updateList[i].IsFinished())
            {
                Delete(m_updateList[i]);
                m_updateList.RemoveAt(i);
            }
    }

    private static void Delete(ObjectBase obj)
    {
        obj.isUse = false;
        obj.sceneObject.SetActive(false);
        obj.Terminate();
    }

    /// <summary>Takes away all that is to be seen of drops. What they were is in the store.</summary>
    public void Destroy()
    {
        foreach (var obj in m_list)
            if (obj.IsAlive())
            {
                obj.Terminate();
                Destroy(obj.sceneObject);
            }
        m_list.Clear();
        m_updateList.Clear();
    }

    /// <summary>Something to be seen that has dropped.</summary>
    public abstract class ResultBase
    {
        public Group group;

        /// <summary>Of the picture: things with the same one are used again for each other.</summary>
        public int hash;

        public Sprite? sprite;
        public LotteryResultType lotteryResultType;
    }

    public sealed class ResultItem : ResultBase
    {
        public Ingredient item;
        public int num;
    }

    public sealed class ResultStone : ResultBase
    {
        public required byte[] stone;
        public PotentialType potentialType;
        public float mainPropValue;
    }
}
