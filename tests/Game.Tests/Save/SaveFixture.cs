namespace Kelvo.Save;

internal static class SaveFixture
{
    public static SerializeData New()
    {
        var save = new SerializeData();
        save.Format();
        return save;
    }

    /// <summary>The save of somebody who has played: something in every list and map.</summary>
    public static SerializeData Used(int creatures = 5, int stones = 5)
    {
        var save = New();
        save.characterStorage.dataCapacity = creatures;
        for (var i = 0; i < creatures; i++)
            save.characterStorage.Add(Creature(i));
        for (var i = 0; i < stones; i++)
            save.potentialStorage.AddData([.. Enumerable.Range(0, 60 + i % 50).Select(n => (byte)(n * i))]);
        save.visitCharacter.Add(VisitCharacter.VisitType.Cooking, 2, Creature(8));
        save.battleData.UpdateStageHighScore(3, new() { teamMembers = [Creature(1), null, Creature(2)], clearSecond = 60 });
        save.battleData.battleBreakData.dropStoneData.Add([1, 2, 3]);
        save.itemStorage.UpdateNum(Item.Item.Rare, 20);
        save.goods.AddGoods(7);
        save.goods.Placement(2, 7, 1);
        return save;
    }

    public static SaveCharacterData Creature(int number)
    {
        var creature = SaveCharacterData.CreateEmptyCharacterData();
        creature.monsterNo = (ushort)(1 + number % 151);
        creature.id = 0x12345678u * (uint)(number + 1);
        creature.level = (ushort)(number + 1);
        creature.SetName($"Toy {number}");
        return creature;
    }
}
