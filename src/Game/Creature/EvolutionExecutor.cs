namespace Kelvo.Glimble;

/// <summary>
/// Decides whether and into what a creature grows. After a new level: if <see cref="IsEvolve"/> and <see cref="LotteryEvolve"/>
/// hold, run <see cref="PreEvolve(Parameter, GlimbleDataManager, PotentialStorage)"/>
/// and hand its result to <see cref="Evolve"/>.
/// </summary>
public static class EvolutionExecutor
{
    /// <summary>The only species with several ways to grow. Its stones decide.</summary>
    private const MonsterNo BRANCHING = MonsterNo.Knitabob;

    /// <summary>The creature can grow into another species, and the player lets it.</summary>
    public static bool IsEvolve(Parameter parameter, GlimbleDataManager manager) =>
        parameter.isEvolve && manager.GetEvolutionData(parameter.monsterNo) is { isEvolve: true };

    /// <summary>The creature's level is high enough.</summary>
    public static bool LotteryEvolve(Parameter parameter, GlimbleDataManager manager) =>
        manager.GetEvolutionData(parameter.monsterNo) is { } data && parameter.level >= data.m_evolveLevel;

    /// <summary>
    /// The level with which the creature will grow if the player lets it, 0 if it never will. It takes a new one, even if it has been old
    /// enough for long; only at the highest level any experience will do.
    /// </summary>
    public static int GetNextLevel(Parameter parameter, GlimbleDataManager manager) =>
        manager.GetEvolutionData(parameter.monsterNo) is { isEvolve: true } data ? Math.Min(Math.Max(data.m_evolveLevel, parameter.level + 1), Constants.LevelMax) : 0;

    /// <summary>Finds out into what the creature grows: its result is a <see cref="MonsterNo"/>. Takes a frame for each stone.</summary>
    public static async Flow<MonsterNo> PreEvolve(Parameter parameter, GlimbleDataManager manager, PotentialStorage storage)
    {
        var stones = new List<PotentialCalculator.PotentialCommandsExecutor>(CreatureLimits.PotentialSlotMax);
        if (parameter.monsterNo == BRANCHING)
            foreach (var slot in parameter.potentialConnectMap.slots)
            {
                // The board may name a stone that the storage has lost.
                if (storage.GetData(slot.stoneStrageID) is not { } data)
                    continue;
                stones.Add(CreatePotentialExecutor.CreatePotentialCommandsExecutor(data));
                await Step.nextFrame;
            }
        return PreEvolve(parameter, manager, stones);
    }

    /// <summary>Into what the creature grows with these stones.</summary>
    public static MonsterNo PreEvolve(
        Parameter parameter, GlimbleDataManager manager, List<PotentialCalculator.PotentialCommandsExecutor> stones)
    {
        if (manager.GetEvolutionData(parameter.monsterNo) is not { isEvolve: true } data)
            return parameter.monsterNo;
        if (parameter.monsterNo != BRANCHING)
            return data.GetEvolveMonsterNo(0);

        // More life stones lead to the first way, more attack stones to the last.
        var types = stones.Where(stone => stone.isExist).Select(stone => stone.GetSlotPropertyType()).ToList();
        var lead = types.Count(type => type == SlotPropertyType.Attack) - types.Count(type => type == SlotPropertyType.Hp);
        return data.GetEvolveMonsterNo(1 + Math.Sign(lead));
    }

    /// <summary>Turns the creature into its next species and notes it in the book.</summary>
    public static void Evolve(MonsterNo next, Parameter parameter, GlimbleDataManager manager, GlimbleMemory book)
    {
        parameter.Evolve(next, manager);
        book.AddScoutCount((int)next);
        if (parameter.isRare)
            book.SetScoutRareFlag((int)next);
    }
}
