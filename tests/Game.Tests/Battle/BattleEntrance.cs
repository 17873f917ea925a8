namespace Kelvo.Tests;

using Option = Kelvo.Battle.Data.Option;

/// <summary>The way into a battle without the map.</summary>
internal static class BattleEntrance
{
    /// <summary>Has the battle prepared and its scene loaded next.</summary>
    /// <param name="stage">^1 for the last one, where the boss waits.</param>
    /// <param name="look">Which of the stage's rows: those of the far isles look like other places.</param>
    public static void Enter(DungeonID dungeon, Index stage, Option option = Option.None, int look = 0)
    {
        var stages = resources.LoadAssetBundle<StageSettingDataSet>("datas_stage", "StageSettingDataSet")!;
        var dungeons = resources.LoadAssetBundle<DungeonDataSet>("datas_stage", "DungeonDataSet")!;
        var stageNum = stages.GetStageNum(dungeon);
        var setting = stages.m_datas.Where(row => row.dungeonID == dungeon).GroupBy(static row => row.stageLevel).ElementAt(stage).ElementAt(look);
        hub.battleData.Initialize(new()
        {
            stageSettingData = setting,
            dungeonData = dungeons.GetData((int)dungeon),
            stageProgressWork = Work.Dungeon00_00 + (int)dungeon,
            stageNum = stageNum,
            challengeDungeon = dungeon,
            challengeStage = stage.GetOffset(stageNum),
            prevLocalID = setting.localID,
            option = option,
        });
        scenes.Next(ScenePath.BATTLE_NORMAL_00);
    }
}
