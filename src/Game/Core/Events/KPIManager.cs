/*
 * Turns happenings of the game into single lines of text. The public methods choose the words and
 * format the value, and three private helpers give the line its shape and pass it to
 * DeploygateManager.SendLog. That call drops the line until DeploygateManager.Initialize has run
 * in the session. Nothing is counted or kept here, so reporting the same thing twice leaves two
 * lines.
 */
namespace Kelvo.KPI;

/// <summary>What happens in a game, told in one place: a log for those who tune it (--log-events). Nobody else hears of it.</summary>
public static class KPIManager
{
    private const int COOK_VOLUMES = 4;
    private const int FIRST_MAIN = 1001, LAST_MAIN = 1021;

    public static void SendGiftTicketSpendByCook(int count) => SendSpend("GiftTicket", "Cook", count);
    public static void SendGiftTicketSpendByBattery(int count) => SendSpend("GiftTicket", "Battery", count);
    public static void SendGiftTicketSpendByGoods(int count) => SendSpend("GiftTicket", "Goods", count);
    public static void SendGiftTicketSpendByCharacterStorage(int count) => SendSpend("GiftTicket", "CharacterStorage", count);
    public static void SendGiftTicketSpendByPotencialStorage(int count) => SendSpend("GiftTicket", "StoneStorage", count);
    public static void SendGiftTicketSpendByItemCollect(int count) => SendSpend("GiftTicket", "ItemCollect", count);

    public static void SendCookEvent(int volume)
    {
        // Volumes 0 to 3 are logged, as in "Event: Cook 2"; -1 or 4 leaves no line and raises no
        // error.
        if (volume is >= 0 and < COOK_VOLUMES)
            SendEvent("Cook", $"{volume}");
    }

    public static void SendPotCount(int count) => SendAttribute("Pots", $"{count}");
    public static void SendTeamPower(int power) => SendAttribute("TeamPower", $"{power}");
    public static void SendTrainingLevelup() => SendEvent("Training", "LevelUp");
    public static void SendTrainingHirameki() => SendEvent("Training", "NewSkill");
    public static void SendBuyGoods(int goods) => SendEvent("BuyGoods", $"{goods}");
    public static void SendGetGoods(int goods) => SendEvent("GetGoods", $"{goods}");
    public static void SendZukanCount(int count) => SendAttribute("Book", $"{count}");

    public static void SendMainRavokClear(AwardID award)
    {
        // Both ends count: 1001 gives "Event: Story 1001" and 1021 is still logged, while 1000 and
        // 1022 are passed over in silence.
        if (award is >= (AwardID)FIRST_MAIN and <= (AwardID)LAST_MAIN)
            SendEvent("Story", $"{(int)award}");
    }

    public static void SendExStageClear(int stage, bool isFirst) => SendEvent("FarIsle", isFirst ? $"{stage} first" : $"{stage}");
    public static void SendTutorialProcessGameStart() => SendEvent("Lesson", "GameStart");
    public static void SendTutorialProcessPartner() => SendEvent("Lesson", "Partner");
    public static void SendFirstPartner(MonsterNo number) => SendAttribute("FirstPartner", $"{(int)number}");

    /// <param name="stage">0 is the first battle of all.</param>
    public static void SendTutorialProcessStage(int stage) => SendEvent("Lesson", $"Stage{stage}");

    /// <summary>
    /// The minus sign belongs to the text, so callers pass the amount spent as a positive number: 5
    /// tickets for cooking read "Event: GiftTicket Cook -5".
    /// </summary>
    private static void SendSpend(string category, string subcategory, int value) => DeploygateManager.SendLog($"Event: {category} {subcategory} -{value}");
    private static void SendEvent(string category, string subcategory) => DeploygateManager.SendLog($"Event: {category} {subcategory}");
    private static void SendAttribute(string key, string value) => DeploygateManager.SendLog($"Event: {key} = {value}");
}
