namespace Rehearsal;

using Kelvo.Tests;

/// <summary>What a battle would bring about sooner or later, at once.</summary>
internal static class BattleWords
{
    private static CharacterComponent Member(string slot) => BattleManager.instance.formationManager.members[int.Parse(slot)].characterComponent;

    /// <summary>So many stones, and some of every ingredient.</summary>
    public static void Find(int stoneNum)
    {
        var (drops, tables) = (hub.battleData.dropStore, hub.potentialDataManager);
        for (var item = Ingredient.RedCommon; item < Ingredient.Max; item++)
            drops.AddItem(item, 1 + 3 * (int)item);
        tables.Initialize(60, isTutorial: false);
        for (var i = 0; i < stoneNum; i++)
        {
            var type = i % 4 == 3 ? PotentialType.SkillLink : PotentialType.Passive;
            tables.stoneCreator.Create(out var stone, out _, out _, out _, out _, 20 + 8 * i, type, isRareDrop: i == 2);
            if (stone != null)
                drops.AddStone(stone, type);
        }
    }

    /// <summary>The waves before the boss fall by themselves.</summary>
    /// <param name="whileMeeting">Called every so often while the boss shows itself.</param>
    public static void MeetBoss(GameHost game, Action? whileMeeting = null) => game.Wait(() =>
    {
        if (Time.frame % 20 == 0 && BattleManager.instance.isShowRunning)
            whileMeeting?.Invoke();
        if (Time.frame % 60 != 0)
            return false;
        if (GameHost.Find("Canvas_window_text(Clone)") != null)
            GameHost.Tap(Screen.size / 2);
        var enemies = BattleManager.instance.enemySpawnObjectManager;
        var bosses = enemies.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.OnlyBoss);
        if (bosses.Count == 0)
            foreach (var enemy in enemies.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All).Where(static enemy => enemy.isActiveInHierarchy))
                enemy.Get<CharacterComponent>().ApplyDamage(int.MaxValue / 2, isTrueDamage: true);
        return bosses.Count > 0 && !BattleManager.instance.isShowRunning && bosses.TrueForAll(static boss => !boss.Get<CharacterComponent>().isUnmet);
    }, "The boss", 300);

    public static void Defeat(string slot) => Member(slot).ApplyDamage(1, isTrueDamage: true);

    public static void Befall(string slot, string condition) =>
        Member(slot).ApplyCondition(Enum.Parse<ConditionID>(condition), 1, isForce: true, null, -1, 0);
}
