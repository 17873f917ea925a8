using Content;
using Content.Cache;
using Content.Models;
using Content.Pictures;
using Content.Publishing;
using Engine;

using var session = Session.Begin();

if (args is [var content, "models", .. var command])
    return ModelCommands.Run(content, command);

if (args is ["pack", var from, var to])
{
    Directory.CreateDirectory(to);
    var bundles = Path.GetDirectoryName(Path.GetFullPath(from))!;
    var store = new Store(Store.FolderFor(bundles, bundles), new(bundles));
    foreach (var file in Directory.GetFiles(from))
        BundleFile.Pack(file, Path.Combine(to, Path.GetFileName(file)), store.Pack);
    return 0;
}

if (args is ["icon", var svg, var icon])
{
    ProgramIcon.Write(svg, icon);
    return 0;
}

if (args is ["seal", var app])
{
    MacSeal.Set(app);
    return 0;
}

if (args.Select(one => Path.TrimEndingDirectorySeparator(Path.GetFullPath(one))).ToArray() is not [var root, var output])
{
    Console.Error.WriteLine("""
        Usage: Content CONTENT_FOLDER OUTPUT_FOLDER    compiles what has changed
               Content CONTENT_FOLDER models           to look at creatures
        For a published game:
               Content pack BUNDLES FOLDER             makes bundles small
               Content icon SVG FILE                   draws the program's icon (.ico or .icns)
               Content seal APP/Contents               signs a game for macOS, without a certificate
        """);
    return 2;
}

var stamp = new Stamp(root, output);
if (stamp.isFresh)
    return 0;
var compiler = new Compiler(root, output, Store.FolderFor(root, output));
compiler.facts.Recall(output + ".code", stamp.program);
var report = compiler.Compile();
compiler.facts.Remember(output + ".code", stamp.program);
foreach (var error in report.errors)
    Console.WriteLine(root + Path.DirectorySeparatorChar + error);
Console.WriteLine($"{compiler.ranSteps} steps of the content ran anew.");
if (report.hasErrors)
    return 1;
stamp.Set();
return 0;
