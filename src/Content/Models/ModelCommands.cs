/*
 * Reads the toys and the motion script below a content folder, builds the chosen toys, and prints
 * their triangles or writes a PNG. Run does the choosing and building for all commands alike; the
 * switch then decides which cells are drawn. Save lays out cells that Sheets draws, while
 * SavePortraits composes its own canvas from finished portraits.
 */
namespace Content.Models;

using System.Diagnostics;
using SkiaSharp;

/// <summary>Looks at toys without building the whole game: `models study picture.png tassleep`.</summary>
public static class ModelCommands
{
    private const string HELP = """
        models list                          triangles of all toys
        models study PICTURE ID              a toy from all sides, in its rare colours, as a black shape, small as in the game
        models sheet PICTURE [ID...]         one picture a toy
        models levels PICTURE ID             the same toy with fewer and fewer triangles
        models portraits PICTURE [ID...]     as buttons and lists show them
        models motions PICTURE ID STATE...   eight moments a row
        """;

    /// <summary>
    /// Gives 1 when there is no command and the help is shown, otherwise 0.
    /// </summary>
    public static int Run(string content, string[] args)
    {
        if (args.Length == 0)
        {
            Console.WriteLine(HELP);
            return 1;
        }
        var motions = Path.Combine(content, "fbx_monsters", "creature.motions");
        // One file can hold several toys. Ids must be unique across all of them, since
        // ToDictionary throws on a second one.
        var toys = Directory.GetFiles(content, "*.toy", SearchOption.AllDirectories).Concat(Directory.GetFiles(content, "*.pieces", SearchOption.AllDirectories)).Order().SelectMany(file => ToyReader.Read(File.ReadAllText(file), file)).ToDictionary(toy => toy.id);
        var sheets = new Sheets(MotionScript.Read(File.ReadAllText(motions), motions));
        // Three commands take the one id at args[2], two take any number from there on. With no
        // ids the list pattern fails and all toys are chosen, which is how "list" gets its toys.
        // An unknown id throws.
        var chosen = (args[0] switch { "study" or "motions" or "levels" => args[2..3], "sheet" or "portraits" => args[2..], _ => [] }) is { Length: > 0 } ids ? [.. ids.Select(id => toys[id])] : toys.Values.ToList();
        var watch = Stopwatch.StartNew();
        // Must come before the switch: the skin and levels read there are filled in by Build.
        Parallel.ForEach(chosen, Mesher.Build);
        Console.WriteLine($"{chosen.Count} toys in {watch.ElapsedMilliseconds} ms");
        switch (args[0])
        {
            case "list":
                foreach (var toy in chosen)
                    Console.WriteLine($"{toy.id,-12} skin {toy.skin.triangles,6}  levels {string.Join(' ', toy.levels.Select(level => level.triangles))}");
                break;
            case "study": Save(sheets, Sheets.Study(chosen[0]), 4, 320, args[1]); break;
            // As many columns as levels, so they stand in one row.
            case "levels": Save(sheets, [.. chosen[0].levels.Select((_, level) => new Sheets.Cell(chosen[0]) { level = level })], chosen[0].levels.Length, 300, args[1]); break;
            case "sheet": Save(sheets, [.. chosen.Select(toy => new Sheets.Cell(toy))], Math.Min(chosen.Count, 6), 240, args[1]); break;
            case "portraits": SavePortraits([.. chosen.Where(toy => !toy.isProp)], args[1]); break;
            case "motions":
                const int MOMENTS = 8;
                // States begin at args[3]. Dividing by MOMENTS - 1 makes the eight moments run
                // from 0 to 1 with both ends shown, and eight columns give each state its own row.
                Save(sheets, [.. args[3..].SelectMany(state => Enumerable.Range(0, MOMENTS).Select(i => new Sheets.Cell(chosen[0], state, i / (MOMENTS - 1f), 32) { distance = 1.35f, level = 0 }))], MOMENTS, 180, args[1], 2);
                break;
        }
        Console.WriteLine($"{watch.ElapsedMilliseconds} ms");
        return 0;
    }

    private static void SavePortraits(Toy[] toys, string file)
    {
        const int COLUMNS = 10, CELL = 112, HIGH = 140;
        // Rounds the rows up: 23 toys give (23 + 9) / 10 = 3 rows, 420 pixels high.
        using var surface = SKSurface.Create(new SKImageInfo(COLUMNS * CELL, (toys.Length + COLUMNS - 1) / COLUMNS * HIGH));
        surface.Canvas.Clear(new SKColor(90, 150, 140));
        using var card = new SKPaint { Color = new SKColor(196, 214, 236), IsAntialias = true };
        for (var i = 0; i < toys.Length; i++)
        {
            // Toy 12 stands in column 2 of row 1, at x = 234 and y = 150.
            var (x, y) = (i % COLUMNS * CELL + 10, i / COLUMNS * HIGH + 10);
            // The card starts ABOVE pixels lower than the portrait, which therefore sticks out
            // over its upper edge.
            surface.Canvas.DrawRoundRect(x, y + Portrait.ABOVE, Portrait.SIZE, Portrait.SIZE, 20, 20, card);
            using var portrait = SKImage.FromEncodedData(Portrait.Take(toys[i], ToyModel.Of(toys[i], [])));
            surface.Canvas.DrawImage(portrait, SKRect.Create(x, y, Portrait.SIZE, Portrait.SIZE + Portrait.ABOVE), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        using var picture = surface.Snapshot();
        using var data = picture.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(file, data.ToArray());
    }

    private static void Save(Sheets sheets, Sheets.Cell[] cells, int columns, int size, string file, int fineness = 3)
    {
        // Rounded up as well: 8 cells in 6 columns need 2 rows. The size of the picture below has
        // to match the pixels drawn for this grid.
        var rows = (cells.Length + columns - 1) / columns;
        var pixels = sheets.Draw(cells, columns, size, size, fineness);
        using var picture = SKImage.FromPixelCopy(new SKImageInfo(columns * size, rows * size, SKColorType.Rgba8888, SKAlphaType.Unpremul), pixels);
        using var data = picture.Encode(SKEncodedImageFormat.Png, 90);
        File.WriteAllBytes(file, data.ToArray());
    }
}
