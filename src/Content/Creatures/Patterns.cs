namespace Content.Creatures;

using System.Globalization;
using Content.Models;
using Content.Text;

/// <summary>
/// Sews a plain plush in its own colours for every species that nobody has drawn yet, so that each one can be met, owned and
/// looked at.
/// </summary>
public sealed class Patterns : DerivedContent
{
    private const string FOLDER = "fbx_monsters/patterns", DRAWN = "fbx_monsters/creatures", SPECIES = "datas_glimble/species.csv";

    /// <summary>The columns of the species table that matter here.</summary>
    public sealed class Species
    {
        public int number;
        public string name = "", body_plan = "", main = "", accent = "", main_rare = "", accent_rare = "";
        public float size_m;
        public string family = "", evolves_into = "", element_1 = "", element_2 = "", colour_group = "", idea = "", temper = "", home = "", role = "", rarity = "";
        public int stage;
    }

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(SPECIES))
            return;
        var drawn = build.Files(DRAWN, "*.toy").SelectMany(file => ToyReader.Read(build.Text(file), file)).Select(toy => toy.number).ToHashSet();
        foreach (var plan in build.Rows<Species>(SPECIES).Where(species => !drawn.Contains(species.number)).GroupBy(species => species.body_plan))
        {
            var file = new ContentFile($"{FOLDER}/{plan.Key}.pattern");
            var pattern = build.Text(file.path);
            var shape = $"pattern-{plan.Key}";
            ToyFile.AddShape(Sew(plan.First(), pattern, file.path), shape, file, build);
            foreach (var species in plan)
            {
                var toy = Sew(species, pattern, file.path);
                var size = ToyModel.ScaleOf(toy) / ToyModel.ScaleOf(Sew(plan.First(), pattern, file.path));
                ToyFile.AddColouring(toy, shape, $"GX{species.number}", isRare: false, file, build, size);
                ToyFile.AddColouring(toy, shape, $"GX{species.number}_R", isRare: true, file, build, size);
            }
        }
    }

    private static Toy Sew(Species species, string pattern, string file)
    {
        var text = string.Create(CultureInfo.InvariantCulture, $"creature {species.number} {species.name.ToLowerInvariant()} {species.body_plan} {species.size_m} .88\n") + pattern
            .Replace("MAIN", $"{species.main} {species.main_rare}")
            .Replace("ACCENT", $"{species.accent} {species.accent_rare}")
            .Replace("DARK", $"{Darker(species.main)} {Darker(species.main_rare)}")
            .Replace("IRIS", $"{Darker(species.accent)}/{Darker(species.accent_rare)}");
        return ToyReader.Read(text, file)[0];
    }

    private static string Darker(string hex)
    {
        var colour = Convert.ToInt32(hex, 16);
        return $"{(colour >> 16 & 255) * 11 / 20:X2}{(colour >> 8 & 255) * 9 / 20:X2}{(colour & 255) * 12 / 20:X2}";
    }
}

/// <summary>Read by <see cref="Patterns"/>.</summary>
[Kind(".pattern")]
internal sealed class PatternKind : ContentKind
{
    public override void Compile(ContentFile file, ContentBuild build) { }
}
