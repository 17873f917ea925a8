using Content;
using Content.Cache;
using Content.Models;
using Engine;

if (args is [var content, "models", .. var command])
    return ModelCommands.Run(content, command);

if (args is ["pack", var from, var to])
{
    Directory.CreateDirectory(to);
    foreach (var file in Directory.GetFiles(from))
        BundleFile.Pack(file, Path.Combine(to, Path.GetFileName(file)));
    return 0;
}

if (args.Select(one => Path.TrimEndingDirectorySeparator(Path.GetFullPath(one))).ToArray() is not [var root, var output])
{
    Console.Error.WriteLine("Usage: Content CONTENT_FOLDER OUTPUT_FOLDER, CONTENT_FOLDER models to look at creatures, or pack BUNDLES FOLDER for a published game");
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
