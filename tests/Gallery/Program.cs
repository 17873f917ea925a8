using Desktop.Drawing2D;
using Desktop.Drawing3D;
using Desktop.Window;
using Gallery;
using Raylib_cs;

const string HELP = """
    Gallery FOLDER [LANGUAGE...] [PAGE...] [WIDTHxHEIGHT]
    Draws the interface into pictures in the folder, page by page: all pages in English unless told otherwise. With the word
    "texts" it draws nothing, but lists texts that leave their place or are tiny.
    Gallery FOLDER [LANGUAGE] TOUR [WIDTHxHEIGHT]
    Plays a part of the game and takes pictures on the way.
    """;
if (args.Length == 0)
{
    Console.WriteLine($"{HELP}\nLanguages: {string.Join(' ', Enum.GetNames<Language>().Skip(1))}\nPages: {string.Join(' ', Exhibition.pages.Keys)}\nTours: {string.Join(' ', Tour.all.Keys)}");
    return 1;
}
var folder = Directory.CreateDirectory(args[0]).FullName;
var languages = args.Skip(1).Where(word => Enum.TryParse<Language>(word, ignoreCase: true, out _)).Select(word => Enum.Parse<Language>(word, ignoreCase: true)).ToList();
var pages = args.Skip(1).Where(Exhibition.pages.ContainsKey).ToList();
var size = args.Skip(1).Select(word => word.Split('x')).Where(parts => parts.Length == 2 && parts.All(part => int.TryParse(part, out _))).Select(parts => parts.Select(int.Parse).ToArray()).FirstOrDefault([1280, 720]);

using var session = Session.Begin();
Log.written += static (level, line) =>
{
    if (level != LogLevel.Info)
        Console.WriteLine($"{level}: {line}");
};
using var window = new GameWindow("Gallery", size[0], size[1], isFullScreen: false, isRehearsed: true);
Picture.areShown = true;
var scene = new SceneRenderer();
var canvas = new CanvasRenderer(texture => scene.TextureOf((RenderTexture)texture));
var list = new DrawList();
var isReading = args.Contains("texts");
var exhibition = new Exhibition(Frame, isReading);
if (args.FirstOrDefault(Tour.all.ContainsKey) is { } tour)
{
    var spoken = languages.FirstOrDefault(Language.English);
    exhibition.Speak(spoken);
    Tour.all[tour](new(exhibition, name => Show(name, spoken)));
    return 0;
}
foreach (var language in languages.DefaultIfEmpty(Language.English))
    foreach (var page in pages.Count > 0 ? pages : [.. Exhibition.pages.Keys])
    {
        exhibition.Show(page, language);
        Show(page, language);
    }
return 0;

void Show(string name, Language language)
{
    if (isReading)
        Texts.Check($"{name} {language}");
    else
        Frame(() => window.Save(Path.Combine(folder, $"{name}-{language.ToString().ToLowerInvariant()}.png")));
}

void Frame(Action? whenDrawn)
{
    Background.WaitForAll();
    window.Update();
    GameLoop.Step(1f / 60);
    if (whenDrawn == null)
        return;
    Raylib.BeginDrawing();
    Raylib.ClearBackground(Raylib_cs.Color.Black);
    scene.Draw();
    list.Clear();
    CanvasSystem.Draw(list);
    canvas.Draw(list);
    whenDrawn();
    Raylib.EndDrawing();
}
