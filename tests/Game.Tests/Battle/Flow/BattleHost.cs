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
using Kelvo.UI;
using Time = Engine.Time;

/// <summary>The real game with a team of its own, right before a battle. The lessons are over unless a test says otherwise.</summary>
internal sealed class BattleHost : IDisposable
{
    /// <param name="team">Three of different builds unless a test names others.</param>
    public BattleHost(int level = 10, params MonsterNo[] team) : this(new GameHost()) =>
        SetTeam(level, team.Length > 0 ? team : [MonsterNo.Tassleep, MonsterNo.Grillapir, MonsterNo.Rootunda]);

    /// <summary>With the team that the game finds in its files.</summary>
    public BattleHost(GameHost game)
    {
        this.game = game;
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => CommonUIManager.instance.IsAlive(), "the resources of all scenes");
    }

    public GameHost game { get; }
    public BattleManager battle => BattleManager.instance;
    private static GameData hub => GameData.instance;

    public static void SetTeam(int level, params MonsterNo[] team)
    {
        hub.savedata.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        for (var slot = 0; slot < team.Length; slot++)
        {
            var creature = ParameterCreator.CreateSaveCharacterData(new() { monsterNo = team[slot], level = (ushort)level }, hub.glimbleDataManager)!;
            hub.savedata.battleData.selectFormationData.memberDatas[slot].storageIndex = hub.savedata.characterStorage.Add(creature);
        }
    }

    /// <summary>Opens the battle scene as the map does.</summary>
    public void Start(DungeonID dungeon, int stage, Data.Option option = Data.Option.None)
    {
        BattleEntrance.Enter(dungeon, stage, option);
        game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
    }

    /// <summary>Waits until everybody may fight.</summary>
    public void WaitForFight() => game.Wait(() => battle.IsAlive() && battle.isMainRunning, "the fight");

    public void WaitForEnd(float seconds = 300) => game.Wait(() => battle.isFinished, "the end of the fight", seconds);

    /// <summary>Taps the results away as they come, until the battle is left. The player has read about stones before.</summary>
    public void SkipResult()
    {
        var guides = ResourceManager.instance.LoadAssetBundle<TutorialDataSet>("resident", "TutorialDataSet")!;
        hub.savedata.flagWork.SetFlag(guides.GetData((int)HowToType.SkillStone)!.viewFlagNo);
        game.Wait(static () =>
        {
            if (Time.frame % 30 == 0)
                GameHost.Tap(new(640, 700));
            return SceneChanger.instance.currentScene != ScenePath.BATTLE_NORMAL_00;
        }, "the next scene", seconds: 120);
    }

    public void Dispose() => game.Dispose();
}
