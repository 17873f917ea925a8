namespace Kelvo.Tests;

using Kelvo.GameSystem;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Stage;
using Option = Kelvo.Battle.Data.Option;

/// <summary>The way into a battle without the map.</summary>
internal static class BattleEntrance
{
    /// <summary>Has the battle prepared and its scene loaded next.</summary>
    public static void Enter(DungeonID dungeon, int stage, Option option = Option.None)
    {
        var stages = ResourceManager.instance.LoadAssetBundle<StageSettingDataSet>("datas_stage", "StageSettingDataSet")!;
        var dungeons = ResourceManager.instance.LoadAssetBundle<DungeonDataSet>("datas_stage", "DungeonDataSet")!;
        var setting = stages.m_datas.Where(row => row.dungeonID == dungeon).DistinctBy(static row => row.stageLevel).ElementAt(stage);
        GameData.instance.battleData.Initialize(new()
        {
            stageSettingData = setting,
            dungeonData = dungeons.GetData((int)dungeon),
            stageProgressWork = Work.Dungeon00_00 + (int)dungeon,
            stageNum = stages.GetStageLevelList(dungeon).Count,
            challengeDungeon = dungeon,
            challengeStage = stage,
            prevLocalID = setting.localID,
            option = option,
        });
        SceneChanger.instance.Next(ScenePath.BATTLE_NORMAL_00);
    }
}
