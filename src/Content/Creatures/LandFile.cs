namespace Content.Creatures;

using System.Globalization;
using System.Numerics;
using System.Text;
using Content.Lands;
using Content.Models;
using Content.Objects;
using Content.Stages;
using Content.Text;
using Engine;

/// <summary>
/// A piece of land with everything that grows on it: the template of its name, ready to stand in a scene. Its colours are the
/// looks "ground" and "grass" of the same bundle. A chip of a battle field also gets its ground to aim at and the places
/// where enemies appear.
/// </summary>
[Kind(".land")]
internal sealed class LandFile : ContentKind
{
    private const int GROUND_LAYER = 15;

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var things = new ToyBox(build, ToyBox.THINGS);
        float FootOf(string name) => things[name].foot;
        var land = LandReader.Read(build.Text(file.path), file.path, FootOf);
        new LandTree(land, file, build, things, FootOf).Write();
        if (land.hole != default)
            CheckFields(file, build, FootOf);
    }

    /// <summary>What lies around a field knows the places of its chips, so the check of all of them stands here.</summary>
    private static void CheckFields(ContentFile file, ContentBuild build, Func<string, float> footOf)
    {
        var lands = build.Files(file.bundle, "*.land").Select(path => LandReader.Read(build.Text(path), path, footOf)).ToList();
        lands.ForEach(land => land.things.AddRange(Breakables.WholeIn(land, build)));
        var faults = FieldCheck.FindFaults(
            [.. lands.Where(land => land.isChip).Select(land => FieldCheck.Chip.Of(land, footOf))],
            [.. lands.Where(land => !land.isChip).SelectMany(land => LandModel.Closed(land, footOf))]);
        foreach (var fault in faults)
            build.Error(new(file.path), "Field", fault);
    }

    private sealed class LandTree(Land land, ContentFile file, ContentBuild build, ToyBox things, Func<string, float> footOf)
    {
        private readonly StringBuilder m_text = new();
        private readonly string m_feet = string.Join(' ', land.things.Select(thing => footOf(thing.name)));

        public void Write()
        {
            if (land.hole == default && !land.isOver)
            {
                var (outlines, holes) = LandModel.Walkable(land, footOf);
                Line(0, $"NavigationArea: {{ m_outlines: [{string.Join(", ", outlines.Select(Outline))}], m_holes: [{string.Join(", ", holes.Select(Outline))}] }}");
            }
            else if (LandModel.Closed(land, footOf) is { Count: > 0 } closed)
                Line(0, $"NavigationArea: {{ m_holes: [{string.Join(", ", closed.Select(Outline))}] }}");
            if (land.isOver)
                Line(0, $"MapCover: {{ m_outlines: [{string.Join(", ", LandModel.Covered(land).Select(Outline))}] }}");
            if (land.isChip)
                Line(0, "MapChip:");
            Line(0, "children:");
            AddShape("Ground", "Land", "ground", () => LandModel.Ground(land, footOf));
            if (land.isChip)
            {
                Line(4, $"layer: {GROUND_LAYER}");
                Line(4, "BoxCollider: { m_center: 0 -0.5 0, m_size: 50 1 50 }");
                AddSpawns();
                AddBreakables();
            }
            if (land.hasWater)
                AddShape("Water", "Water", "ground", () => LandModel.Water(land));
            if (land.tufts > 0)
                AddShape("Grass", "Grass", "grass", () => LandModel.Grass(land));
            foreach (var kind in land.things.Where(thing => thing.isSmall).GroupBy(thing => (thing.name, thing.isRare)))
                AddShape(kind.Key.name + (kind.Key.isRare ? "_R" : ""), "Grass", LookOf(kind.Key.name, kind.Key.isRare), things[kind.Key.name].text, () => kind.Key.name == "flower"
                    ? LandModel.Flowers(land, [.. kind])
                    : Merger.Merge(land.id, Shape(things[kind.Key.name]), [.. kind.Select(PlaceOf)]));
            foreach (var (thing, number) in land.things.Where(thing => !thing.isSmall).Select((thing, number) => (thing, number)))
                AddThing(thing, number);
            foreach (var (lamp, number) in land.lamps.Select((lamp, number) => (lamp, number)))
            {
                Line(2, $"Lamp#{number}:");
                Line(4, $"position: {Numbers(lamp.place * ToyModel.UNITS_PER_METRE)}");
                Line(4, $"Lamp: {{ color: [{Numbers(lamp.colour).Replace(' ', ',')}], reach: {Number(lamp.reach * ToyModel.UNITS_PER_METRE)} }}");
            }

            var template = new ObjectTree(build, file);
            var root = (FieldsNode)YamlText.Read(m_text.ToString(), new(file.path));
            if (land.light != "")
                root = root with { fields = [.. ((FieldsNode)YamlText.Read($"Scenery: {{ {land.light} }}", new(file.path, land.lightLine))).fields, .. root.fields] };
            template.AddRoot(land.id, root);
            template.Finish(land.id, typeof(Template));
        }

        private void Line(int indent, string text) => m_text.Append(' ', indent).AppendLine(text);

        private static string Number(float value) => value.ToString("0.###", CultureInfo.InvariantCulture);
        private static string Numbers(Vector3 value) => $"{Number(value.X)} {Number(value.Y)} {Number(value.Z)}";

        private string LookOf(string thing, bool isRare) => $"models/{thing}{(isRare && ToyFile.HasRareLook(things[thing]) ? "_R" : "")}";

        private void AddShape(string child, string surface, string look, Func<ModelGeometry> make) => AddShape(child, surface, look, "", make);

        /// <param name="from">What the shape depends on besides the land.</param>
        private void AddShape(string child, string surface, string look, string from, Func<ModelGeometry> make)
        {
            var name = $"{land.id}.{child}";
            build.Add<ModelGeometry>(file.bundle, name, ToyStore.Get(land.text + m_feet + from + name, () => ModelFile.Write(make())), new(file.path));
            Line(2, child + ":");
            Line(4, $"ModelRenderer: {{ m_geometry: {name}, m_look: {look}, surface: {surface}, isStatic: true, castsShadow: {(surface == "Land" ? "true" : "false")} }}");
        }

        private void AddThing(LandThing thing, int number)
        {
            Line(2, $"{thing.name}#{number}:");
            Line(4, $"position: {Numbers(PlaceOf(thing).Translation)}");
            Line(4, $"rotation: 0 {Number(thing.turn % 360)} 0");
            Line(4, $"scale: {Number(thing.size)}");
            Line(4, $"ModelRenderer: {{ m_geometry: models/{thing.name}, m_look: {LookOf(thing.name, thing.isRare)}, isStatic: true }}");
        }

        private void AddBreakables()
        {
            if (land.breakables.Count == 0)
                return;
            var names = Breakables.NamesIn(build);
            Line(2, "Breakables:");
            Line(4, "BreakableObjectList:");
            Line(4, "children:");
            foreach (var (thing, number) in land.breakables.Select((thing, number) => (thing, number)))
            {
                if (!names.Contains(thing.name))
                    throw new LineException(file.path, thing.line, $"Nobody can break a '{thing.name}'. There are {Similarity.Sort(thing.name, names)}.");
                Line(6, $"{thing.name}#{number}: {{ position: {Numbers(PlaceOf(thing).Translation)}, rotation: 0 {Number(thing.turn)} 0, MapChipObject: {{ m_template: models/break.{thing.name} }} }}");
            }
        }

        /// <summary>In the order of the kinds of groups: the first of a wave, then those that join in.</summary>
        private void AddSpawns()
        {
            string[] kinds = ["Primary", "Secondary", "Tertiary", "Quarternary"];
            Line(2, "Enemies:");
            Line(4, "EnemySpawnObjectList:");
            Line(4, "children:");
            Line(6, "Default:");
            Line(8, "children:");
            for (var i = 0; i < kinds.Length; i++)
            {
                if (LandModel.FindSpawn(land, footOf, i) is not var (place, radius))
                {
                    build.Error(new(file.path), "Spawn", $"There is no room for the {kinds[i]} group. Clear the middle, or give the chip four lines 'spawn x z radius' on free ground.");
                    continue;
                }
                Line(10, $"{kinds[i]}: {{ position: {Numbers(new Vector3(place.X, 0, place.Y) * ToyModel.UNITS_PER_METRE)}, EnemySpawnPoint: {{ m_type: {kinds[i]}, m_spawnRadius: {Number(radius * ToyModel.UNITS_PER_METRE)} }} }}");
            }
        }

        private static ModelGeometry Shape(Toy toy) => ModelFile.Read(ToyStore.Get("small " + toy.text, () => ModelFile.Write(SmallThing.Make(toy))));

        private static string Outline(Vector2[] corners) => $"[{string.Join(", ", corners.Select(corner => $"{Number(corner.X)} {Number(corner.Y)}"))}]";

        private Matrix4x4 PlaceOf(LandThing thing) => Matrix4x4.CreateScale(thing.size) * Matrix4x4.CreateRotationY(thing.turn * MathF.PI / 180)
            * Matrix4x4.CreateTranslation(new Vector3(thing.place.X, land.HeightOf(thing), thing.place.Y) * ToyModel.UNITS_PER_METRE);
    }
}
