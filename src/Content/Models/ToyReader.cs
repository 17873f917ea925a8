namespace Content.Models;

using System.Globalization;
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
        var number = 0;
        foreach (var row in text.Split('\n'))
        {
            number++;
            var line = new Line(row);
            if (line.kind == "")
                continue;
            try
            {
                if (line.kind is "toy" or "creature")
                {
                    toys.Add(Begin(line));
                    toys[^1].colours.AddRange(shared.colours);
                    toys[^1].text = shared.text;
                    toys[^1].file = file;
                }
                else if (toys.Count > 0)
                    Add(toys[^1], line, number);
                else if (line.kind == "col")
                {
                    // Colours above the first toy belong to all of them.
                    AddColour(shared, line);
                    shared.text += row + "\n";
                    line.CheckOptions();
                    continue;
                }
                else
                    throw new InvalidDataException("A toy begins with 'toy NAME prop METRES' or 'creature NUMBER NAME BUILD METRES'.");
                line.CheckOptions();
                toys[^1].text += row + "\n";
            }
            catch (Exception error) when (error is InvalidDataException or FormatException or ArgumentException or IndexOutOfRangeException)
            {
                throw new ToyException(file, number, $"'{row.Trim()}': {error.Message}", error);
            }
        }
        return toys;
    }

    private static Toy Begin(Line line)
    {
        var at = line.kind == "creature" ? 1 : 0;
        var toy = new Toy
        {
            id = line.words[0],
            plan = line.words[1],
            number = at == 1 ? (int)line.numbers[0] : 0,
            metres = line.numbers[at],
            foot = line.Number("foot", 0),
            headTop = line.numbers.Count > at + 1 ? line.numbers[at + 1] : 1,
        };
        if (toy.isProp)
            toy.bones.Add(new Bone("root", -1, Vector3.Zero));
        return toy;
    }

    private static void Add(Toy toy, Line line, int number)
    {
        switch (line.kind)
        {
            case "cell": toy.cell = line.numbers[0]; break;
            case "col": AddColour(toy, line); break;
            case "bone": AddBone(toy, line); break;
            case "paint": AddPaint(toy, line); break;
            case "eye": AddFace(toy, line, FaceKind.Eye, number); break;
            case "mouth": AddFace(toy, line, FaceKind.Mouth, number); break;
            case "blush": AddFace(toy, line, FaceKind.Blush, number); break;
            case "tempo":
                foreach (var name in line.options)
                    toy.tempo[name] = line.Number(name, 0);
                break;
            case "face":
                foreach (var name in line.options)
                    toy.face[name] = line.Text(name, "");
                break;
            default: AddSolids(toy, line); break;
        }
    }

    private static void AddColour(Toy toy, Line line)
    {
        if (toy.colours.Count == Toy.MAX_COLOURS)
            throw new InvalidDataException($"A toy has at most {Toy.MAX_COLOURS} colours. Let two parts share one.");
        var usual = Colour.FromHex(line.words[1]);
        toy.colours.Add(new Colour(line.words[0], usual, line.words.Count > 2 ? Colour.FromHex(line.words[2]) : usual,
            line.Number("soft", 0), line.Number("gloss", 0), line.Number("glow", 0)));
    }

    private static void AddBone(Toy toy, Line line)
    {
        foreach (var side in line.Sides())
        {
            int parent = line.parent == null ? (toy.bones.Count > 0 ? 0 : -1) : FindBone(toy, line.parent, side);
            toy.bones.Add(new Bone(line.words[0].TrimEnd('*') + side.suffix, parent, side.Mirror(line.Vector(0))));
        }
    }
    private static int FindBone(Toy toy, string name, Side side)
    {
        int bone = toy.bones.FindIndex(b => b.name == name || b.name == name + side.suffix);
        return bone >= 0 ? bone : throw new InvalidDataException($"Bone '{name}' is unknown. Add it above this line.");
    }
    private static int FindColour(Toy toy, string name)
    {
        int colour = toy.colours.FindIndex(c => c.name == name);
        return colour >= 0 ? colour : throw new InvalidDataException($"Colour '{name}' is unknown. Add it with 'col'.");
    }

    private static void AddFace(Toy toy, Line line, FaceKind kind, int number)
    {
        foreach (var side in line.Sides())
            toy.faceParts.Add(new FacePart(kind, side.Mirror(new(line.numbers[0], line.numbers[1], 0)), line.numbers[2], line.numbers[3], side.sign,
                line.Number("roll", 0) * side.sign, side.Mirror(Vector3.Normalize(line.Vector("dir", Vector3.UnitZ))), line.Number("far", 2), number));
    }

    // ---------------------------------------------------------------- solids

    private static void AddSolids(Toy toy, Line line)
    {
        // `tail:4` makes a chain of four bones, `ear*:3` one on each side.
        var bone = line.words[0].Split(':');
        var (boneName, links) = (bone[0].TrimEnd('*'), bone.Length > 1 ? int.Parse(bone[1]) : 0);
        int colour = FindColour(toy, line.words[1]);

        foreach (var side in line.Sides())
            foreach (var (index, copy) in line.Copies(side))
                foreach (var solid in Shape(line, copy, index))
                {
                    solid.colour = colour;
                    solid.blend = line.Number("k", .05f);
                    solid.cuts = line.Find("cut") != null;
                    solid.bone = links > 0 && solid is Tube tube ? AddChain(toy, tube, line, boneName, links, index, side) : FindBone(toy, boneName, side);
                    toy.solids.Add(solid);
                }
    }

    /// <summary>`tube tail:4 …` makes the bones tail1 to tail4 along the tube.</summary>
    private static int AddChain(Toy toy, Tube tube, Line line, string name, int links, int index, Side side)
    {
        int parent = line.parent == null ? 0 : FindBone(toy, line.parent, side);
        string copy = line.copies > 1 ? ((char)('a' + index)).ToString() : "";
        tube.chain = new int[links];
        for (int i = 0; i < links; i++)
        {
            toy.bones.Add(new Bone($"{name}{copy}{i + 1}{side.suffix}", i == 0 ? parent : toy.bones.Count - 1, tube.PointAt(i / (float)links)));
            tube.chain[i] = toy.bones.Count - 1;
        }
        return tube.chain[0];
    }

    private static IEnumerable<Solid> Shape(Line line, Copy copy, int index)
    {
        var numbers = line.numbers;
        int seed = (int)line.Number("seed", 1) + index;
        var centre = copy.Point(line.Vector(0));
        var turn = copy.Turn(line.Vector("rot", Vector3.Zero));
        var up = copy.Direction(line.Vector("up", Vector3.UnitZ));
        Vector3 Radii(int at) => numbers.Count > at + 2 ? line.Vector(at) : new Vector3(numbers[at]);

        switch (line.kind)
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
                return [new Leaf(centre, copy.Point(line.Vector(3)), width, Max(.010f, width * line.Number("flat", .28f)), up,
                    copy.Direction(line.Vector("bend", Vector3.Zero)), line.Text("shape", "leaf"), line.Number("fat", .42f), line.Number("cup", 0))];
            case "tube":
                var (points, radii) = line.Path(0);
                return [new Tube([.. points.Select(copy.Point)], radii, line.Number("flat", 1), up, (int)line.Number("sub", 5))];
            default: throw new InvalidDataException($"'{line.kind}' is neither a shape nor a setting. Shapes: ball box tube torus leaf rock gem fluff yarn spikes.");
        }
    }

    /// <summary>Cones that grow out of a ball, spread around a direction.</summary>
    private static IEnumerable<Solid> Spikes(Line line, Copy copy, Vector3 centre, Vector3 radii, int seed)
    {
        float length = line.numbers[6], thickness = line.numbers[7], lowest = Cos(line.Number("spread", 90) * PI / 180);
        int count = (int)line.Number("n", 12);
        var axis = Vector3.Normalize(line.Vector("dir", Vector3.UnitY));
        var x = Vector3.Normalize(Vector3.Cross(axis, Vector3.UnitX));
        var y = Vector3.Cross(axis, x);
        for (int i = 0; i < count; i++)
        {
            float high = 1 - (1 - lowest) * (i + .35f) / count, outward = Sqrt(1 - high * high), angle = i * 2.399963f + seed;
            var direction = copy.Direction(axis * high + (x * Cos(angle) + y * Sin(angle)) * outward);
            var foot = centre + radii * direction;
            var normal = Vector3.Normalize(direction / radii);
            yield return new Tube([foot - normal * thickness, foot + normal * length], [thickness, line.Number("tip", .010f)], 1, Vector3.UnitZ, 1);
        }
    }

    // ---------------------------------------------------------------- paint

    private static void AddPaint(Toy toy, Line line)
    {
        int colour = FindColour(toy, line.words[0]);
        int? on = line.Find("on") is { } name ? FindColour(toy, name) : null;
        string kind = line.words[1].TrimEnd('*');
        var numbers = line.numbers;
        void Paint(Func<Vector3, float> volume) => toy.paints.Add(new PaintRule(colour, on, _ => volume));
        float Optional(int index, float otherwise) => numbers.Count > index ? numbers[index] : otherwise;

        switch (kind)
        {
            case "ball":
            case "tube":
                foreach (var side in line.Sides())
                {
                    var copy = new Copy(side, Quaternion.Identity, Vector3.Zero);
                    var (points, radii) = kind == "tube" ? line.Path(0) : ([], []);
                    Solid solid = kind == "tube"
                        ? new Tube([.. points.Select(copy.Point)], radii, 1, Vector3.UnitZ, 4)
                        : new Ball(copy.Point(line.Vector(0)), numbers.Count > 5 ? line.Vector(3) : new Vector3(numbers[3]), copy.Turn(line.Vector("rot", Vector3.Zero)));
                    Paint(p => -solid.Distance(p));
                }
                break;
            case "above": Paint(p => p.Y - numbers[0] + Wave(p)); break;                        // height, then height and number of waves
            case "below": Paint(p => numbers[0] - p.Y + Wave(p)); break;
            case "front": Paint(p => p.Z - numbers[0]); break;
            case "wedges":                                                                      // number, width from -1 to 1: stripes of a beach ball
                Paint(p => (Cos(numbers[0] * Atan2(p.X, p.Z)) - Optional(1, 0)) * (new Vector2(p.X, p.Z).Length() + .02f) / numbers[0]);
                break;
            case "grid":                                                                        // distance, width: squares; with a height, laid like bricks
                float height = Optional(2, numbers[0]);
                bool isWall = numbers.Count > 2;
                float Line(float at, float distance) => numbers[1] * .5f - Abs(at / distance - Floor(at / distance) - .5f) * distance;
                Paint(p => Max(Line(p.Y, height), Line(isWall ? p.X + p.Z + Floor(p.Y / height + .5f) * numbers[0] * .5f : p.X, numbers[0])));
                break;
            case "bands":                                                                       // distance, width, first and last place along a tube
                string bone = line.Text("bone", "");
                toy.paints.Add(new PaintRule(colour, on, t =>
                {
                    var tube = t.solids.OfType<Tube>().First(solid => t.bones[solid.bone].name.StartsWith(bone));
                    return p =>
                    {
                        float along = tube.Along(p), part = along / numbers[0];
                        part -= Floor(part);
                        return Min(numbers[1] * .5f - Abs(part - .5f) * numbers[0], Min(along - Optional(2, -9), Optional(3, 99) - along));
                    };
                }));
                break;
            case "spots":
                var seed = (int)line.Number("seed", 1);
                toy.paints.Add(new PaintRule(colour, on, t => Spots(t, (int)numbers[0], numbers[1], on, seed), isFine: true));
                break;
            default: throw new InvalidDataException($"Paint '{kind}' is unknown. Use ball tube above below front wedges grid bands spots.");
        }
        float Wave(Vector3 p) => numbers.Count > 1 ? numbers[1] * Sin(Atan2(p.X, p.Z) * Optional(2, 1)) : 0;
    }

    private static Func<Vector3, float> Spots(Toy toy, int count, float radius, int? on, int seed)
    {
        var random = new Random(seed);
        var spots = new List<(Vector3 centre, float radius)>();
        for (int attempt = 0; attempt < 4000 && spots.Count < count; attempt++)
        {
            var at = toy.skin.vertices[random.Next(toy.skin.vertices.Length)].position;
            if (spots.Any(s => (s.centre - at).Length() < radius * 2.9f))
                continue;
            if (on != null && toy.solids.MinBy(solid => Abs(solid.Distance(at)))!.colour != on)
                continue;
            spots.Add((at, radius * (.65f + .5f * random.NextSingle())));
        }
        var fixedSpots = spots.ToArray();
        return p =>
        {
            float inside = -.2f;
            foreach (var (centre, size) in fixedSpots)
                inside = Max(inside, size - (p - centre).Length());
            return inside;
        };
    }

    // ---------------------------------------------------------------- one line

    /// <summary>A star makes a mirrored pair: left as written, right on the other side.</summary>
    private readonly record struct Side(float sign, string suffix)
    {
        public Vector3 Mirror(Vector3 v) => v with { X = v.X * sign };
    }

    /// <summary>Where a copy of a ring stands, seen from the place that is written down.</summary>
    private readonly record struct Copy(Side side, Quaternion ring, Vector3 around)
    {
        public Vector3 Point(Vector3 p) => side.Mirror(Vector3.Transform(p - around, ring) + around);
        public Vector3 Direction(Vector3 d) => side.Mirror(Vector3.Transform(d, ring));
        public Quaternion Turn(Vector3 degrees)
        {
            var turn = ring * Solid.Turned(degrees);
            return side.sign < 0 ? new Quaternion(turn.X, -turn.Y, -turn.Z, turn.W) : turn;
        }
    }

    sealed class Line
    {
        public readonly string kind = "";
        public readonly List<string> words = [];
        public readonly List<float> numbers = [];
        public readonly string? parent;
        private readonly Dictionary<string, string> m_options = [];
        private readonly HashSet<string> m_known = [];
        private readonly bool m_isPair;

        public IEnumerable<string> options => m_options.Keys;

        public Line(string text)
        {
            var parts = text.Split('#')[0].Split((char[])[' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length == 0)
                return;
            kind = parts[0].TrimEnd('*');
            foreach (var part in parts.Skip(1))
                if (part[0] == '<')
                    parent = part[1..];
                else if (part.Contains('='))
                    m_options[part.Split('=')[0]] = part.Split('=')[1];
                else if (kind != "col" && float.TryParse(part, CultureInfo.InvariantCulture, out float number))
                    numbers.Add(number);
                else
                    words.Add(part);
            m_isPair = parts[0].EndsWith('*') || words.Any(word => word.Split(':')[0].EndsWith('*'));
        }

        public string? Find(string option)
        {
            m_known.Add(option);
            return m_options.GetValueOrDefault(option);
        }

        /// <summary>To be called when the line has been read: what nobody has asked for is misspelt, or means nothing here.</summary>
        public void CheckOptions()
        {
            if (m_options.Keys.FirstOrDefault(option => !m_known.Contains(option)) is { } unknown)
                throw new InvalidDataException($"'{unknown}=' means nothing here. There are {string.Join(" ", m_known.Order().Select(option => option + "="))}.");
        }

        public float Number(string option, float otherwise) => Find(option) is { } text ? Parse(text) : otherwise;
        public string Text(string option, string otherwise) => Find(option) ?? otherwise;
        public Vector3 Vector(int at) => numbers.Count > at + 2 ? new(numbers[at], numbers[at + 1], numbers[at + 2]) : Vector3.Zero;
        public Vector3 Vector(string option, Vector3 otherwise)
        {
            if (Find(option) is not { } text)
                return otherwise;
            var parts = text.Split(',');
            return new(Parse(parts[0]), Parse(parts[1]), Parse(parts[2]));
        }
        private static float Parse(string text) => float.Parse(text, CultureInfo.InvariantCulture);

        /// <summary>Places and radii: four numbers each.</summary>
        public (Vector3[] points, float[] radii) Path(int at)
        {
            int count = (numbers.Count - at) / 4;
            return ([.. Enumerable.Range(0, count).Select(i => Vector(at + i * 4))], [.. Enumerable.Range(0, count).Select(i => numbers[at + i * 4 + 3])]);
        }

        public Side[] Sides() => m_isPair ? [new(1, Suffix("L")), new(-1, Suffix("R"))] : [new(1, "")];
        // A pair of solids may share one bone in the middle: then the star stands behind the shape, not behind the bone.
        string Suffix(string letter) => words.Count > 0 && words[0].Split(':')[0].EndsWith('*') ? letter : "";

        public int copies => int.Parse(Text("ring", "1").TrimEnd('x', 'y', 'z'));

        /// <summary>`ring=5z` repeats a solid five times around the z axis through `at`, over the whole circle or an `arc`.</summary>
        public IEnumerable<(int index, Copy copy)> Copies(Side side)
        {
            var axis = Text("ring", "1")[^1] switch { 'x' => Vector3.UnitX, 'z' => Vector3.UnitZ, _ => Vector3.UnitY };
            float arc = Number("arc", 360), phase = Number("phase", 0);
            for (int i = 0; i < copies; i++)
            {
                float angle = phase + (arc >= 360 ? arc * i / copies : copies == 1 ? 0 : arc * (i / (copies - 1f) - .5f));
                yield return (i, new Copy(side, Quaternion.CreateFromAxisAngle(axis, angle * PI / 180), Vector("at", Vector3.Zero)));
            }
        }
    }
}
