using Kelvo.Tests;
using Listening;
using Raylib_cs;

const string HELP = """
    Listening ...: hears the game without a sound device, as its speakers would play it, and measures that.
      camp 600 [NAME]                   so many seconds at the camp; NAME.wav and NAME.png keep what was heard
      title 60 [NAME]
      fights 600 grass1,0 cave1,4 [NAME]  these battles by turns, fought by the team alone
      clips [WORD ...]                  every clip whose name begins so: how loud it is in the game, and how large
      picture NAME CLIP ...             what clips look like: low tones below, time from left to right
    """;

Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
using var session = Session.Begin();
switch (args)
{
    case ["camp", var seconds]:
        Camp(float.Parse(seconds), null);
        break;
    case ["camp", var seconds, var name]:
        Camp(float.Parse(seconds), name);
        break;
    case ["title", var seconds, .. var name]:
        using (var game = new GameHost())
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            Hear(game, name.FirstOrDefault(), () => GameHost.Step((int)(float.Parse(seconds) * 60)));
        }
        break;
    case ["fights", var seconds, .. var words]:
        Fight(float.Parse(seconds), [.. words.Where(static word => word.Contains(','))], words.FirstOrDefault(static word => !word.Contains(',')));
        break;
    case ["clips", .. var words]:
        Clips.Print(words);
        break;
    case ["picture", var name, .. var clips]:
        Spectrum.Draw([.. clips.Select(static clip => Clips.Find(clip).sound)], name + ".png");
        break;
    default:
        Console.WriteLine(HELP);
        return 1;
}
return 0;

static void Hear(GameHost game, string? name, Action play)
{
    var tape = new Tape();
    tape.Listen();
    play();
    tape.Print();
    game.errors.ForEach(Console.WriteLine);
    if (name != null)
        tape.Keep(name);
}

static void Camp(float seconds, string? name)
{
    using var host = new BattleHost();
    SceneChanger.instance.Next(ScenePath.Find("Basecamp")!);
    host.game.WaitForScene(ScenePath.Find("Basecamp")!);
    Hear(host.game, name, () => GameHost.Step((int)(seconds * 60)));
}

static void Fight(float seconds, string[] battles, string? name)
{
    using var host = new BattleHost(level: 30);
    GameData.instance.savedata.flagWork.SetFlag(Flag.Battle_AutoSkill);
    Hear(host.game, name, () =>
    {
        var start = Time.frame;
        for (var next = 0; Time.frame - start < seconds * 60; next++)
        {
            var place = battles[next % battles.Length].Split(',');
            host.Start(Enum.Parse<DungeonID>(place[0]), int.Parse(place[1]), Data.Option.NotDead);
            host.WaitForFight();
            host.WaitForEnd();
            host.SkipResult();
        }
    });
}
