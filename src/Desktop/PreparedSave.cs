namespace Desktop;

using Kelvo;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Item;
using Kelvo.Potential;
using Kelvo.Save;
using Kelvo.Save.WorkSeq;

/// <summary>
/// A save as it is after the first lessons, with one friend: for tests, and for scenes that are opened by name.
/// </summary>
internal static class PreparedSave
{
    private const MonsterNo FIRST_FRIEND = (MonsterNo)1;
    private const ushort FIRST_LEVEL = 5;
    private const int STONES = 20, INGREDIENTS = 40, TICKETS = 50;

    private static readonly (MonsterNo number, ushort level)[] s_friends = [((MonsterNo)7, 12), ((MonsterNo)25, 30), ((MonsterNo)33, 45), ((MonsterNo)58, 8), ((MonsterNo)71, 20)];

    public static void Fill(SaveData save)
    {
        save.flagWork.SetWork(Work.GameStart, 2);
        EndLessons(save.flagWork);

        var spec = new InitialSpec { monsterNo = FIRST_FRIEND, level = FIRST_LEVEL, rareRandom = InitialSpec.RareColorFalse };
        if (ParameterCreator.CreateSaveCharacterData(spec, GameData.instance.glimbleDataManager) is not { } friend)
            throw new InvalidOperationException($"Creature {(int)FIRST_FRIEND} can't be made. Check its rows in the creature tables.");
        save.battleData.selectFormationData.memberDatas[0].storageIndex = save.characterStorage.Add(friend);
    }

    /// <summary>The same with something to show on every screen: more friends, stones, ingredients and tickets.</summary>
    public static void Furnish(SaveData save)
    {
        Fill(save);
        var team = save.battleData.selectFormationData.memberDatas;
        foreach (var (number, level) in s_friends)
        {
            var spec = new InitialSpec { monsterNo = number, level = level };
            var index = save.characterStorage.Add(ParameterCreator.CreateSaveCharacterData(spec, GameData.instance.glimbleDataManager)!);
            Array.Find(team, static member => member.isEmpty)?.storageIndex = index;
        }
        FindStones(save, STONES, level: 25);
        FindStones(save, STONES, level: 60);
        for (var item = Item.Invalid + 1; item < Item.Max; item++)
            save.itemStorage.UpdateNum(item, INGREDIENTS);
        save.misc.UpdateFsGiftTicket(TICKETS);
    }

    /// <summary>Stones as they are found in stages of a level, every fourth of them for skills.</summary>
    public static void FindStones(SaveData save, int count, int level)
    {
        var (stones, commands) = (GameData.instance.potentialDataManager, new PotentialCommandManager());
        stones.Initialize(level, isTutorial: false);
        for (var found = 0; found < count; found++)
        {
            var kind = found % 4 == 3 ? PotentialType.SkillLink : PotentialType.Passive;
            stones.stoneCreator.Create(out var stone, out _, out _, out _, out _, level, kind, isRareDrop: false, stones, commands.factory);
            if (stone != null)
                save.potentialStorage.AddData(stone);
        }
    }

    /// <summary>Opens what the lessons after the first battle would open one by one.</summary>
    private static void EndLessons(FlagWork flags)
    {
        flags.SetWork(Work.TutorialSeq, (int)TutorialSeq.Finish);
        flags.SetWork(Work.Dungeon00_00, 1);
        flags.SetFlagRange(Flag.OpenCooking, Flag.OpenGoodsEffect);
        flags.SetFlag(Flag.BugFix_GiftTicket_1807);
    }
}
