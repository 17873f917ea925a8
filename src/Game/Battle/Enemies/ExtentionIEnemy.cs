namespace Kelvo.Battle.Character;

public static class ExtentionIEnemy
{
    /// <summary>
    /// What an enemy leaves behind, one entry for each thing. A stage has only so many stones; the last one is kept for the last
    /// boss.
    /// </summary>
    /// <param name="isDropFix">All of it is of the given group.</param>
    /// <param name="isForceDropStone">A stone is among it, if the stage still has one.</param>
    /// <param name="isLastDrop">It may take the last stone.</param>
    public static List<Group> LotteryDrops(
        this IEnemy enemy, BattleInput battle, Loot dropType, bool isDropFix, Group fixDropGroup, bool isForceDropStone, bool isLastDrop)
    {
        var data = battle.dropProbDataSet.GetData(dropType);
        var stonesForIt = battle.stageData.dropStoneMax - (isLastDrop ? 0 : 1);
        var drops = new List<Group>(data.lotteryNum);
        var stoneHitNum = 0;
        GameRandom.InitSeed(enemy.dropSeedForEnemy);
        for (var i = 0; i < data.lotteryNum; i++)
        {
            var isHit = DropLottery.LotteryEnemy(data);
            if (!isHit && !isForceDropStone)
                continue;
            var group = isDropFix ? fixDropGroup
                : battle.stoneDropNum >= stonesForIt ? Group.Item
                : isForceDropStone ? Group.Stone
                : DropLottery.LotteryObjectType(data, stoneHitNum);
            if (group == Group.Stone)
            {
                stoneHitNum++;
                battle.IncrementStoneDropNum();
                isForceDropStone &= isDropFix;
            }
            drops.Add(group);
        }
        GameRandom.ReturnState();
        return drops;
    }
}
