using Bot;
using Engine;
using Engine.Platform;
using Kelvo.GameSystem;
using Kelvo.Save;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Tests;
using Kelvo.Tests.Story;
using Kelvo.Tutorial;

// Bot trials FOLDER BATTLES LEADS RATE DUNGEONS STAGES, for example "trials out 6 0,5,10 1 cave1,forest2 4": how often teams so many levels ahead win.
if (args[0] == "trials")
{
    Journal.Open(args[1]);
    Style.name = args.Length > 7 ? args[7] : "";
    Trials.Run(args[1], int.Parse(args[2]), [.. args[3].Split(',').Select(int.Parse)], float.Parse(args[4], System.Globalization.CultureInfo.InvariantCulture),
        [.. args[5].Split(',').Select(Enum.Parse<Kelvo.Stage.DungeonID>)], [.. args[6].Split(',').Select(int.Parse)]);
    return 0;
}

// Bot random lessons|anywhere FIRST COUNT [PROCESSES]: games in the hands of a toddler. Tells which ended without a way out or with an error.
if (args[0] == "random")
    return RandomGames.Run(args[1], int.Parse(args[2]), int.Parse(args[3]), args.Length > 4 ? int.Parse(args[4]) : 1);

// Plays on from what the folder holds, or a new game, until its ending or for so many minutes of this machine:
//   dotnet run -c Release --project tests/Bot -- FOLDER SEED [MINUTES [loyal|quitter|hoarder|auto|sense|still|wise|isles]]
// The folder then holds log.txt, battles.csv and the save. The same seed plays the same game.
var (folder, seed, minutes) = (args[0], int.Parse(args[1]), args.Length > 2 ? int.Parse(args[2]) : 30);
Style.name = args.Length > 3 ? args[3] : "";
Journal.Open(folder);
Journal.seed = seed;
var (crashes, restarts) = (0, 0);
while (Journal.watch.Elapsed.TotalMinutes < minutes && crashes < 25)
{
    var hand = default(Hand);
    using var game = new GameHost(new FolderFiles(Path.Combine(folder, "files")), new FileKeyStore(Path.Combine(folder, "keys")), isNewGame: true);
    Rng.Seed(seed + 1000 * restarts++);
    var errors = 0;
    try
    {
        hand = new(game);
        var player = new Player(hand, () =>
        {
            for (; errors < game.errors.Count; errors++)
                Journal.Write("ERROR in the log: " + game.errors[errors]);
        }, goesOn: Style.name == "isles");
        if (player.Play(minutes))
            return 0;
    }
    catch (QuitException)
    {
        Journal.Write("The player has ended the program in the middle of a battle.");
    }
    catch (Exception stop) when (stop is not OutOfMemoryException)
    {
        crashes++;
        Journal.Write($"STOPPED: {stop}");
        for (; errors < game.errors.Count; errors++)
            Journal.Write("ERROR in the log: " + game.errors[errors]);
    }
}
return 1;

/// <summary>How this player differs from others: loyal (no gift guests in the team), quitter (ends the program in battles), hoarder (never makes room), auto (lets the team choose its skills), sense (wise, and uses skills where they pay, steps back from strong ones), still (the same without the steps), wise (takes along whom a place favours).</summary>
internal static class Style
{
    public static string name = "";
    public static bool isLoyal => name == "loyal";
    public static bool isQuitter => name == "quitter";
    public static bool isHoarder => name == "hoarder";
    public static bool isAuto => name == "auto";
    public static bool hasSense => name is "sense" or "still";
    public static bool isWise => name is "wise" or "sense" or "still";
}

internal sealed class QuitException : Exception;

/// <summary>Plays as a sensible player would: one thing after the other.</summary>
internal sealed class Player(Hand hand, Action checkLog, bool goesOn)
{
    private readonly Camp m_camp = new(hand, new(hand));
    private readonly Roster m_roster = new(hand);

    public bool Play(int minutes)
    {
        hand.game.Wait(static () => SceneChanger.instance?.currentScene is ScenePath.INTRO_INTRO or ScenePath.TITLE_TITLE, "The first scene", 60);
        if (Hand.scene == ScenePath.TITLE_TITLE)
        {
            hand.game.Wait(static () => GameHost.Find("Canvas_title(Clone)/TapToStart") != null, "The invitation to tap");
            GameHost.Tap(new(640, 300));
            GameHost.Step(120);
        }
        var expedition = new Expedition(hand, m_camp);
        if (TutorialProgress.IsFinished())
        {
            for (var i = 0; i < 200 && Hand.scene == ScenePath.TITLE_TITLE; i++)
            {
                GameHost.Step(10);
                // A battle that was left: the player goes on with it.
                if (Hand.Answers("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"))
                {
                    Journal.Write("The title asks whether the battle goes on.");
                    GameHost.Step(30);
                    GameHost.Tap(Hand.Middle("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"));
                }
            }
            if (Hand.scene == ScenePath.BATTLE_NORMAL_00 && GameData.instance.battleData is { } again)
                expedition.RunBattle(new(again.challengeDungeon, again.challengeStage, again.stageSettingData?.stageLevel ?? 0, 0, false));
        }
        Learn();
        var (practice, round) = (0, 0);
        while (Journal.watch.Elapsed.TotalMinutes < minutes)
        {
            checkLog();
            if (Hand.save.flagWork.CheckFlag(Flag.Ending) || Hand.scene is ScenePath.DEMO_DEMOLASTBOSSESCAPE or ScenePath.STAFFROLL_STAFFROLL)
            {
                SeeTheEnding();
                Journal.Write("The ending has been seen.");
                if (!goesOn)
                    return true;
                hand.game.Wait(static () => GameHost.Find("Canvas_title(Clone)/TapToStart") != null, "The invitation to tap", 60);
                GameHost.Tap(new(640, 300));
                GameHost.Step(120);
            }
            m_camp.LookAfter();
            if (round % 4 == 0)
            {
                m_camp.CollectAwards();
                m_camp.Shop();
                m_camp.LookAfter();
                m_camp.PutUpGoods();
            }
            if (round % 8 == 7 && Hand.save.characterStorage.GetDataCount() >= 16)
                m_roster.Train(m_camp);
            m_roster.ChooseTeam(m_camp);
            if (round % 4 == 0 || practice > 0 && round % 2 == 0)
                m_roster.WearBestStones(m_camp);
            round++;

            var open = Expedition.GetOpenStages();
            var news = open.Where(static stage => stage.isNew).OrderBy(static stage => stage.level).ToList();
            if (news.Count == 0)
            {
                Journal.Write("There is no new stage.");
                return true;
            }
            var target = news[0];
            // Lost twice: another place, or an earlier stage three times.
            if (practice == 0 && Expedition.losses.GetValueOrDefault((target.dungeon, target.stage)) is >= 2)
            {
                practice = 3;
                Expedition.losses[(target.dungeon, target.stage)] = 1;
            }
            if (practice > 0)
            {
                practice--;
                target = open.Where(stage => stage.level < news[0].level && Expedition.losses.GetValueOrDefault((stage.dungeon, stage.stage)) == 0).OrderByDescending(static stage => stage.level).FirstOrDefault(target);
            }
            if (Style.isWise && target.isNew && (target.stage == 4 || Expedition.losses.GetValueOrDefault((target.dungeon, target.stage)) > 0))
            {
                var before = string.Join(' ', Roster.members);
                m_roster.ChooseTeam(m_camp, Kelvo.ResourceManager.instance.LoadAssetBundle<Kelvo.Stage.DungeonDataSet>("datas_stage", "DungeonDataSet")!.GetData((int)target.dungeon));
                if (before != string.Join(' ', Roster.members))
                    m_roster.WearBestStones(m_camp);
            }
            expedition.Fight(target);
        }
        return false;
    }

    /// <summary>Who stands where, and goes for whom.</summary>
    private static string DescribeFight() => Kelvo.Battle.BattleManager.instance is not { isFinished: false } ? "" : string.Join('\n', Scenes.AllRoots()
        .SelectMany(static root => root.sceneObject.FindAll<Kelvo.Battle.Character.CharacterComponent>()).Where(static body => body.sceneObject.isActiveInHierarchy)
        .Select(static body => $"{body.sceneObject.id} {body.sceneObject.name} at {body.transform.position:0.0}, {(body.isAlive ? "stands" : "is down")}, {(body.isActive ? "awake" : "waits")}, goes for {body.status.targetGameObjectID}, {body.status.actionState}, way {body.navMeshAgent.hasPath} {body.navMeshAgent.pathStatus} {body.navMeshAgent.remainingDistance:0.0} to {body.navMeshAgent.destination:0.0}{(body.navMeshAgent.isStopped ? ", held" : "")}{(body.isIgnoreTargetting ? ", ignores all" : "")}")
        .Append($"The team at {Kelvo.Battle.BattleManager.instance.formationManager.transform.position:0.0}, way {Kelvo.Battle.BattleManager.instance.formationManager.navMeshAgent.hasPath} to {Kelvo.Battle.BattleManager.instance.formationManager.navMeshAgent.destination:0.0}"));

    /// <summary>Everything up to the end of the first lessons.</summary>
    private void Learn()
    {
        var step = (TutorialSeq)(-1);
        var isChosen = false;
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            if (TutorialProgress.GetNow() != step)
            {
                step = TutorialProgress.GetNow();
                turn = 0;
                Journal.Write($"Lesson {step}");
                checkLog();
            }
            if (turn > 900)
                throw new TimeoutException($"The lessons end at {step}.\n{hand.game.Describe()}{DescribeFight()}");
            const string QUESTION = "Canvas_window_opening_2button(Clone)/Window/Buttons/";
            if (Hand.isSceneReady && GameHost.Find(QUESTION + "Left") != null && !isChosen)
            {
                hand.Press(QUESTION + "Right", dismisses: false); // a tap that was meant for the story has hit somebody
                GameHost.Step(60);
            }
            else if (Hand.isSceneReady && GameHost.Find("SelectGlimbleSequence(Clone)/Prompt") != null && !isChosen)
            {
                // Another first friend in each game.
                GameHost.Step(90);
                var friends = Scenes.AllRoots().Select(static root => root.sceneObject.Find<Kelvo.Intro.IntroCharacter>()).OfType<Kelvo.Intro.IntroCharacter>().ToList();
                var wanted = friends[Journal.seed % friends.Count];
                GameHost.Tap(Hand.Seen(wanted));
                hand.Until(static () => GameHost.Find(QUESTION + "Left") != null, "The question whether it is to come along", dismisses: false);
                Journal.Write($"Chooses {(Kelvo.Glimble.MonsterNo)wanted.characterData.monsterNo}");
                isChosen = true;
            }
            else
                Pupil.DoWhatIsAsked(hand.game);
        }
        Journal.Write($"The lessons are over. Team {Roster.teamText}; {Camp.Stock()}");
    }

    private bool SeeTheEnding()
    {
        var (last, start) = ("", Journal.played);
        while ((Journal.played - start).TotalSeconds < 900)
        {
            if (Hand.scene != last)
            {
                last = Hand.scene;
                Journal.Write($"Ending: {last}");
                checkLog();
                if (last == ScenePath.TITLE_TITLE)
                    return !Hand.save.flagWork.CheckFlag(Flag.Ending);
            }
            GameHost.Step(30);
            if (Hand.isSceneReady)
                GameHost.Tap(new(640, 360));
        }
        throw new TimeoutException($"The ending does not end: {last}.\n{hand.game.Describe()}");
    }
}
