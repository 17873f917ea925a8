namespace Kelvo.Save;

/// <summary>The goods that the player owns, and what stands on which spot of the camp.</summary>
public sealed class Goods : ISaveDataCore
{
    public const int NotPlacementID = -1;

    [Key(0)] public List<ManageData> hasDatas { get; set; } = []; // in the order in which they came
    [Key(1)] public List<PlacementData> placementDatas { get; set; } = []; // a spot appears when it is first asked for

    public void Format()
    {
        hasDatas = [];
        placementDatas = [];
    }

    public void ChangeVersion(int version) { }

    /// <summary>The record alone. Who hands out goods in a game also passes the hub, so that their bonuses count at once.</summary>
    public void AddGoods(int goodsID)
    {
        if (!HasGoods(goodsID))
            hasDatas.Add(new() { id = goodsID, isNew = true });
    }

    public ManageData? GetManageData(int goodsID) => hasDatas.Find(goods => goods.id == goodsID);
    public bool HasGoods(int goodsID) => GetManageData(goodsID) != null;
    public bool IsNewGoods(int goodsID) => GetManageData(goodsID)?.isNew ?? false;
    public void Dirty(int goodsID) => GetManageData(goodsID)?.Dirty();
    public List<int> GetHasGoodIDs() => [.. hasDatas.Select(goods => goods.id).Order()];

    /// <summary>
    /// Puts goods on a spot, turns them, or with <see cref="NotPlacementID"/> clears it. Other spots stay as they are. Goods
    /// that the player does not own are ignored.
    /// </summary>
    public void Placement(int placementID, int goodsID, byte direction)
    {
        if (goodsID != NotPlacementID && !HasGoods(goodsID))
            return;
        Surroundings.countAchievement(AwardID.Key_GoodsPlacement);
        GetPlacementData(placementID).Placement(goodsID, direction);
    }

    public PlacementData GetPlacementData(int placementID)
    {
        var spot = placementDatas.Find(spot => spot.id == placementID);
        if (spot == null)
        {
            spot = new();
            spot.Format(placementID);
            placementDatas.Add(spot);
        }
        return spot;
    }

    public bool IsExistGoods(int goodsID) => placementDatas.Exists(spot => spot.goodsID == goodsID);

    public sealed class ManageData
    {
        [Key(0)] public int id { get; set; }
        [Key(1)] public bool isNew { get; set; } // until the player has looked at it

        public void Format(int id)
        {
            this.id = id;
            isNew = true;
        }

        public void New() => isNew = true;
        public void Dirty() => isNew = false;
    }

    public sealed class PlacementData
    {
        [Key(0)] public int id { get; set; }
        [Key(1)] public int goodsID { get; set; }
        [Key(2)] public byte direction { get; set; }

        public void Format(int id)
        {
            this.id = id;
            Placement(NotPlacementID, 0);
        }

        public void Placement(int goodsID, byte direction)
        {
            this.goodsID = goodsID;
            this.direction = direction;
        }

        public bool IsExistGoods() => goodsID != NotPlacementID;
    }
}
