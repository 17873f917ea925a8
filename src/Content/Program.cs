using Content;
using Content.Models;

if (args is [var content, "models", .. var command])
    return ModelCommands.Run(content, command);

if (args is not [var root, var output])
{
    Console.Error.WriteLine("Usage: Content CONTENT_FOLDER OUTPUT_FOLDER, or CONTENT_FOLDER models to look at creatures");
    return 2;
}

var report = new Compiler(Path.GetFullPath(root), Path.GetFullPath(output)).Compile();
foreach (var error in report.errors)
    Console.WriteLine(Path.GetFullPath(root) + Path.DirectorySeparatorChar + error);
return report.hasErrors ? 1 : 0;
