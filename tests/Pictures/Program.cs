using System.Diagnostics;
using Desktop.Drawing2D;
using Desktop.Drawing3D;
using Desktop.Window;
using Pictures;
using Raylib_cs;

// shots FOLDER [PLACE] | menu FILE | canvas FOLDER | effects FOLDER [NAME...] | skills FOLDER [NAME...] | areas [NAME...] | bench [SECONDS [PLACE]] | cost [SECONDS [PLACE]] | bare [SECONDS [PLACE]]
using var session = Session.Begin();
Log.written += static (level, line) => Console.WriteLine($"{level}: {line}");
using var window = new GameWindow("Pictures", 1280, 720, isFullScreen: false, isRehearsed: true);
var renderer = new SceneRenderer();
if (args is not ["effects" or "skills" or "areas", ..])
    Places.Show(args.Length > 2 ? args[2] : "grass1");

void Frame(Action? then = null)
{
    GameLoop.Step(1f / 60);
    Raylib.BeginDrawing();
    Raylib.ClearBackground(Raylib_cs.Color.Black);
    renderer.Draw();
    then?.Invoke();
    Raylib.EndDrawing();
}

if (args is ["canvas", var pictures])
{
    Directory.CreateDirectory(pictures);
    var canvas = new CanvasRenderer(texture => renderer.TextureOf((RenderTexture)texture));
    var list = new DrawList();
    foreach (var (name, frames) in new Interface().Use())
        for (var i = 1; i <= frames; i++)
        {
            var isLast = i == frames;
            Frame(() =>
            {
                CanvasSystem.Draw(list);
                canvas.Draw(list);
                if (isLast && name != "")
                    window.Save(Path.Combine(pictures, name + ".png"));
            });
        }
    return;
}

if (args is ["menu", var file])
{
    // Creatures as menus show them: each on a little stage of its own, with a clear ground.
    var views = Places.Menu();
    for (var i = 0; i < 5; i++)
        Frame();
    Frame(() =>
    {
        Raylib.ClearBackground(new(176, 150, 214, 255));
        for (var i = 0; i < views.Length; i++)
        {
            var texture = new Texture2D { Id = renderer.TextureOf(views[i]), Width = views[i].width, Height = views[i].height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 };
            Raylib.DrawTexture(texture, i * 420, 100, Raylib_cs.Color.White);
        }
        window.Save(file);
    });
    return;
}

if (args is ["effects", var effects, .. var wanted])
{
    Directory.CreateDirectory(effects);
    renderer.quality = Quality.medium;
    foreach (var name in new Effects().Play(wanted))
        Frame(() =>
        {
            if (name != "")
                window.Save(Path.Combine(effects, name + ".png"));
        });
    return;
}

if (args is ["areas", .. var measured])
{
    var areas = new HitAreas();
    var all = new Skills();
    foreach (var _ in all.Play(measured))
    {
        GameLoop.Step(1f / 60);
        areas.Look(all.running);
        if (all.target is { } target && target.sceneObject.IsAlive())
            areas.Watch(all.running, target);
    }
    foreach (var line in areas.TellHidden().Concat(areas.Tell()))
        Console.WriteLine(line);
    return;
}

if (args is ["skills", var skills, .. var names])
{
    Directory.CreateDirectory(skills);
    renderer.quality = Quality.medium;
    foreach (var name in new Skills().Play(names))
        if (name == "")
            GameLoop.Step(1f / 60);
        else
            Frame(() => window.Save(Path.Combine(skills, name + ".png")));
    return;
}

if (args is ["shots", var folder, ..])
{
    Directory.CreateDirectory(folder);
    foreach (var quality in Quality.all)
    {
        renderer.quality = quality;
        for (var i = 0; i < 20; i++)
            Frame();
        Frame(() => window.Save(Path.Combine(folder, quality.name + ".png")));
        Console.WriteLine($"{quality.name}: {renderer.drawnModels} models, {renderer.drawnTriangles} triangles");
    }
    return;
}

var seconds = args.Length > 1 ? int.Parse(args[1]) : 3;
if (args is ["cost", ..])
{
    // One part of the scene is left out at a time.
    var models = ModelRenderer.active.ToArray();
    renderer.quality = Quality.low;
    Measure("everything");
    Leave("land", model => model.surface == ModelSurface.Land);
    Leave("water", model => model.surface == ModelSurface.Water);
    Leave("grass and flowers", model => model.surface == ModelSurface.Grass);
    Leave("creatures", model => model.hasOutline);
    Leave("things", model => model.surface == ModelSurface.Solid && !model.hasOutline);
    Leave("everything", _ => true);
    renderer.quality = Quality.least;
    Measure("everything, least quality");

    void Leave(string name, Predicate<ModelRenderer> isLeft)
    {
        var left = Array.FindAll(models, isLeft);
        foreach (var model in left)
            model.isEnabled = false;
        Measure("without " + name);
        foreach (var model in left)
            model.isEnabled = true;
    }
}
else if (args is ["bare", ..])
{
    // Beside the library alone with the same triangles. Both take turns, so that other work on the machine slows both.
    foreach (var quality in Quality.all)
    {
        renderer.quality = quality;
        for (var i = 0; i < 10; i++)
            Frame();
        using var bare = new BareLoop(renderer.drawnTriangles);
        List<double> ours = [], theirs = [];
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds;)
        {
            ours.Add(Time(() => Frame()));
            theirs.Add(Time(bare.Frame));
        }
        ours.Sort();
        theirs.Sort();
        var (game, limit) = (ours[ours.Count / 2], theirs[theirs.Count / 2]);
        Console.WriteLine($"{quality.name,-8} {game,6:0.0} ms, bare loop {limit,6:0.0} ms: {game / limit:0.00} times, {renderer.drawnTriangles} triangles");
    }

    static double Time(Action frame)
    {
        var start = Stopwatch.GetTimestamp();
        frame();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
else
    foreach (var quality in Quality.all)
    {
        renderer.quality = quality;
        Measure(quality.name);
    }

void Measure(string name)
{
    for (var i = 0; i < 10; i++)
        Frame();
    var times = new List<double>();
    var watch = Stopwatch.StartNew();
    var busy = Process.GetCurrentProcess().TotalProcessorTime;
    while (watch.Elapsed.TotalSeconds < seconds)
    {
        var begin = watch.Elapsed.TotalMilliseconds;
        Frame();
        times.Add(watch.Elapsed.TotalMilliseconds - begin);
    }
    busy = Process.GetCurrentProcess().TotalProcessorTime - busy;
    times.Sort();
    Console.WriteLine($"{name,-26} {times[times.Count / 2],6:0.0} ms, best {times[0]:0.0}, 95 of 100 below {times[times.Count * 95 / 100]:0.0}, all processors {busy.TotalMilliseconds / times.Count:0.0} ms, {renderer.drawnModels} models, {renderer.drawnTriangles} triangles");
}
