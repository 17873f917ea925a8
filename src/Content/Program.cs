using Content;

if (args is not [var root, var output])
{
    Console.Error.WriteLine("Usage: Content CONTENT_FOLDER OUTPUT_FOLDER");
    return 2;
}

var report = new Compiler(Path.GetFullPath(root), Path.GetFullPath(output)).Compile();
foreach (var error in report.errors)
    Console.WriteLine(Path.GetFullPath(root) + Path.DirectorySeparatorChar + error);
return report.hasErrors ? 1 : 0;
