namespace Rehearsal;

using Kelvo.Battle;
using Kelvo.Battle.Character;
using Kelvo.GameSystem;
using Kelvo.Glimble.Condition;
using Kelvo.Item;
using Kelvo.Potential;

/// <summary>What a battle would bring about sooner or later, at once.</summary>
internal static class BattleWords
{
    private static CharacterComponent Member(string slot) => BattleManager.instance.formationManager.members[int.Parse(slot)].characterComponent;

    /// <summary>So many stones, and some of every ingredient.</summary>
    public static void Find(int stoneNum)
    {
        var (drops, tables) = (GameData.instance.battleData.dropStore, GameData.instance.potentialDataManager);
        for (var item = Item.RedCommon; item < Item.Max; item++)
            drops.AddItem(item, 1 + 3 * (int)item);
        tables.Initialize(60, isTutorial: false);
        for (var i = 0; i < stoneNum; i++)
        {
            var type = i % 4 == 3 ? PotentialType.SkillLink : PotentialType.Passive;
            tables.stoneCreator.Create(out var stone, out _, out _, out _, out _, 20 + 8 * i, type, isRareDrop: i == 2, tables, new());
            if (stone != null)
                drops.AddStone(stone, type);
        }
    }

    public static void Defeat(string slot) => Member(slot).ApplyDamage(1, isTrueDamage: true);

    public static void Befall(string slot, string condition) =>
        Member(slot).ApplyCondition(Enum.Parse<ConditionID>(condition), 1, isForce: true, null, -1, 0);
}
