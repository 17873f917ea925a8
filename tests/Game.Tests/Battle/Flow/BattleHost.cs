namespace Kelvo.Battle;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Save;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Stage;
using Kelvo.Tests;
using Kelvo.Tutorial;

/// <summary>The real game with a team of its own, right before a battle. The lessons are over unless a test says otherwise.</summary>
internal sealed class BattleHost : IDisposable
{
    public BattleHost(int level = 10, params MonsterNo[] team)
    {
        game = new();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        var isLoaded = false;
        StepRunner.Start(ResourceManager.instance.LoadStaticResourceCoroutine(() => isLoaded = true));
        game.Wait(() => isLoaded, "the resources of all scenes");
        hub.savedata.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        MonsterNo[] members = team.Length > 0 ? team : [MonsterNo.Tassleep, MonsterNo.Grillapir, MonsterNo.Rootunda];
        for (var i = 0; i < members.Length; i++)
            AddMember(i, members[i], level);
    }

    public GameHost game { get; }
    public BattleManager battle => BattleManager.instance;
    private static GameData hub => GameData.instance;

    /// <summary>Opens the battle scene as the map does.</summary>
    public void Start(DungeonID dungeon, int stage, Data.Option option = Data.Option.None)
    {
        BattleEntrance.Enter(dungeon, stage, option);
        game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
    }

    public void Dispose() => game.Dispose();

    private static void AddMember(int slot, MonsterNo species, int level)
    {
        var creature = ParameterCreator.CreateSaveCharacterData(new() { monsterNo = species, level = (ushort)level }, hub.glimbleDataManager)!;
        hub.savedata.battleData.selectFormationData.memberDatas[slot].storageIndex = hub.savedata.characterStorage.Add(creature);
    }
}
