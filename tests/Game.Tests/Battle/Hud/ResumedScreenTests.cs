/*
 * Saves a battle midway and checks that the screen shows the same state once the battle is taken
 * up again. Each test runs two hosts one after the other on the same MemoryFiles and
 * MemoryKeyStore, which carry the state from one to the other. The save runs over frames, so it
 * has to be done before the first host is disposed. The second host sets no team: its members come
 * from what was stored.
 */
namespace Kelvo.Battle.UI;

using Kelvo.Tests;
using Xunit;

public sealed class ResumedScreenTests
{
    [Fact]
    public void BattleThatGoesOnLooksAsItDid()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            BattleHost.SetTeam(30, MonsterNo.Tassleep, MonsterNo.Rootunda);
            host.Start(DungeonID.forest1, 3);
            host.WaitForFight();
            // The second member has to be down at the save, as the resumed screen must show the
            // revival icon on its button.
            host.battle.formationManager.members[1].characterComponent.ApplyDamage(1, isTrueDamage: true);
            GameHost.Step(300);
            hub.battleData.dropStore.AddItem(Ingredient.RedCommon, 7);
            var stored = StepRunner.Start(host.battle.SerializeAndSaveBreakData());
            host.game.Wait(() => stored.isDone, "the save");
        }

        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            host.Start(DungeonID.forest1, 3);
            host.WaitForFight();
            Assert.Equal("7", GameHost.Find("Hud/Bag/Plate/Item/Count")!.Get<Text>().text);
            // Only two members were set, so Second is the last button to be found.
            var fallen = GameHost.Find("Hud/Buttons/Members/Second")!;
            Assert.True(fallen.GetInChildren<SkillIconButton>().isIconRevival);
            Assert.All(fallen.FindAll<SkillButton>(), static skill => Assert.True(skill.isIconCharge));
            Assert.Null(GameHost.Find("Hud/Buttons/Members/Third")); // nobody
        }
    }

    [Fact]
    public void WhoWasAboutToComeBackHasItsSkills()
    {
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            BattleHost.SetTeam(30, MonsterNo.Tassleep, MonsterNo.Rootunda);
            host.Start(DungeonID.forest1, 3, BattleInput.Option.NotDead); // the others stand
            host.WaitForFight();
            host.battle.formationManager.members[1].parameter.calc.hp = 0;
            host.battle.formationManager.members[1].characterComponent.ApplyDeath();
            // The save must fall between death and return. Waiting for IsRevival makes sure that
            // the return has begun, while the member does not stand yet.
            host.game.Wait(() => host.battle.formationManager.members[1].characterComponent.entry.IsRevival(), "its return", 60);
            var stored = StepRunner.Start(host.battle.SerializeAndSaveBreakData());
            host.game.Wait(() => stored.isDone, "the save");
        }

        using (var host = new BattleHost(new GameHost(files, keys)))
        {
            host.Start(DungeonID.forest1, 3, BattleInput.Option.NotDead); // the others stand
            host.WaitForFight();
            // The return that the first host had begun has to come to its end here, without a new
            // death or command.
            host.game.Wait(() => host.battle.formationManager.members[1].characterComponent.isAlive, "its return", 60);
            GameHost.Step(30);
            var member = GameHost.Find("Hud/Buttons/Members/Second")!;
            Assert.False(member.GetInChildren<SkillIconButton>().isIconRevival);
            Assert.All(member.FindAll<SkillButton>().Where(static skill => skill.sceneObject.isActive), static skill => Assert.True(skill is { isActive: true, isIconCharge: false }));
        }
    }
}
