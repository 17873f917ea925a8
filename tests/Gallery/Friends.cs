namespace Gallery;

/// <summary>Fills the save of a player who has come far.</summary>
internal static class Friends
{
    private static readonly int[] s_numbers = [25, 1, 2, 7, 44, 13, 4, 15, 11, 35, 5, 30, 20, 33, 9, 41, 47, 22, 28, 36, 17, 24, 38, 6, 3, 19, 31, 42, 12, 8];

    /// <summary>Nobody comes twice.</summary>
    public static void Invite()
    {
        if (save.characterStorage.GetDataCount() > 10)
            return;
        for (var i = 0; i < s_numbers.Length; i++)
            Add((MonsterNo)s_numbers[i], Math.Max(3, 27 - i), hasStones: i % 3 != 2);
        var stored = save.characterStorage.characterDataDictionary;
        foreach (var (index, entry) in stored)
            if (index % 7 != 3)
                entry.Dirty();
    }

    /// <summary>Guides that have been read, pots, tickets, ingredients and goods.</summary>
    public static void Supply()
    {
        foreach (var guide in Bundle.Open("resident")!.Load<TutorialDataSet>("TutorialDataSet")!.m_datas)
            save.flagWork.SetFlag(guide.viewFlagNo);
        for (var item = Ingredient.RedCommon; item < Ingredient.Max; item++)
            save.itemStorage.UpdateNum(item, (short)(item == Ingredient.Legend ? 2 : 24 + 7 * (int)item));
        for (var pot = 0; pot < 4; pot++)
            save.cook.OpenPot(pot);
        for (var volume = 0; volume < 3; volume++)
            save.cook.OpenVolume(volume);
        save.misc.UpdateFsGiftTicket(1240);
        foreach (var goods in hub.goodsDataSet.datas.Take(24))
            save.goods.AddGoods(goods.id, hub);
    }

    public static Parameter Add(MonsterNo number, int level, bool hasStones)
    {
        var game = hub;
        var creature = ParameterCreator.CreateSaveCharacterData(new() { monsterNo = number, level = (ushort)level }, game.glimbleDataManager)!;
        if (!game.savedata.characterStorage.IsEmptyExist())
            game.savedata.characterStorage.AddDataCapacity(50); // many pages in many languages
        var index = game.savedata.characterStorage.Add(creature);
        if (hasStones)
            creature.potential = Dress(creature, index, level);
        return Read(index);
    }

    /// <summary>A stored creature with what its stones add.</summary>
    public static Parameter Read(int index)
    {
        var game = hub;
        var parameter = new Parameter(new Parameter.Description { characterData = game.savedata.characterStorage.GetData(index)!, glimbleDataManager = game.glimbleDataManager });
        parameter.ApplyPotential(game.glimbleDataManager.CreatePotentialResult(index));
        return parameter;
    }

    private static SaveCharacterPoteintialData Dress(SaveCharacterData creature, int index, int level)
    {
        var stones = hub.potentialDataManager;
        var storage = save.potentialStorage;
        var board = new PotentialConnectMap(creature.potential);
        stones.Initialize(level, isTutorial: false);
        foreach (var slot in board.slots.Where(static slot => slot.isActive).Append(board.skillSlots[1]))
            for (var tries = 0; tries < 20 && slot.stoneStrageID == -1 && slot.skillID == Kelvo.Battle.Skill.SkillID.Invalid; tries++)
            {
                var kind = slot.slotType == SlotType.SkillLink ? PotentialType.SkillLink : PotentialType.Passive;
                stones.stoneCreator.Create(out var stone, out _, out _, out _, out _, level, kind, isRareDrop: false);
                if (stone == null || !slot.CanAttach(kind, CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone).GetSlotPropertyType()))
                    continue;
                var key = storage.AddData(stone);
                storage.RegistAttachCharacterStorageIndex(key, index);
                board.AttachStone(slot.index, (short)key, slot.slotType);
            }
        return board.Serialize();
    }
}
