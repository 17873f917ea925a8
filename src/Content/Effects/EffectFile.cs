/*
 * Turns each written effect into models, templates and animator controllers. Compile reads the
 * pieces and dyes once, then has EffectShape join the pieces into one model for each member of a
 * script. Controllers are added once per script and shared by its members, so both they and the
 * templates take the name from Controller. An effect with phases gets a begin and an end template
 * beside the main one, and all three show the same model.
 */
namespace Content.Effects;

using System.Globalization;
using Content.Models;
using Content.Objects;
using Content.Text;
using Engine;

/// <summary>Written effects become a template for each member of a family, with its shape and the controller that runs it.</summary>
[Kind(".effects")]
internal sealed class EffectFile : ContentKind
{
    public const string PIECES = "fbx_effects/elements.pieces";

    /// <summary>Triangles of a piece in its levels of detail.</summary>
    private static readonly int[] s_triangles = [480, 240, 120, 64, 36, 20];

    public override void Compile(ContentFile file, ContentBuild build)
    {
        var pieces = ToyReader.Read(build.Text(PIECES), PIECES).ToDictionary(toy => toy.id);
        var dyes = build.Rows<EffectDye>(EffectDye.FILE);
        foreach (var script in EffectScript.Read(build.Text(file.path), file.path))
            try
            {
                // In a family, a dye whose member name is not defined in Types is passed over
                // without an error.
                foreach (var (name, dye) in script.MembersAmong(dyes))
                    Add(script, name, dye);
                AddControllers(script);
            }
            catch (InvalidDataException error)
            {
                // The line given is where the effect begins, whichever of its pieces caused the
                // error.
                throw new LineException(file.path, script.line, error.Message, error);
            }

        void Add(EffectScript script, string name, EffectDye dye)
        {
            // The names thing and crumb stand for pieces that the dye chooses, so one script can
            // throw different things for each element; other names are looked up as they are.
            var shape = EffectShape.Make(script, dye, piece => Piece(pieces, piece switch { "thing" => dye.thing, "crumb" => dye.crumb, _ => piece }));
            build.Add<ModelGeometry>(file.bundle, name, ModelFile.Write(shape), new(file.path, script.line));
            AddTemplate(name, Template(script, name, dye.name, EffectShape.START));
            // hasPhases looks at begin alone: with end=1 and no begin there is neither a begin nor
            // an end template.
            if (!script.hasPhases)
                return;
            AddTemplate(name + ".begin", Template(script, name, dye.name, EffectShape.BEGIN));
            AddTemplate(name + ".end", Template(script, name, dye.name, EffectShape.END));
        }

        void AddTemplate(string name, string text)
        {
            var tree = new ObjectTree(build, file);
            tree.AddRoot(name, (FieldsNode)YamlText.Read(text, new(file.path)));
            tree.Finish(name, typeof(Template));
        }

        void AddControllers(EffectScript script)
        {
            AddController(script, EffectShape.START, script.seconds);
            if (!script.hasPhases)
                return;
            AddController(script, EffectShape.BEGIN, script.begin);
            AddController(script, EffectShape.END, script.end);
        }

        // The motion's name and length must match a run in EffectShape.Make, which takes them from
        // the same constants and script fields. Only Start can be marked as looping.
        void AddController(EffectScript script, string motion, float seconds) => build.AddTable(file.bundle, Controller(script, motion), new AnimatorController
        {
            layers =
            [
                new AnimatorLayer
                {
                    name = "Base Layer",
                    states =
                    [
                        new AnimatorState { name = "Stop", motion = new ModelAction { name = "Stop", motion = motion } },
                        new AnimatorState { name = "Start", motion = new ModelAction { name = motion, motion = motion, length = seconds, isLooping = motion == EffectShape.START && script.isLooping, keepsTime = true } },
                    ],
                },
            ],
        });
    }

    /// <summary>
    /// Burst* gives Burst.Start, without the element, while its member for a dye named Ice is
    /// BurstIce.
    /// </summary>
    private static string Controller(EffectScript script, string motion) => $"{script.name.TrimEnd('*')}.{motion}";

    /// <summary>What is seen hangs below the object that is placed: so it can turn to the camera, and vanish while a later phase runs.</summary>
    private static string Template(EffectScript script, string shape, string dye, string motion) => $$"""
        Animator: { m_controller: {{Controller(script, motion)}} }
        children:
          shape:
            ModelRenderer: { m_geometry: {{shape}}, m_look: dye.{{dye}}, castsShadow: {{(script.castsShadow ? "true" : "false")}} }
        {{(script.isFacing ? "    TowardsCamera: {}" : "")}}
        """;

    private static ModelGeometry Piece(Dictionary<string, Toy> pieces, string name)
    {
        var toy = pieces.GetValueOrDefault(name) ?? throw new InvalidDataException($"{PIECES} has no '{name}'. It has {Similarity.Sort(name, pieces.Keys)}.");
        // The counts are part of the key, so that changing them does not bring back a mesh reduced
        // to the old ones.
        return ModelFile.Read(ToyStore.Get(toy.text + string.Join(' ', s_triangles), () =>
        {
            Mesher.Build(toy);
            // Levels must run from fine to coarse: EffectShape takes the last one with enough
            // triangles, so a need of 100 gets the level of 120.
            return ModelFile.Write(new ModelGeometry { levels = ToyModel.Pack(FarPaint.LevelOff(Simplifier.Reduce(toy.skin, s_triangles, toy.cell), toy), isWide: false) });
        }));
    }
}

/// <summary>Colours by name, and for an element what its effects throw about.</summary>
public sealed class EffectDye
{
    public const string FILE = "fbx_effects/dyes.csv";

    /// <summary>
    /// thing and crumb are ids of toys in EffectFile.PIECES; name also becomes part of the look
    /// that a template asks for, as in dye.Ice.
    /// </summary>
    public string name = "", thing = "puff", crumb = "spark";
    public Color main, light, dark, white, accent;
    public float glow;

    /// <summary>1 for a thing that turns over and over as it flies, 0 for one that has a tail.</summary>
    public float spin = 1;

    /// <summary>In the order of the pieces' colours.</summary>
    public ModelLook ToLook() => new() { colors = [.. new[] { main, light, dark, white, accent }.Select(color => new ModelColor(color, glow: glow))] };
}
