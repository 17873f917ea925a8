/*
 * Turns descriptions into Toy objects, line by line. Read lets Begin start a toy and Add extend
 * the latest one with bones, colours, solids, face parts and paint. Order matters: solids and
 * paint refer to bones and colours by their index in the toy's lists, so a name must stand above
 * the line that uses it. Solids are built at once, but paint is kept as functions, and bands and
 * spots look at the toy only when their rule is run. Options must be asked for while their line is
 * being read, because WrittenLine refuses leftovers straight afterwards.
 */
namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>Reads descriptions of toys. content/README.md explains the format.</summary>
public static class ToyReader
{
    /// <param name="file">Named in messages.</param>
    public static List<Toy> Read(string text, string file)
    {
        var toys = new List<Toy>();
        var shared = new Toy();
        // ReadAll adds file and place to faults thrown in here and turns an index out of range
        // into "Something is missing here.", so the methods below may index numbers without
        // checking how many there are.
        WrittenLine.ReadAll(text, file, line =>
        {
            if (line.kind is "toy" or "creature")
                toys.Add(Begin(line, shared, file));
            else if (toys.Count > 0)
                Add(toys[^1], line);
            else if (line.kind == "col")
                AddColour(shared, line); // colours above the first toy belong to all of them
            else
                throw new InvalidDataException("A toy begins with 'toy NAME prop METRES' or 'creature NUMBER NAME BUILD METRES'.");
            // Comes after the line is handled, so the line that begins a toy lands in that toy's
            // own text, behind the shared lines copied by Begin.
            toys.LastOrDefault(shared).text += line.text + "\n";
        });
        return toys;
    }

    private static Toy Begin(WrittenLine line, Toy shared, string file)
    {
        // Shifts the indices past a creature's number: in `creature 7 fox ...` word 0 and
        // numbers[0] are both the 7, so the name is word 1 and the metres are numbers[1].
        var at = line.kind == "creature" ? 1 : 0;
        var toy = new Toy
        {
            id = line.Word(at),
            plan = WrittenLine.Choice<BodyPlan>(line.Word(at + 1)),
            number = at == 1 ? (int)line.numbers[0] : 0,
            metres = line.numbers[at],
            foot = line.Number("foot", 0),
            headTop = line.numbers.Length > at + 1 ? line.numbers[at + 1] : 1,
            text = shared.text,
            file = file,
        };
        // Shared colours come first in the list and count towards MAX_COLOURS of each toy.
        toy.colours.AddRange(shared.colours);
        // A prop can hang its solids on `root` without a bone line; a creature's first bone line
        // makes its root.
        if (toy.isProp)
            toy.bones.Add(new Bone("root", -1, Vector3.Zero));
        return toy;
    }

    private static void Add(Toy toy, WrittenLine line)
    {
        // The star of a pair may stand behind the kind, as in `eye*`. Sides finds it in
        // line.parts, so it can be dropped here.
        switch (line.kind.TrimEnd('*'))
        {
            case "cell": toy.cell = line.numbers[0]; break;
            case "col": AddColour(toy, line); break;
            case "bone": AddBone(toy, line); break;
            case "paint": AddPaint(toy, line); break;
            case "eye": AddFace(toy, line, FaceKind.Eye); break;
            case "mouth": AddFace(toy, line, FaceKind.Mouth); break;
            case "blush": AddFace(toy, line, FaceKind.Blush); break;
            case "tempo": toy.tempo = new(line.Number("speed", 1), line.Number("loose", 1), line.Number("bounce", 1), line.Number("flap", 3), line.Number("tall", 1)); break;
            case "face":
                // A second face line replaces the first as a whole. An option that is not in this
                // list is refused once the line has been read.
                toy.face = line.Options("iris", "ink", "white", "tongue", "cheek", "eyes", "mouth", "size", "slit", "lid", "frown", "portrait");
                ToyLook.Of(toy, isRare: false); // now, so that a fault is told with its line
                break;
            default: AddSolids(toy, line); break;
        }
    }

    private static void AddColour(Toy toy, WrittenLine line)
    {
        if (toy.colours.Count == Toy.MAX_COLOURS)
            throw new InvalidDataException($"A toy has at most {Toy.MAX_COLOURS} colours. Let two parts share one.");
        var usual = Colour.FromHex(line.Word(1));
        toy.colours.Add(new Colour(line.Word(0), usual, line.FindWord(2) is { } rare ? Colour.FromHex(rare) : usual,
            line.Number("soft", 0), line.Number("gloss", 0), line.Number("glow", 0)));
    }

    private static void AddBone(Toy toy, WrittenLine line)
    {
        foreach (var side in line.Sides())
        {
            // The very first bone gets -1, later ones without `<` hang on bone 0. Only bones
            // already in the list can be found, so a parent named here stands before its child.
            int parent = FindParent(toy, line, side) ?? (toy.bones.Count > 0 ? 0 : -1);
            toy.bones.Add(new Bone(line.Word(0).TrimEnd('*') + side.suffix, parent, side.Mirror(line.Vector(0))));
        }
    }
    private static int? FindParent(Toy toy, WrittenLine line, Side side) => line.FindBehind('<') is { } name ? FindBone(toy, name, side) : null;
    private static int FindBone(Toy toy, string name, Side side)
    {
        // On the right side `ear` finds earR, while `head` finds the one bone that both sides
        // share.
        int bone = toy.bones.FindIndex(b => b.name == name || b.name == name + side.suffix);
        return bone >= 0 ? bone : throw new InvalidDataException($"Bone '{name}' is unknown. Add it above this line.");
    }
    private static int FindColour(Toy toy, string name)
    {
        // The first of two equal names wins, so a toy cannot override a shared colour by repeating
        // its name.
        int colour = toy.colours.FindIndex(c => c.name == name);
        return colour >= 0 ? colour : throw new InvalidDataException($"Colour '{name}' is unknown. Add it with 'col'.");
    }

    /// <summary>
    /// A starred line adds two parts: x of .2 becomes .2 and -.2, and a roll of 10 becomes 10 and
    /// -10, because a mirrored turn runs the other way.
    /// </summary>
    private static void AddFace(Toy toy, WrittenLine line, FaceKind kind)
    {
        foreach (var side in line.Sides())
            toy.faceParts.Add(new FacePart(kind, side.Mirror(new(line.numbers[0], line.numbers[1], 0)), line.numbers[2], line.numbers[3], side.sign,
                line.Number("roll", 0) * side.sign, side.Mirror(Vector3.Normalize(line.Vector("dir", Vector3.UnitZ))), line.Number("far", 2), line.place));
    }

    // ---------------------------------------------------------------- solids

    private static void AddSolids(Toy toy, WrittenLine line)
    {
        // `tail:4` makes a chain of four bones, `ear*:3` one on each side.
        var bone = line.Word(0).Split(':');
        var (boneName, links) = (bone[0].TrimEnd('*'), bone.Length > 1 ? int.Parse(bone[1]) : 0);
        int colour = FindColour(toy, line.Word(1));

        // The index counts the copies of a ring and starts again at 0 for the other side, so both
        // halves of a pair get the same seeds.
        foreach (var side in line.Sides())
            foreach (var (index, copy) in line.Copies(side).Index())
                foreach (var solid in Shape(line, copy, index))
                {
                    solid.colour = colour;
                    solid.blend = line.Number("k", .05f);
                    // Only the presence of the option counts: `cut=0` cuts as well.
                    solid.cuts = line.Find("cut") != null;
                    // Links count for tubes only; other shapes look for an existing bone of that
                    // name. Each copy and each side of a tube gets a chain of its own.
                    solid.bone = links > 0 && solid is Tube tube ? AddChain(toy, tube, line, boneName, links, index, side) : FindBone(toy, boneName, side);
                    toy.solids.Add(solid);
                }
    }

    /// <summary>`tube tail:4 …` makes the bones tail1 to tail4 along the tube.</summary>
    private static int AddChain(Toy toy, Tube tube, WrittenLine line, string name, int links, int index, Side side)
    {
        int parent = FindParent(toy, line, side) ?? 0;
        // Copies of a ring need different bone names: `tail:2 ring=3` gives taila1, taila2, tailb1
        // and so on.
        string copy = line.Find("ring") != null ? ((char)('a' + index)).ToString() : "";
        tube.chain = new int[links];
        for (int i = 0; i < links; i++)
        {
            // Four links start at 0, .25, .5 and .75, so no bone stands at the far end. Count - 1
            // is read before the new bone is added and therefore means the previous link.
            toy.bones.Add(new Bone($"{name}{copy}{i + 1}{side.suffix}", i == 0 ? parent : toy.bones.Count - 1, tube.PointAt(i / (float)links)));
            tube.chain[i] = toy.bones.Count - 1;
        }
        // The solid itself belongs to the first link; the others are reached through tube.chain.
        return tube.chain[0];
    }

    private static IEnumerable<Solid> Shape(WrittenLine line, Copy copy, int index)
    {
        var numbers = line.numbers;
        // Adding the index makes the copies in a ring differ from each other.
        int seed = (int)line.Number("seed", 1) + index;
        var centre = copy.Point(line.Vector(0));
        // Turn and up are asked for before the shape is known, so `rot` and `up` are accepted on
        // every shape, even one that does not use them.
        var turn = copy.Turn(line.Vector("rot", Vector3.Zero));
        var up = copy.Direction(line.Vector("up", Vector3.UnitZ));
        // Three numbers from this place on are three radii; with fewer, the first serves for all
        // axes, so `0 1 0 .5` is a round ball.
        Vector3 Radii(int at) => numbers.Length > at + 2 ? line.Vector(at) : new Vector3(numbers[at]);

        switch (line.kind.TrimEnd('*'))
        {
            case "ball": return [new Ball(centre, Radii(3), turn)];
            case "box": return [new Box(centre, line.Vector(3), line.Number("round", .04f), turn)];
            case "torus": return [new Torus(centre, numbers[3], numbers[4], turn)];
            case "rock": return [Facets.Rock(centre, Radii(3), seed, (int)line.Number("n", 18), line.Number("bevel", .03f), line.Number("rough", .16f))];
            case "gem": return [Facets.Gem(centre, copy.Point(line.Vector(3)), numbers[6], (int)line.Number("n", 6), line.Number("bevel", .008f), seed)];
            case "fluff": return [new Fluff(centre, Radii(3), (int)line.Number("n", 40), line.Number("b", .08f), seed, line.Number("kb", .03f), line.Number("low", -1))];
            case "yarn": return [new Yarn(centre, Radii(3), (int)line.Number("n", 7), (int)line.Number("threads", 7), line.Number("deep", .016f), seed)];
            case "spikes": return Spikes(line, copy, centre, Radii(3), seed);
            case "leaf":
                float width = numbers[6];
                // The thickness is a share of the width but at least .010: a width of .02 would
                // give .0056 and is raised.
                return [new Leaf(centre, copy.Point(line.Vector(3)), width, Max(.010f, width * line.Number("flat", .28f)), up,
                    copy.Direction(line.Vector("bend", Vector3.Zero)), line.Text("shape", "leaf"), line.Number("fat", .42f), line.Number("cup", 0))];
            case "tube":
                var (points, radii) = line.Path();
                return [new Tube([.. points.Select(copy.Point)], radii, line.Number("flat", 1), up, (int)line.Number("sub", 5))];
            default: throw new InvalidDataException($"'{line.kind}' is neither a shape nor a setting. Shapes: ball box tube torus leaf rock gem fluff yarn spikes.");
        }
    }

    /// <summary>Cones that grow out of a ball, spread around a direction.</summary>
    private static IEnumerable<Solid> Spikes(WrittenLine line, Copy copy, Vector3 centre, Vector3 radii, int seed)
    {
        // The cosine of the spread is the lowest height on a unit ball that a spike may have: 90
        // degrees gives 0, half the ball, and 180 gives -1, all of it.
        float length = line.numbers[6], thickness = line.numbers[7], lowest = Cos(line.Number("spread", 90) * PI / 180);
        int count = (int)line.Number("n", 12);
        var axis = Vector3.Normalize(line.Vector("dir", Vector3.UnitY));
        var x = Vector3.Normalize(Vector3.Cross(axis, Vector3.UnitX));
        var y = Vector3.Cross(axis, x);
        for (int i = 0; i < count; i++)
        {
            // Equal steps in height cover equal areas of a ball. With 12 spikes and a spread of
            // 90, high runs from about .97 to .05. The fixed turn of about 137.5 degrees keeps
            // successive spikes apart, and the seed turns the whole pattern.
            float high = 1 - (1 - lowest) * (i + .35f) / count, outward = Sqrt(1 - high * high), angle = i * 2.399963f + seed;
            var direction = copy.Direction(axis * high + (x * Cos(angle) + y * Sin(angle)) * outward);
            var foot = centre + radii * direction;
            // On a stretched ball the surface does not face along the direction from its centre;
            // dividing by the radii gives the true normal.
            var normal = Vector3.Normalize(direction / radii);
            // Begins one thickness below the surface, so that no gap shows around the foot.
            yield return new Tube([foot - normal * thickness, foot + normal * length], [thickness, line.Number("tip", .010f)], 1, Vector3.UnitZ, 1);
        }
    }

    // ---------------------------------------------------------------- paint

    private static void AddPaint(Toy toy, WrittenLine line)
    {
        int colour = FindColour(toy, line.Word(0));
        int? on = line.Find("on") is { } name ? FindColour(toy, name) : null;
        string kind = line.Word(1).TrimEnd('*');
        var numbers = line.numbers;
        // A volume is positive where paint lies and negative outside. These volumes need nothing
        // from the toy, so the rule ignores its argument.
        void Paint(Func<Vector3, float> volume) => toy.paints.Add(new PaintRule(colour, on, _ => volume));
        float Optional(int index, float otherwise) => numbers.Length > index ? numbers[index] : otherwise;

        switch (kind)
        {
            case "ball":
            case "tube":
                foreach (var side in line.Sides())
                {
                    // Paint knows pairs but no rings, hence a copy that only mirrors. Each side
                    // adds a rule of its own.
                    var copy = new Copy(side, Quaternion.Identity, Vector3.Zero);
                    var (points, radii) = kind == "tube" ? line.Path() : ([], []);
                    Solid solid = kind == "tube"
                        ? new Tube([.. points.Select(copy.Point)], radii, 1, Vector3.UnitZ, 4)
                        : new Ball(copy.Point(line.Vector(0)), numbers.Length > 5 ? line.Vector(3) : new Vector3(numbers[3]), copy.Turn(line.Vector("rot", Vector3.Zero)));
                    Paint(p => -solid.Distance(p));
                }
                break;
            case "above": Paint(p => p.Y - numbers[0] + Wave(p)); break;                        // height, then height and number of waves
            case "below": Paint(p => numbers[0] - p.Y + Wave(p)); break;
            case "front": Paint(p => p.Z - numbers[0]); break;
            case "wedges":                                                                      // number, width from -1 to 1: stripes of a beach ball
                // The cosine is above the width in as many wedges as numbers[0] says; a width of 0
                // paints half the circle. Multiplying by the distance from the axis and dividing
                // by the number makes the result roughly a length, and .02 keeps it from vanishing
                // on the axis.
                Paint(p => (Cos(numbers[0] * Atan2(p.X, p.Z)) - Optional(1, 0)) * (new Vector2(p.X, p.Z).Length() + .02f) / numbers[0]);
                break;
            case "grid":                                                                        // distance, width: squares; with a height, laid like bricks
                float height = Optional(2, numbers[0]);
                bool isWall = numbers.Length > 2;
                // Lines run midway between multiples of the distance: with distance .2 and width
                // .02, at .1 gives .01, on the line, and at 0 gives -.09, well off it.
                float Line(float at, float distance) => numbers[1] * .5f - Abs(at / distance - Floor(at / distance) - .5f) * distance;
                // Each row of bricks, counted by Floor, is shifted by half a brick. Adding x and z
                // lets the upright joints show on walls that face either way.
                Paint(p => Max(Line(p.Y, height), Line(isWall ? p.X + p.Z + Floor(p.Y / height + .5f) * numbers[0] * .5f : p.X, numbers[0])));
                break;
            case "bands":                                                                       // distance, width, first and last place along a tube
                // Read here and not inside the rule, which runs after the line has been checked
                // for leftovers.
                string bone = line.Text("bone", "");
                toy.paints.Add(new PaintRule(colour, on, t =>
                {
                    // A prefix is enough, because a chained tube hangs on its first link: `tail`
                    // finds tail1.
                    var tube = t.solids.OfType<Tube>().First(solid => t.bones[solid.bone].name.StartsWith(bone));
                    return p =>
                    {
                        // The part is the place within one repeat, from 0 to 1, with the band in
                        // its middle: distance .2 and width .05 put bands around .1, .3 and .5.
                        // The outer Min ends them at the first and last place.
                        float along = tube.Along(p), part = along / numbers[0];
                        part -= Floor(part);
                        return Min(numbers[1] * .5f - Abs(part - .5f) * numbers[0], Min(along - Optional(2, -9), Optional(3, 99) - along));
                    };
                }));
                break;
            case "spots":
                var seed = (int)line.Number("seed", 1);
                // Spots picks its centres from toy.skin, which is not filled while reading, so it
                // has to wait until the rule is given the toy.
                toy.paints.Add(new PaintRule(colour, on, t => Spots(t, (int)numbers[0], numbers[1], on, seed), isFine: true));
                break;
            default: throw new InvalidDataException($"Paint '{kind}' is unknown. Use ball tube above below front wedges grid bands spots.");
        }
        // Goes around the upright axis. A whole number of waves meets itself at the back, where
        // the angle jumps from PI to -PI; 2.5 waves would leave a step there.
        float Wave(Vector3 p) => numbers.Length > 1 ? numbers[1] * Sin(Atan2(p.X, p.Z) * Optional(2, 1)) : 0;
    }

    /// <summary>
    /// The same seed and the same skin give the same spots. There may be fewer than asked for,
    /// since the search ends after 4000 attempts.
    /// </summary>
    private static Func<Vector3, float> Spots(Toy toy, int count, float radius, int? on, int seed)
    {
        var random = new Random(seed);
        var spots = new List<(Vector3 centre, float radius)>();
        for (int attempt = 0; attempt < 4000 && spots.Count < count; attempt++)
        {
            var at = toy.skin.vertices[random.Next(toy.skin.vertices.Length)].position;
            // Leaves a gap between spots: for a radius of .1 centres stay .29 apart, while the two
            // largest spots reach only .115 each.
            if (spots.Any(s => (s.centre - at).Length() < radius * 2.9f))
                continue;
            // The solid whose surface is nearest decides which colour a place has.
            if (on != null && toy.solids.MinBy(solid => Abs(solid.Distance(at)))!.colour != on)
                continue;
            spots.Add((at, radius * (.65f + .5f * random.NextSingle())));
        }
        var fixedSpots = spots.ToArray();
        return p =>
        {
            // The lower limit of the result, and the answer when there are no spots at all.
            float inside = -.2f;
            foreach (var (centre, size) in fixedSpots)
                inside = Max(inside, size - (p - centre).Length());
            return inside;
        };
    }
}
