namespace Kelvo.DLC;

/// <summary>
/// The packs, and what hangs on them: the tickets that a player gets each day, and presents that are still to be handed over.
/// Nothing here saves; whoever hands out does.
/// </summary>
public sealed class DLCManager
{
    public const int SpecialGoodsID = 404;
    public const int FriendlyShopSpecialGoodsID = 403;

    private PackData[] m_packDatas = [];

    private static FlagWork flagWork => save.flagWork;

    public void Initialize(TimeManager timeManager)
    {
        var bundle = Bundle.Open("resident");
        Initialize([.. Enumerable.Range(1, Constants.DataCount).Select(number => Load(bundle, $"DLC_{number:D2}"))]);
        timeManager.onDiffSecond.Subscribe(_ => OpenNextDay()).AddTo(timeManager);
    }

    internal void Initialize(PackData[] packDatas) => m_packDatas = packDatas;

    private static PackData Load(Bundle? bundle, string asset) =>
        bundle?.Load<TextAsset>(asset) is { } data && Serializer.Deserialize<PackData>(data.bytes) is { } pack ? pack
            : throw new InvalidDataException($"The bundle 'resident' has no pack '{asset}'. Build the content again.");

    internal void OpenNextDay()
    {
        if (!save.time.CanGetFsGiftTicketOneDay())
            return;
        foreach (var pack in m_packDatas)
            flagWork.ResetFlag(pack.oneDayFlag);
        flagWork.ResetFlagRange(Flag.FsGiftTicketOneDay_Base, Flag.FsGiftTicketOneDay_FSSpecial);
    }

    /// <summary>The tickets that a claim would pay now: a base amount, and what goods add that have not paid in this interval.</summary>
    public int GetOneDay() =>
        (HasPaid(Flag.FsGiftTicketOneDay_Base) ? 0 : hub.miscData.fsGiftTicket.basevalue) +
        save.goods.GetHasGoodIDs().Where(id => !HasPaid(id)).Sum(GetDailyTickets);

    /// <summary>Once the interval is over nothing has, even if the flags have not been cleared yet.</summary>
    private static bool HasPaid(Flag flag) => !CanGetOneDayByTime() && flagWork.CheckFlag(flag);

    private bool HasPaid(int goodsID) => HasPaid(goodsID switch
    {
        FriendlyShopSpecialGoodsID => Flag.FsGiftTicketOneDay_FSSpecial,
        SpecialGoodsID => Flag.FsGiftTicketOneDay_Special,
        _ => GetPackDataByGoodID(goodsID)?.oneDayFlag ?? Flag.Invalid,
    });

    private static int GetDailyTickets(int goodsID) =>
        hub.goodsDataSet.GetData(goodsID) is { effectID: EffectID.FsGiftTicketUp } data ? (int)data.effectValues[0] : 0;

    public bool CanGetOneDay() => save.misc.CanUpdateFsGiftTicket(GetOneDay()) && CanGetOneDayByTime();
    public static bool CanGetOneDayByTime() => save.time.CanGetFsGiftTicketOneDay();

    /// <summary>Pays the daily tickets. If they do not fit, nothing changes.</summary>
    public SavedMisc.ResultFsGiftTicket UpdateOneDay(int value)
    {
        var result = save.misc.UpdateFsGiftTicket(value);
        if (result != SavedMisc.ResultFsGiftTicket.Success)
            return result;
        foreach (var pack in m_packDatas)
            flagWork.SetFlag(pack.oneDayFlag);
        flagWork.SetFlag(Flag.FsGiftTicketOneDay_Base);
        if (save.goods.HasGoods(SpecialGoodsID))
            flagWork.SetFlag(Flag.FsGiftTicketOneDay_Special);
        if (save.goods.HasGoods(FriendlyShopSpecialGoodsID))
            flagWork.SetFlag(Flag.FsGiftTicketOneDay_FSSpecial);
        save.time.fsGiftTicketTime.SetTime(save.time.GetTime());
        return result;
    }

    /// <summary>The tickets that the pack itself still brings. False if they do not fit.</summary>
    public bool GetBonus(PackID dlcID, out int totalValue, out int onedayValue, out int bonusValue)
    {
        var pack = GetPackDataByDLCID(dlcID);
        var bonus = flagWork.CheckFlag(pack.bonusFlag) ? 0 : pack.bonusTicket;
        var isFitting = save.misc.CanUpdateFsGiftTicket(bonus);
        onedayValue = 0;
        totalValue = bonusValue = isFitting ? bonus : 0;
        return isFitting;
    }

    public SavedMisc.ResultFsGiftTicket UpdateBonus(PackID dlcID, int value)
    {
        var result = save.misc.UpdateFsGiftTicket(value);
        if (result == SavedMisc.ResultFsGiftTicket.Success)
            flagWork.SetFlag(GetPackDataByDLCID(dlcID).bonusFlag);
        return result;
    }

    public PackData? GetPackDataByGoodID(int id) =>
        Array.Find(m_packDatas, pack => pack.GetProducts(PackData.ProductType.Goods).Contains(id));

    /// <summary>The first pack stands in for one that does not exist.</summary>
    public PackData GetPackDataByDLCID(PackID id) => Array.Find(m_packDatas, pack => pack.id == id) ?? m_packDatas[0];

    public List<int> GetHasDLCGoodsData(PackID id) => [.. GetPackDataByDLCID(id).GetProducts(PackData.ProductType.Goods)];

    /// <summary>The presents that the player has not got yet: first goods, then stones.</summary>
    public List<NewDLCResult> GetNewDLCResults() =>
    [
        .. m_packDatas.OrderBy(pack => pack.productType).ThenBy(pack => pack.id)
            .Select(pack => (pack, products: (List<int>)[.. GetMissingGoods(pack), .. GetMissingStones(pack)]))
            .Where(present => ShouldCreateNewDLCResult(present.pack, present.products))
            .Select(present => CreateNewDLCResult(present.pack, present.products)),
    ];

    public bool ShouldCreateNewDLCResult(PackData pack, List<int> productIDs) =>
        pack.isNormalProduction && (productIDs.Count > 0 || HasMoreThanGoods(pack)) && IsDue(pack) && GetBonus(pack.id, out _, out _, out _);

    /// <summary>Goods can also come as a gift, before their pack: its tickets, guest and pot are still to come.</summary>
    private static bool HasMoreThanGoods(PackData pack) =>
        pack.bonusFlag != Flag.Invalid && !flagWork.CheckFlag(pack.bonusFlag) && pack.GetProducts(PackData.ProductType.Goods).Any();

    /// <summary>Each cleared place brings one pack, in their order, so that not all come at once.</summary>
    private static bool IsDue(PackData pack) => pack.sortID <= hub.stageLayerData.GetClearDungeonNum(flagWork);

    public NewDLCResult CreateNewDLCResult(PackData pack, List<int> productIDs) => new()
    {
        alreadyRecieveBonus = flagWork.CheckFlag(pack.bonusFlag),
        productIDs = productIDs,
        ticketBonusValue = pack.isNormalProduction ? 0 : pack.bonusTicket,
        isNormalProduction = pack.isNormalProduction,
        dlcID = pack.id,
        productType = pack.productType,
    };

    /// <summary>Hands over what the packs hold and the player lacks. Their pots open every time.</summary>
    public async Flow UpdateSaveByDLC(List<PackID> receiceDLCs)
    {
        var guests = new Asset<SelectGlimbleParameterSet>("resident/DLCGlimbleParameterSet");
        await guests.Prepare();
        Grant(receiceDLCs, guests.Load());
    }

    internal void Grant(List<PackID> receiceDLCs, SelectGlimbleParameterSet guests)
    {
        var creatures = guests.Create(hub.glimbleDataManager);
        foreach (var pack in m_packDatas.Where(pack => receiceDLCs.Contains(pack.id)))
        {
            foreach (var index in pack.glimIndices.Where(index => index >= 0 && !flagWork.CheckFlag(Flag.DLC_Glimble_1 + index)))
                // The flag waits for a free place, or a guest that found none would never come.
                if (save.visitCharacter.Add(VisitCharacter.VisitType.DLC, 0, creatures[index]) >= 0)
                    flagWork.SetFlag(Flag.DLC_Glimble_1 + index);

            foreach (var id in GetMissingGoods(pack))
                save.goods.AddGoods(id, hub);
            foreach (var id in GetMissingStones(pack))
                if (save.potentialStorage.AddData(hub.potentialDataManager.CreateSkillStone(id)) >= 0)
                    flagWork.SetFlag((Flag)GetSkillStoneFlag(id));
            for (var i = 0; i < pack.cookNum; i++)
                save.cook.OpenNextPot();
        }
    }

    /// <summary>Whether the player owns all goods of the packs that count for <see cref="SpecialGoodsID"/>.</summary>
    public bool IsSpecialRecieve() => m_packDatas.All(pack => !pack.isSpecialDepend || GetMissingGoods(pack).Count == 0);

    /// <summary>Goods that come in a pack and that the shop must not sell to a player who lacks them.</summary>
    public List<int> GetGoodsExcludeDLC() => [.. m_packDatas.OrderBy(pack => pack.id).SelectMany(GetMissingGoods)];

    public int GetSkillStoneFlag(int id) => (int)Flag.DLC_SkillStone_1 + id - 1;

    private List<int> GetMissingGoods(PackData pack) =>
        [.. pack.GetProducts(PackData.ProductType.Goods).Where(id => !save.goods.HasGoods(id))];

    private List<int> GetMissingStones(PackData pack) =>
        [.. pack.GetProducts(PackData.ProductType.SkillStone).Where(id => !flagWork.CheckFlag((Flag)GetSkillStoneFlag(id)))];

    /// <summary>A pack of which the player lacks something; no products if it is only what comes with them.</summary>
    public sealed class NewDLCResult
    {
        public bool alreadyRecieveBonus;
        public List<int> productIDs = [];
        public int ticketBonusValue;
        public bool isNormalProduction;
        public PackID dlcID;
        public PackData.ProductType productType;
    }
}
