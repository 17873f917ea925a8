namespace Content.Creatures;

using System.Globalization;
using System.Numerics;
using System.Text;
using Content.Models;
using Content.Objects;
using Content.Text;
using Engine;

/// <summary>A piece of land with everything that grows on it: the template of its name, ready to stand in a scene.</summary>
[Kind(".land")]
internal sealed class LandFile : ContentKind
{
    private const string THINGS = "models/props.toy";

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var things = ToyReader.Read(build.Text(THINGS), THINGS).ToDictionary(toy => toy.id);
        float FootOf(string name) => things.TryGetValue(name, out var toy) ? toy.foot : throw new InvalidDataException($"There is no thing '{name}' in {THINGS}.");
        var land = LandReader.Read(build.Text(file.path), file.path, FootOf);
        var feet = string.Join(' ', land.things.Select(thing => FootOf(thing.name)));
        var tree = new StringBuilder("children:\n");

        Add("Ground", "Land", "ground", () => LandModel.Ground(land, FootOf));
        if (land.hasWater)
            Add("Water", "Water", "ground", () => LandModel.Water(land));
        if (land.tufts > 0)
            Add("Grass", "Grass", "grass", () => LandModel.Grass(land));
        foreach (var kind in land.things.Where(thing => thing.isSmall).GroupBy(thing => (thing.name, thing.isRare)))
            Add($"{kind.Key.name}{(kind.Key.isRare ? "_R" : "")}", "Grass", kind.Key.isRare ? kind.Key.name + "_R" : kind.Key.name,
                () => kind.Key.name == "flower"
                    ? LandModel.Flowers(land, [.. kind])
                    : Merger.Merge(land.id, Shape(things[kind.Key.name]), [.. kind.Select(thing => PlaceOf(land, thing))]));
        var number = 0;
        foreach (var thing in land.things.Where(thing => !thing.isSmall))
            tree.AppendLine(Thing(land, thing, number++));
        tree.AppendLine($"NavigationArea: {{ m_outlines: [{Outline(Corners(land))}], m_holes: [{string.Join(", ", LandModel.Obstacles(land, FootOf).Select(Outline))}] }}");

        var template = new ObjectTree(build, file);
        template.AddRoot(land.id, (FieldsNode)YamlText.Read(tree.ToString(), new(file.path)));
        template.Finish(land.id, typeof(Template));

        void Add(string child, string surface, string look, Func<ModelGeometry> make)
        {
            var name = $"{land.id}.{child}";
            build.Add<ModelGeometry>(file.bundle, name, ToyStore.Get(land.text + feet + name, () => ModelFile.Write(make())), new(file.path));
            tree.AppendLine($"  {child}:\n    ModelRenderer: {{ m_geometry: {name}, m_look: {look}, surface: {surface}, isStatic: true, castsShadow: {(surface == "Solid" || surface == "Land" ? "true" : "false")} }}");
        }
    }

    private static ModelGeometry Shape(Toy toy) => ModelFile.Read(ToyStore.Get(toy.text, () => ToyMaker.Make(toy, "", "")));

    private static Vector2[] Corners(Land land) => [.. new Vector2[] { new(-1, -1), new(1, -1), new(1, 1), new(-1, 1) }.Select(corner => corner * land.size * (ToyModel.UNITS_PER_METRE / 2))];

    private static string Outline(Vector2[] corners) => string.Create(CultureInfo.InvariantCulture, $"[{string.Join(", ", corners.Select(corner => string.Create(CultureInfo.InvariantCulture, $"{corner.X:0.##} {corner.Y:0.##}")))}]");

    private static Matrix4x4 PlaceOf(Land land, LandThing thing) => Matrix4x4.CreateScale(thing.size) * Matrix4x4.CreateRotationY(thing.turn * MathF.PI / 180)
        * Matrix4x4.CreateTranslation(new Vector3(thing.place.X, land.Height(thing.place), thing.place.Y) * ToyModel.UNITS_PER_METRE);

    private static string Thing(Land land, LandThing thing, int number)
    {
        var place = PlaceOf(land, thing).Translation;
        return string.Create(CultureInfo.InvariantCulture, $"""
              {thing.name}#{number}:
                position: {place.X:0.##} {place.Y:0.##} {place.Z:0.##}
                rotation: 0 {thing.turn % 360:0.#} 0
                scale: {thing.size:0.###}
                ModelRenderer: {"{"} m_geometry: {thing.name}, m_look: {thing.name}{(thing.isRare ? "_R" : "")}, isStatic: true {"}"}
            """);
    }
}
