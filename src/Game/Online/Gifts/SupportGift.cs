namespace Kelvo.Option.SupportNotice;

using System.Text.Json;

/// <summary>A gift as the server writes it, and what it does to the save.</summary>
public sealed class SupportGift
{
    public int category;
    public int item;
    public int count;

    private const int MOST_POTS = 32;

    private enum Category { None, Tickets, Ingredients, Pots, Goods, Visitor, SkillStone }

    /// <summary>A server that sends more than anybody can hold gives as much as that.</summary>
    private short ingredients => (short)Math.Clamp(count, short.MinValue, ItemStorage.MOST);

    /// <summary>Set once that guest has come, as a gift or with a pack: there is one of each.</summary>
    private Flag guestFlag => Flag.DLC_Glimble_1 + item;

    private SkillPropertyGroup? stone => hub.potentialDataManager.skillPropertyGroupSet.GetData(item);

    /// <summary>None if the text is no gift.</summary>
    public static SupportGift? Parse(string text)
    {
        try
        {
            return PlainJson.Read<SupportGift>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Puts the gift into the save. False if there is no such thing or no room for it: then nothing changes.</summary>
    public bool Grant() => (Category)category switch
    {
        Category.Tickets => save.misc.UpdateFsGiftTicket(count) == SavedMisc.ResultFsGiftTicket.Success,
        Category.Ingredients => Enum.IsDefined((Ingredient)item) && save.itemStorage.HasRoom((Ingredient)item, ingredients) && Do(() => save.itemStorage.UpdateNum((Ingredient)item, ingredients)),
        Category.Pots => Do(() =>
        {
            for (var i = 0; i < Math.Min(count, MOST_POTS); i++)
                save.cook.OpenNextPot();
        }),
        Category.Goods => hub.goodsDataSet.GetData(item) != null && Do(() => save.goods.AddGoods(item, hub)),
        Category.Visitor => FindVisitor() is { } visitor && !save.flagWork.CheckFlag(guestFlag) && save.visitCharacter.Add(VisitCharacter.VisitType.DLC, 0, visitor) >= 0 && Do(() => save.flagWork.SetFlag(guestFlag)),
        Category.SkillStone => stone != null && !save.potentialStorage.IsFullOrOver() && save.potentialStorage.AddData(hub.potentialDataManager.CreateSkillStone(item)) >= 0,
        _ => false,
    };

    /// <summary>What the player is told.</summary>
    public string Describe()
    {
        RegisterName();
        return ((Category)category switch
        {
            Category.Tickets or Category.Ingredients or Category.SkillStone => Words.Option_ReceivedSeveral,
            Category.Goods => Words.Option_Received,
            Category.Visitor => Words.Option_WaitsAtCamp,
            _ => Words.Option_AnotherPot,
        }).text;
    }

    /// <summary>Why a gift stays at the server that is refused only because the player has too much already. Null for any other reason.</summary>
    public string? DescribeLackOfRoom()
    {
        RegisterName();
        return (Category)category switch
        {
            Category.SkillStone when stone != null => Words.Option_GiftStoneWaits.text,
            Category.Tickets => Words.Option_GiftWaits.text,
            Category.Ingredients when Enum.IsDefined((Ingredient)item) => Words.Option_GiftWaits.text,
            Category.Visitor when FindVisitor() != null && !save.flagWork.CheckFlag(guestFlag) => Words.Option_GiftWaits.text,
            _ => null,
        };
    }

    public Sprite? LoadPicture() => (Category)category switch
    {
        Category.Tickets => resources.LoadAssetBundle<Sprite>("textures_common", "giftcard"),
        Category.Ingredients => hub.itemDataSet.LoadIcon((Ingredient)item),
        Category.Pots => resources.LoadAssetBundle<Sprite>("textures_common", hub.cookVolumeDataSet.GetVolume(0).uiPath),
        Category.Goods => hub.goodsDataSet.GetData(item)?.LoadIcon(),
        Category.Visitor when FindVisitor() is { } visitor => GlimbleDataManager.LoadIconSprite((MonsterNo)visitor.monsterNo),
        Category.SkillStone when stone is { } group => hub.potentialDataManager.stoneGraphicDataSet.LoadIcon(group.stoneGraphicType, 0, 0),
        _ => null,
    };

    private void RegisterName()
    {
        var number = (Category)category switch
        {
            Category.Ingredients => ingredients,
            Category.SkillStone => 1,
            _ => count,
        };
        messages.RegisterNumber(1, number, 10, codeType: NumberCodeType.NUM_CODE_HANKAKU);
        switch ((Category)category)
        {
            case Category.Tickets: messages.RegisterWord(0, DataPath.COUNT_KEY_TITLE, (Label)14); break;
            case Category.Ingredients: messages.RegisterWord(0, DataPath.ITEM_NAME, (Label)item); break;
            case Category.SkillStone when stone is { } group: messages.RegisterWord(0, DataPath.P_STONE_NAME, (Label)group.stoneGraphicType); break;
            case Category.Goods when hub.goodsDataSet.GetData(item) is { } goods: messages.RegisterWord(0, DataPath.BASE_OBJECT, (Label)goods.mstxtID); break;
            case Category.Visitor when FindVisitor() is { } visitor: messages.RegisterMonsterName(0, (MonsterNo)visitor.monsterNo); break;
        }
    }

    private SaveCharacterData? FindVisitor() =>
        resources.LoadAssetBundle<SelectGlimbleParameterSet>("resident", "DLCGlimbleParameterSet")?.Create(hub.glimbleDataManager).ElementAtOrDefault(item);

    private static bool Do(Action change)
    {
        change();
        return true;
    }
}
