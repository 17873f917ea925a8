namespace Kelvo.Save;

using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Save.WorkSeq;

/// <summary>
/// A save as it is after the first lessons, with one friend: for tests and tools that have no time for the opening.
/// </summary>
public static class PreparedSave
{
    private const MonsterNo FIRST_FRIEND = (MonsterNo)1;
    private const ushort FIRST_LEVEL = 5;

    /// <summary>Whether a new game begins with it.</summary>
    public static bool isWanted { get; set; }

    public static void Fill(SaveData save)
    {
        save.flagWork.SetWork(Work.GameStart, 2);
        EndLessons(save.flagWork);

        var spec = new InitialSpec { monsterNo = FIRST_FRIEND, level = FIRST_LEVEL, rareRandom = InitialSpec.RareColorFalse };
        if (ParameterCreator.CreateSaveCharacterData(spec, GameData.instance.glimbleDataManager) is not { } friend)
            throw new InvalidOperationException($"Creature {(int)FIRST_FRIEND} can't be made. Check its rows in the creature tables.");
        save.battleData.selectFormationData.memberDatas[0].storageIndex = save.characterStorage.Add(friend);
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
