namespace Rehearsal;

using System.Diagnostics;
using System.Globalization;
using Desktop;
using Desktop.Drawing2D;
using Desktop.Drawing3D;
using Desktop.Window;
using Kelvo.Input;
using Kelvo.Tests;
using Kelvo.Tests.Play;
using Pictures;
using Raylib_cs;
using Key = Engine.Key;

/// <summary>A game that has come to its title, and does as it is told, word by word.</summary>
internal sealed class Rehearser : IDisposable
{
    public const string HELP = """
        Rehearsal WORD...: plays the game without drawing, from its title on, and takes pictures. For example:
          Rehearsal team=7,4,25 Dungeon00_00=3 scene=Worldmap free tap="Pins/Clover Coast" wait=1 shot=stages.png
        Before the scene:
          size=1680x720  quality=full  language=Germany
          new                a new game, from its opening on
          save=FILE          a game that tests/Bot has kept
          team=7,4,25        creatures of the team, by species
          tickets=50  battery=0  WORK=n  flag=FLAG  goods=312,313
          stones=30,60       so many, found at that level; at level 30 if it is left out
          rich=4             a camp that has everything, with so many open places
          best=2,95          the team's best result on a stage of the far isles, in seconds
          last=grass1,4,5    the place and stage played last, and the place's progress before that
        Then:
          scene=NAME         goes there
          battle=grass1,0    a stage of a dungeon; battle=extra1,3,8 on its look 8
          boss               goes on to the boss of the stage; from then on everybody fights
          meeting=NAME       the same, with a picture every third of a second while the boss shows itself: NAME-0.png
          lesson             the first battle, as a new player has it
          seq=STEP  calm     a step of the lessons; does what is asked until nothing is
          pupil=900,NAME     plays the lessons and takes a picture, NAME-0001.png, of whatever is new
          fight=grass1,0,NAME,2,1   a whole battle, a picture every 2 s, the team hits once as hard
          fight=extra1,3,NAME,2,1,8   the same in the far isles, on the stage's look 8: two for each place, from 0 on
          hits               tells how every number in a battle comes about
          over               until the battle is over
          found=STONES  down=SLOT  befall=SLOT,STATE
          free               until the player can do something
          type=NAME          into the line for names
          wait=SECONDS  tap=PATH OF AN ELEMENT OR THING  at=X,Y  press=X,Y  move=X,Y  lift  scroll=3  key=Right  hold=Enter  let=Enter
          ways               how many presses of the arrows each button is away from the hand
          texts=WHERE        texts that leave their place or are tiny
          typing             shows the line for names
          book               opens the book of creatures
          measure            milliseconds and bytes that a frame takes without its picture
          rounds=20          camp, map, battle and shop, so often; tells what stays in memory
          pace=ROUNDS        processor time that a frame takes with its picture, beside a bare loop
          -                  takes further words from the standard input, one a line, until it ends
          shot=FILE.png  describe  tree  tree=PATH      all objects, or what hangs below one
        """;

    private readonly GameHost m_game;
    private readonly DrawnGame m_drawn;

    /// <param name="isNewGame">Stops in the opening, not at the title.</param>
    /// <param name="save">The file of a kept game.</param>
    public Rehearser(int width, int height, bool isNewGame, string? save)
    {
        var files = new MemoryFiles();
        if (save != null)
            files.Write(SharedKey.SAVE, File.ReadAllBytes(save));
        m_game = new(files, new SharedKey(), isNewGame);
        Log.written += static (level, line) =>
        {
            if (level != LogLevel.Info || Hit.isLogged)
                Console.WriteLine($"{level}: {line}");
        };
        m_drawn = new(width, height);
        if (isNewGame)
        {
            m_game.WaitForScene(ScenePath.INTRO_INTRO);
            return;
        }
        m_game.WaitForTitle();
        hub.titleLogoController.Destroy();
    }

    private static readonly Desktop.Window.TypingLine s_typing = new();

    public void Do(string word)
    {
        var cut = word.IndexOf('=');
        var (what, value) = cut < 0 ? (word, "") : (word[..cut], word[(cut + 1)..]);
        switch (what)
        {
            case "size" or "new" or "save": break;
            case "quality": m_drawn.scene.quality = Array.Find(Quality.all, quality => quality.name == value) ?? throw new ArgumentException($"There is no quality '{value}'."); break;
            case "language": SetLanguage(Enum.Parse<Language>(value)); break;
            case "team": SetTeam(value.Split(',')); break;
            case "tickets": save.misc.UpdateFsGiftTicket(Number(value)); break;
            case "battery": save.misc.battery = Number(value); break;
            case "flag": save.flagWork.SetFlag(Enum.Parse<Flag>(value)); break;
            case "goods": Array.ForEach(value.Split(','), static goods => save.goods.AddGoods(Number(goods))); break;
            case "stones": PreparedSave.FindStones(save, Number(value.Split(',')[0]), value.Split(',') is [_, var level] ? Number(level) : 30); break;
            case "best": SetBestResult(value.Split(',')); break;
            case "last": SetLastBattle(value.Split(',')); break;
            case "scene": Go(value); break;
            case "battle": EnterBattle(value.Split(',')); break;
            case "lesson":
                save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Seq_0000_Howto_Battle);
                BattleEntrance.Enter(DungeonID.tutorial1, 0, BattleInput.Option.Tutotial);
                m_game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
                break;
            case "rich": Prosper(value == "" ? 0 : Number(value)); break;
            case "calm": Lessons.Finish(m_game); break;
            case "seq": save.flagWork.SetWork(TutorialProgress.UseWork, (int)Enum.Parse<TutorialSeq>(value)); break;
            case "fight":
                PrepareBattle();
                Fights.Play(value, m_game, Draw);
                break;
            case "hits": Kelvo.Battle.Damage.Hit.isLogged = true; break;
            case "ways": Ways.Tell(); break;
            case "texts": Gallery.Texts.Check(value); break;
            case "typing": s_typing.Update(); GameHost.Step(40); break;
            case "pupil": Lessons.Play(m_game, Number(value.Split(',')[0]), value.Split(',')[1], Draw); break;
            case "book": Kelvo.UI.CommonUIManager.instance.StartPrefabMenu(Kelvo.UI.CommonUIManager.PrefabMenuType.Zukan); break;
            case "over": m_game.Wait(static () => BattleManager.instance is { isFinished: true }, "The end of the battle", 300); break;
            case "found": BattleWords.Find(Number(value)); break;
            case "boss": BattleWords.MeetBoss(m_game); break;
            case "meeting":
                var pictures = 0;
                BattleWords.MeetBoss(m_game, () => Draw($"{value}-{pictures++}.png"));
                break;
            case "down": BattleWords.Defeat(value); break;
            case "befall": BattleWords.Befall(value.Split(',')[0], value.Split(',')[1]); break;
            case "free": m_game.Wait(static () => GameQuitManager.instance.isActive, "The player's turn", 60); break;
            case "wait": GameHost.Step((int)(float.Parse(value, CultureInfo.InvariantCulture) * 60)); break;
            case "tap" when GameHost.Find(value) is { transform: not RectTransform } thing:
                GameHost.Tap(Pressables.FindPlace(thing.Get<Collider>()) ?? throw new ArgumentException($"'{value}' is out of sight."));
                break;
            case "tap": m_game.Tap(value); break;
            case "type":
                m_game.Wait(static () => Device.textEntry.current != null, "The line for names");
                Device.textEntry.current!.Write(value);
                Device.textEntry.current.Finish();
                break;
            case "at": GameHost.Tap(Place(value)); break;
            case "press":
                EngineInput.feed.MovePointer(Place(value));
                EngineInput.feed.PressPointer();
                GameHost.Step(3);
                break;
            case "move":
                EngineInput.feed.MovePointer(Place(value));
                GameHost.Step();
                break;
            case "lift":
                EngineInput.feed.ReleasePointer();
                GameHost.Step();
                break;
            case "scroll":
                EngineInput.feed.Scroll(new(0, Number(value)));
                GameHost.Step(2);
                break;
            case "key":
                Do($"hold={value}");
                Do($"let={value}");
                break;
            case "hold":
                EngineInput.feed.KeyDown(Enum.Parse<Key>(value));
                GameHost.Step(3);
                break;
            case "let":
                EngineInput.feed.KeyUp(Enum.Parse<Key>(value));
                GameHost.Step(3);
                break;
            case "shot": Draw(value); break;
            case "measure": Measure(); break;
            case "rounds": MeasureMemory(Number(value)); break;
            case "pace": MeasurePictures(Number(value)); break;
            case "describe": Console.WriteLine(m_game.Describe()); break;
            case "tree" when value == "": Scenes.AllRoots().ToList().ForEach(static root => Console.WriteLine(root.sceneObject.name)); break;
            case "tree": WriteTree(GameHost.Find(value)?.transform ?? throw new ArgumentException($"There is no '{value}'."), 0); break;
            default: save.flagWork.SetWork(Enum.Parse<Work>(what), Number(value)); break;
        }
    }

    private void SetLanguage(Language language)
    {
        hub.language = language;
        var change = StepRunner.Start(messages.SetLanguageCoroutine(language));
        m_game.Wait(() => change.isDone, "The language");
    }

    private static void SetTeam(string[] species)
    {
        for (var slot = 0; slot < species.Length; slot++)
        {
            var spec = new InitialSpec { monsterNo = (MonsterNo)Number(species[slot]), level = 30, rareRandom = InitialSpec.RareColorFalse };
            save.battleData.selectFormationData.memberDatas[slot].storageIndex =
                save.characterStorage.Add(ParameterCreator.CreateSaveCharacterData(spec, hub.glimbleDataManager)!);
        }
    }

    private static void SetBestResult(string[] result)
    {
        var team = save.battleData.selectFormationData.memberDatas.Select(static member => member.isEmpty ? null : save.characterStorage.GetData(member.storageIndex));
        save.battleData.UpdateStageHighScore(Number(result[0]), new() { teamMembers = [.. team], teamPower = 12345, clearSecond = Number(result[1]) });
    }

    private static void SetLastBattle(string[] battle)
    {
        var (last, place) = (save.battleData.challengeDungeon, Enum.Parse<DungeonID>(battle[0]));
        (last.dungeonID, last.stageNum, last.dungeonProgressWork, last.beforeDungeonProgress) = (place, Number(battle[1]), Work.Dungeon00_00 + (int)place, Number(battle[2]));
    }

    private void Go(string name)
    {
        var path = ScenePath.Find(name) ?? throw new ArgumentException($"There is no scene '{name}'.");
        var watch = Stopwatch.StartNew();
        scenes.Next(path, FadeType.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, 0.1f);
        m_game.WaitForScene(path);
        Console.WriteLine($"{name} opened in {watch.Elapsed.TotalSeconds:0.00} s of work");
    }

    /// <summary>A camp that has everything, a half-filled book, and so many open places.</summary>
    private static void Prosper(int places)
    {
        Gallery.Friends.Supply();
        Gallery.Friends.Invite();
        for (var number = 1; number < (int)MonsterNo.Max; number++)
        {
            if (number % 5 != 0)
                save.glimbleMemory.SetWinFlag(number);
            if (number % 3 != 0)
                save.glimbleMemory.AddScoutCount(number);
            if (number % 7 == 0)
                save.glimbleMemory.SetScoutRareFlag(number);
        }
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        for (var place = 0; place < places; place++)
            save.flagWork.SetWork(Work.Dungeon00_00 + place, place == places - 1 ? 3 : GameProgressDefine.ALL_CLEAR_VALUE);
    }

    private void PrepareBattle()
    {
        var loading = StepRunner.Start(resources.LoadStaticResourceCoroutine());
        m_game.Wait(() => loading.isDone, "The resources of all scenes");
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
    }

    private void EnterBattle(string[] stage)
    {
        PrepareBattle();
        BattleEntrance.Enter(Enum.Parse<DungeonID>(stage[0]), Number(stage[1]), look: stage is [_, _, var look] ? Number(look) : 0);
        m_game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
        m_game.Wait(static () => BattleManager.instance is { isMainRunning: true }, "The fight");
    }

    private void Draw(string file)
    {
        // The first time only brings what is seen to the graphics card.
        m_drawn.Draw();
        m_drawn.Draw(() => m_drawn.window.Save(file));
    }

    private void MeasurePictures(int rounds)
    {
        var pace = Pace.Measure(rounds, () =>
        {
            GameHost.Step();
            m_drawn.Draw();
        });
        Console.WriteLine($"{m_drawn.scene.quality.name}: {pace.milliseconds:0.0} ms of all processors, {pace.share:0.00} times a bare loop; {m_drawn.scene.drawnModels} models, {m_drawn.scene.drawnTriangles} triangles");
    }

    /// <summary>Each round ends in the shop, so that all rounds leave the same behind.</summary>
    private void MeasureMemory(int rounds)
    {
        for (var round = 1; round <= rounds; round++)
        {
            Visit("BaseCamp");
            Visit("Worldmap");
            save.misc.battery = save.misc.batteryMax;
            save.battleData.battleBreakData.Clear();
            EnterBattle([nameof(DungeonID.grass1), $"{round % 4}"]);
            Look();
            Visit("FriendlyShop");
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Console.WriteLine($"round {round,2}: {GC.GetTotalMemory(forceFullCollection: true) / 1e6:0.0} MB of objects, {Environment.WorkingSet / 1e6:0} MB in all; " +
                $"on the card {m_drawn.scene.keptMeshes} meshes, {m_drawn.keptPictures} pictures, {m_drawn.scene.keptPictures} views");
        }

        void Visit(string scene)
        {
            Go(scene);
            Look();
        }

        // The graphics card is tidied every now and then.
        void Look()
        {
            for (var frame = 0; frame < 61; frame++)
            {
                GameHost.Step();
                m_drawn.Draw();
            }
        }
    }

    private static void Measure()
    {
        const int FRAMES = 600;
        GameHost.Step(FRAMES);
        var (bytes, watch) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.StartNew());
        GameHost.Step(FRAMES);
        Console.WriteLine($"{watch.Elapsed.TotalMilliseconds / FRAMES:0.000} ms and {(GC.GetAllocatedBytesForCurrentThread() - bytes) / FRAMES} bytes a frame");
    }

    private static void WriteTree(Engine.Transform top, int depth)
    {
        var components = string.Join(", ", top.sceneObject.components.Select(static component => component.GetType().Name));
        Console.WriteLine($"{new string(' ', depth * 2)}{top.sceneObject.name}{(top.sceneObject.isActive ? "" : " (off)")} at {top.position} x {top.lossyScale}: {components}");
        foreach (var child in top.children)
            WriteTree(child, depth + 1);
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    private static Vector2 Place(string text) => text.Split(',') is [var x, var y] ? new(Number(x), Number(y)) : throw new ArgumentException($"'{text}' is no place such as 640,360.");

    public void Dispose()
    {
        m_game.Dispose();
        m_drawn.Dispose();
    }
}
