/*
 * Gives each species of the table that has no drawn toy a shape and two colourings, usual and
 * rare. SewAll groups these species by body plan and fills the plan's pattern with the values of
 * each, which makes the text of a toy. Build then adds one shape per body plan, from the first
 * species of the group, and the others borrow it at their own size.
 */
namespace Content.Creatures;

using System.Globalization;
using Content.Balance;
using Content.Models;
using Content.Text;

/// <summary>
/// Sews a plain plush in its own colours for every species that nobody has drawn yet, so that each one can be met, owned and
/// looked at.
/// </summary>
public sealed class Patterns : DerivedContent
{
    private const string FOLDER = "fbx_monsters/patterns", DRAWN = "fbx_monsters/creatures", SPECIES = "datas_glimble/species.csv";

    /// <summary>A plush in the colours of its species, and the one of its body plan whose shape it shares.</summary>
    internal sealed record Plush(SpeciesRow species, Toy toy, Toy first, ContentFile file)
    {
        public string shape => $"pattern-{species.body_plan}";
        /// <summary>
        /// The borrowed shape comes from the first toy, so a scale of 1.5 beside a first of 1.2
        /// gives 1.25; the first itself gives 1.
        /// </summary>
        public float size => ToyModel.ScaleOf(toy) / ToyModel.ScaleOf(first);
    }

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(SPECIES))
            return;
        foreach (var plush in SewAll(build))
        {
            // SewAll yields the first of a body plan ahead of the others, so the shape is added
            // before the colourings that name it.
            if (plush.toy == plush.first)
                ToyFile.AddShape(plush.toy, plush.shape, plush.file, build);
            ToyFile.AddColouring(plush.toy, plush.shape, $"GX{plush.species.number}", isRare: false, plush.file, build, plush.size);
            ToyFile.AddColouring(plush.toy, plush.shape, $"GX{plush.species.number}_R", isRare: true, plush.file, build, plush.size);
        }
    }

    internal static IEnumerable<Plush> SewAll(ContentBuild build)
    {
        var drawn = build.Files(DRAWN, "*.toy").SelectMany(file => ToyReader.Read(build.Text(file), file)).Select(toy => toy.number).ToHashSet();
        foreach (var plan in build.Rows<SpeciesRow>(SPECIES).Where(species => !drawn.Contains(species.number)).GroupBy(species => species.body_plan))
        {
            var file = new ContentFile($"{FOLDER}/{plan.Key}.pattern");
            // A list, because a bare query would sew the toys again at each use, and toys[0] would
            // be another object than the one yielded.
            var toys = plan.Select(species => (species, toy: Sew(species, build.Text(file.path), file.path))).ToList();
            foreach (var (species, toy) in toys)
                yield return new(species, toy, toys[0].toy, file);
        }
    }

    private static Toy Sew(SpeciesRow species, string pattern, string file)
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
        // Red keeps 55%, green 45% and blue 60%, rounded down: C86432 is 200, 100, 50 and becomes
        // 110, 45, 30, which is 6E2D1E.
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
