namespace Kelvo.Save;

/// <summary>The battle started last.</summary>
public sealed class ChallengeDungeon
{
    [Key(0)] public DungeonID dungeonID { get; set; }
    [Key(1)] public int stageNum { get; set; } // the stage that was played, from 0
    [Key(2)] public Work dungeonProgressWork { get; set; }
    [Key(3)] public int beforeDungeonProgress { get; set; } // what that work held when the battle started
    [Key(4)] public int stageMax { get; set; }
    [Key(5)] public int localID { get; set; } // the number of the stage that was played, within its dungeon
    [Key(6)] public int dungeonHighScoreKey { get; set; } // -1: no best result is kept

    public void Format()
    {
        dungeonID = default;
        stageNum = 0;
        dungeonProgressWork = Work.Dungeon00_00;
        beforeDungeonProgress = 1;
    }

    public void Update(BattleInput battleData, int beforeDungeonProgress)
    {
        dungeonID = battleData.challengeDungeon;
        stageNum = battleData.challengeStage;
        dungeonProgressWork = battleData.stageProgressWork;
        this.beforeDungeonProgress = beforeDungeonProgress;
        stageMax = battleData.stageNum;
        localID = battleData.prevLocalID;
        dungeonHighScoreKey = battleData.dungeonHighScoreKey;
    }
}
