namespace Kelvo.Battle;

using Kelvo.Tests;

/// <summary>The real game with a team of its own, right before a battle. The lessons are over unless a test says otherwise.</summary>
internal sealed class BattleHost : IDisposable
{
    private const string GUIDE = "Canvas_windowgeneral_asobikata(Clone)", NEWS = "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right";

    /// <param name="team">Three of different builds unless a test names others.</param>
    public BattleHost(int level = 10, params MonsterNo[] team) : this(new GameHost()) =>
        SetTeam(level, team.Length > 0 ? team : [MonsterNo.Tassleep, MonsterNo.Grillapir, MonsterNo.Rootunda]);

    /// <summary>With the team that the game finds in its files.</summary>
    /// <param name="isInBattle">The game has come to a battle by itself.</param>
    public BattleHost(GameHost game, bool isInBattle = false)
    {
        this.game = game;
        game.WaitForScene(isInBattle ? ScenePath.BATTLE_NORMAL_00 : ScenePath.TITLE_TITLE);
        game.Wait(static () => hud.IsAlive(), "the resources of all scenes");
    }

    public GameHost game { get; }
    public BattleManager battle => BattleManager.instance;

    public static void SetTeam(int level, params MonsterNo[] team)
    {
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        for (var slot = 0; slot < team.Length; slot++)
        {
            var creature = ParameterCreator.CreateSaveCharacterData(new() { monsterNo = team[slot], level = (ushort)level }, hub.glimbleDataManager)!;
            save.battleData.selectFormationData.memberDatas[slot].storageIndex = save.characterStorage.Add(creature);
        }
    }

    /// <summary>Opens the battle scene as the map does.</summary>
    /// <param name="stage">^1 for the last one, where the boss waits.</param>
    public void Start(DungeonID dungeon, Index stage, BattleInput.Option option = BattleInput.Option.None)
    {
        BattleEntrance.Enter(dungeon, stage, option);
        game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
    }

    /// <summary>Waits until everybody may fight.</summary>
    public void WaitForFight() => game.Wait(() => battle.IsAlive() && battle.isMainRunning, "the fight");

    /// <summary>Taps through the story that some bosses tell.</summary>
    public void WaitForEnd(float seconds = 300) => game.Wait(() =>
    {
        if (Engine.Time.frame % 30 == 0 && GameHost.Find("Canvas_window_text(Clone)") != null)
            GameHost.Tap(new(640, 360));
        return battle.isFinished;
    }, "the end of the fight", seconds);

    /// <summary>Taps through all that is shown after the fight, until another scene is there.</summary>
    public void SkipResult() => SkipResult(static () => scenes.currentScene != ScenePath.BATTLE_NORMAL_00);

    public void SkipResult(Func<bool> isEnough)
    {
        for (var frame = 1; !isEnough(); frame++)
        {
            GameHost.Step();
            if (frame % 60 != 0)
                continue;
            if (frame > 60 * 60)
                throw new TimeoutException($"The battle does not end.\n{game.Describe()}");
            if (GameHost.Find(GUIDE) != null)
                ReadGuide();
            else if (GameHost.Find(NEWS) != null) // somebody has grown up
                game.Tap(NEWS);
            else
                GameHost.Tap(Screen.size / 2);
        }
    }

    /// <summary>Turns to the last page of a guide and closes it.</summary>
    public void ReadGuide()
    {
        game.Wait(static () => GameHost.Find(GUIDE) != null, "a guide", 120);
        GameHost.Step(60);
        while (GameHost.Find($"{GUIDE}/Window/Buttons/Close") == null)
        {
            game.Tap($"{GUIDE}/Window/Body/Right");
            GameHost.Step(60);
        }
        game.Tap($"{GUIDE}/Window/Buttons/Close");
        GameHost.Step(60);
    }

    public void Dispose() => game.Dispose();
}
