namespace Kelvo.GameSystem;

public static class FirstOpen
{
    /// <summary>What a new player owns and can cook with.</summary>
    public static async Flow SetupFirstOpen(this SaveData save, GameData game)
    {
        var table = new Asset<GoodsGameFirstDataSet>("datas_goods/GoodsGameFirstDataSet");
        await table.Prepare();
        table.Load().Save(save.goods, game);
        save.cook.FirstOpen(game.miscData);
        // Makes up for a fault that this player has never met.
        save.flagWork.SetFlag(Flag.BugFix_GiftTicket_1807);
    }
}
