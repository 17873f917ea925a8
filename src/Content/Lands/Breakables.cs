namespace Content.Lands;

using System.Globalization;
using Content.Creatures;
using Content.Models;
using Content.Objects;
using Content.Text;
using Engine;

/// <summary>
/// Things that skills break in a battle: each stands there whole, flies apart into small pieces, and leaves something on the
/// ground.
/// </summary>
public sealed class Breakables : DerivedContent
{
    private const string FILE = "models/breakables.csv";
    private const int LAYER = 11, GROUND_LAYERS = 1 << 15, PIECES = 6;

    private sealed class Row
    {
        public string name = "", thing = "", piece = "", mark = "", kind = "";
        public float size = 1;
        public int hp = 1;
        public bool rare;
    }

    public static HashSet<string> NamesIn(ContentBuild build) => [.. build.Rows<Row>(FILE).Select(static row => row.name)];

    /// <summary>What of it is in the way until somebody breaks it.</summary>
    public static IEnumerable<LandThing> WholeIn(Land land, ContentBuild build) =>
        land.breakables.Join(build.Rows<Row>(FILE), static place => place.name, static row => row.name, static (place, row) => place with { name = row.thing, size = row.size });

    public override void Build(ContentBuild build)
    {
        if (!build.Exists(FILE))
            return;
        var things = new ToyBox(build, ToyBox.THINGS);
        foreach (var row in build.Rows<Row>(FILE))
        {
            var name = $"break.{row.name}";
            var tree = new ObjectTree(build, new ContentFile(FILE));
            tree.AddRoot(name, (FieldsNode)YamlText.Read(Template(row, (things.Find(row.thing, out _)?.foot ?? 0) * row.size * ToyModel.UNITS_PER_METRE), build.PlaceOf(row)));
            tree.Finish(name, typeof(Template));
        }
    }

    private static string Template(Row row, float foot)
    {
        var look = row.rare ? "_R" : "";
        var pieces = string.Concat(Enumerable.Range(0, PIECES).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / PIECES);
            return string.Create(CultureInfo.InvariantCulture, $$"""

                      Piece#{{i}}:
                        position: {{sin * foot * .6f:0.##}} {{.8f + i % 3 * .7f:0.#}} {{cos * foot * .6f:0.##}}
                        rotation: {{i * 37}} {{i * 61}} 0
                        ModelRenderer: { m_geometry: {{row.piece}}, m_look: {{row.piece}} }
                        Body: { m_useGravity: true, m_drag: 0.4, m_radius: 0.2, m_groundMask: {{GROUND_LAYERS}} }
                """);
        }));
        // Nobody walks through it until it is broken.
        var corners = string.Join(", ", Enumerable.Range(0, 8).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
            return string.Create(CultureInfo.InvariantCulture, $"{cos * foot / row.size:0.##} {sin * foot / row.size:0.##}");
        }));
        return string.Create(CultureInfo.InvariantCulture, $$"""
            tag: BreakableObstacle
            layer: {{LAYER}}
            BreakableObstacle: { m_hpMax: {{row.hp}}, m_hp: {{row.hp}}, m_Type: {{row.kind}} }
            BoxCollider: { m_center: 0 2 0, m_size: {{foot * 2:0.##}} 4 {{foot * 2:0.##}} }
            children:
              normal:
                scale: {{row.size}}
                ModelRenderer: { m_geometry: {{row.thing}}, m_look: {{row.thing}}{{look}} }
                NavigationArea: { m_holes: [[{{corners}}]] }
              break00:
                active: false
                children:{{pieces}}
              mark:
                active: false
                scale: 0.7 0.25 0.7
                ModelRenderer: { m_geometry: {{row.mark}}, m_look: {{row.mark}} }
            """);
    }
}
