namespace Kelvo.Battle.Formation;

/// <summary>A member of the team as it goes into battle.</summary>
/// <param name="parameter">With which it fights.</param>
/// <param name="originalParameter">The stored creature itself: the result is written back into it.</param>
internal sealed record MemberParameters(Parameter parameter, Parameter originalParameter, PotentialCalculator.Result potentialResult)
{
    /// <summary>Fights in the shape of another creature.</summary>
    public const MonsterNo MIMIC = MonsterNo.Impostamp;

    /// <summary>With its stones, and with what the dungeon does to its elements. Draws from the engine's generator for the mimic.</summary>
    public static MemberParameters Create(
        CharacterComponent.CommonDescription common, CharacterStorage characterStorage, PotentialStorage potentialStorage, int storageIndex, DungeonData? dungeon)
    {
        var creature = characterStorage.GetData(storageIndex)
            ?? throw new InvalidDataException($"The team has a member from place {storageIndex} of the storage, where no creature is.");
        var manager = common.glimbleDataManager;
        var original = new Parameter(new Parameter.Description { characterData = creature, glimbleDataManager = manager });
        var stones = common.potentialCalculator.Calculate(
            potentialStorage, original.potentialConnectMap, manager.GetBingoData(original.monsterNo));

        var parameter = original;
        if (original.monsterNo == MIMIC && FindModel(common) is { } model)
        {
            parameter = CreateCopy(original, model, manager);
            original.ApplyPotential(stones);
        }
        parameter.ApplyPotential(stones);
        ApplyDungeon(parameter, dungeon);
        return new(parameter, original, stones);
    }

    /// <summary>Somebody whom the player has beaten or made friends with. Without anybody it stays itself.</summary>
    private static MonsterNo? FindModel(CharacterComponent.CommonDescription common)
    {
        var ignored = common.glimbleDataManager.GetHenshinData().m_ignoreMonsters;
        List<MonsterNo> candidates = [.. (common.glimbleMemory?.GetWinOrScoutList() ?? []).Where(number => !ignored.Contains(number))];
        return candidates.Count == 0 ? null : candidates[Rng.Range(0, candidates.Count)];
    }

    private static Parameter CreateCopy(Parameter original, MonsterNo model, GlimbleDataManager manager)
    {
        var species = manager.GetSpecies(model);
        var board = original.potentialConnectMap;
        var spec = new InitialSpec
        {
            monsterNo = model,
            formNo = 0,
            level = (ushort)original.level,
            seikaku = (byte)original.seikaku,
            rareRandom = original.isRare ? InitialSpec.RareColorTrue : InitialSpec.RareColorFalse,
            hp = species.hpBasis + original.CalculateHpBasisVariable(manager),
            attack = species.attackBasis + original.CalculateAttackBasisVariable(manager),
            skillRangeType = (byte)SkillUtility.GetSkillRangeType(board.GetSkillID(SkillIndex.Normal)),
            activeSlotIndices = board.CalculateActiveSlotBit(),
            uniqueSkillNum = board.CalculateUniqueSkillNum(),
        };
        var copy = ParameterCreator.CreateParameter(spec, manager, isParameterClamp: true)!;
        copy.m_name = original.name;
        return copy;
    }

    private static void ApplyDungeon(Parameter parameter, DungeonData? dungeon)
    {
        var isFavoured = dungeon?.targetTypes.Any(type => type != Element.None && (type == parameter.type1 || type == parameter.type2)) == true;
        parameter.ApplyRatio(isFavoured ? dungeon!.hpRatio : 1, isFavoured ? dungeon!.atkRatio : 1);
    }
}
