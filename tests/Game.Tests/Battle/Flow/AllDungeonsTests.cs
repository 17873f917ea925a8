namespace Kelvo.Battle;

using Xunit;

public class AllDungeonsTests
{
    /// <summary>A strong team that uses its skills by itself goes through the last stage of each dungeon, one after the other.</summary>
    [Fact]
    public void EveryDungeonCanBePlayedToItsEnd()
    {
        using var host = new BattleHost(level: 100);
        var stages = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet");
        save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        foreach (var dungeon in stages.m_datas.Select(static row => row.dungeonID).Distinct())
        {
            host.Start(dungeon, stages.GetStageLevelList(dungeon).Count - 1, BattleInput.Option.NotDead);
            host.WaitForFight();
            // Stones that nobody has: it is about the ways through, not about the strength that they take.
            foreach (var member in host.battle.formationManager.members)
                member.parameter.max.attack = member.parameter.calc.attack *= 8;
            host.WaitForEnd();
            Assert.True(host.battle.finishState == BattleManager.FinishState.Clear, $"{dungeon}: {host.battle.finishState}");
            host.SkipResult();
            Assert.False(save.battleData.battleBreakData.isExist);
            // The scene that follows loads this and that; no player leaves it so soon.
            Tests.GameHost.Step(120);
        }
        Assert.Equal("", string.Join("\n", host.game.errors.Distinct()));
    }
}
