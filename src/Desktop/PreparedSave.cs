namespace Desktop;

using System.Globalization;
using Kelvo;
using Kelvo.Battle.Skill;
using Kelvo.Debug;
using Kelvo.GameSystem;
using Kelvo.Glimble;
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
    private const int STONES = 20, TICKETS = 50;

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
        AddFriends(save);
        FindStones(save, STONES, level: 25);
        FindStones(save, STONES, level: 60);
        foreach (var stone in new Asset<DebugPotentialStoneStorage>("datas_debug/DebugPotentialStoneStorage").Load().PotentialStones)
            save.potentialStorage.AddData(Make(stone));
        foreach (var item in new Asset<DebugItemStorage>("datas_debug/DebugItemStorage").Load().items)
            save.itemStorage.UpdateNum(item.itemType, item.haveCount);
        save.misc.UpdateFsGiftTicket(TICKETS);
    }

    private static void AddFriends(SaveData save)
    {
        var friends = new Asset<DebugCharacterStorage>("datas_debug/DebugCharacterStorage").Load();
        var keys = friends.Characters.Select(friend => save.characterStorage.Add(Make(friend))).ToList();
        var places = save.battleData.selectFormationData.memberDatas.Where(static member => member.isEmpty);
        foreach (var (place, member) in places.Zip(friends.Formations[friends.SelectFormationIndex].Members))
            place.storageIndex = member.StorageIndex < 0 ? -1 : keys[member.StorageIndex];
    }

    private static SaveCharacterData Make(DebugCharacterStorage.Character friend)
    {
        var spec = new InitialSpec
        {
            monsterNo = (MonsterNo)friend.MonsterNo,
            level = friend.Level,
            skillRangeType = (byte)friend.SkillRangeType,
            isFixUniqueSkill = Array.Exists(friend.Skills, static skill => skill.SkillID != SkillID.Invalid),
            uniqueSkill = [.. friend.Skills.Select(static skill => (ushort)skill.SkillID)],
            uniqueSkillSlot = [.. friend.Skills.Select(static skill => skill.SlotIndex)],
        };
        if (friend.Hp > 0)
            spec.hp = friend.Hp;
        if (friend.Attack > 0)
            spec.attack = friend.Attack;
        if (friend.ActiveSlots != "")
            spec.activeSlotIndices = friend.ActiveSlots.SplitToIntegerArray([',']).Aggregate((ushort)0, Calculator.AcitivatePotentialBit);
        var made = ParameterCreator.CreateSaveCharacterData(spec, GameData.instance.glimbleDataManager)!;
        if (friend.Name != "")
            made.SetName(friend.Name);
        return made;
    }

    private static byte[] Make(DebugPotentialStoneStorage.Stone stone)
    {
        CommandFactory.CreateHeader(out var header, stone.PotentialType, stone.Rank, stone.GraphicType, 0, stone.Rank, stone.Rarity);
        return PotentialStoneCreator.CreatePotentialData(header, [.. stone.Effects.Select(effect =>
        {
            var values = effect.Variables.Select(static variable => float.Parse(variable.Value, CultureInfo.InvariantCulture)).Append(-1).ToList();
            CommandFactory.CreateCommand(out var command, Enum.Parse<CommandID>(effect.ClassName), new(values[0], values[1], stone.Rank, isFirst: true));
            return command;
        })]);
    }

    /// <summary>Stones as they are found in stages of a level, every fourth of them for skills.</summary>
    public static void FindStones(SaveData save, int count, int level)
    {
        var stones = GameData.instance.potentialDataManager;
        stones.Initialize(level, isTutorial: false);
        for (var found = 0; found < count; found++)
        {
            var kind = found % 4 == 3 ? PotentialType.SkillLink : PotentialType.Passive;
            stones.stoneCreator.Create(out var stone, out _, out _, out _, out _, level, kind, isRareDrop: false);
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
