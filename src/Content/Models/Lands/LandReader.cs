namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>
/// Reads descriptions of land. All numbers are units of the scene, x to the right, z away from the camera.
///   land NAME width depth [chip] [over] [hole=w,d] [gates=wide]      gates: paths leave a chip in the middle of each side;
///       over: its ledges lie over the chips of a field, from wall to wall and never turned, so no two corners of it look alike
///   isle|water|ledge|path|sand|trim SHAPE [high=] [dome=] [face=] [soft] [cut]      trim: in the colour of a cliff's lip, above all
///       SHAPE: blob x z rx rz [turn=]      box x z rx rz      ring x z radius wide=      line x z x z ... wide=
///       dome: how far inwards it is round; face: how far inwards it has the colour of the cliff; soft: it has no cliff
///   corner|side KIND half [half across] [square] [apart=] [turn=] and all of the above      where four chips meet, or in the
///       middle of each side; write the same lines into all lands of a place
///   put THING x z [turn] [size=] [rare] [afloat]
///   grow THING count x z radius [size=] [rare] [afloat] [high] [foot] [clear=] [behind=]      high: on ledges; foot: close to
///       them; clear: not so near the middle; behind: only farther than this z, so that nothing tall stands before the camera
///   break THING x z [turn]      one of breakables.csv, on chips
///   spawn x z radius      four of them: where the groups of a wave appear
///   light NAME=value,...  how sun, sky and haze of the place are
///   lamp x y z reach r g b
///   tufts count · seed n · cell n · wobble n · level n (height of the water)
/// </summary>
public static class LandReader
{
    /// <param name="footOf">Radius in metres of what a thing takes of the ground; 0 for what one can walk through.</param>
    public static Land Read(string text, string file, Func<string, float> footOf)
    {
        Land? land = null;
        var random = new Random(1);
        WrittenLine.ReadAll(text, file, line =>
        {
            if (line.kind == "land")
                AddGates(land = Begin(line, text), line.Number("gates", 0));
            else
                Add(land ?? throw new InvalidDataException("A land begins with 'land NAME width depth'."), line, footOf, ref random);
        });
        if (land == null)
            throw new LineException(file, 1, "There is no land in this file. It begins with 'land NAME width depth'.");
        JoinGates(land);
        return land;
    }

    /// <summary>A field is laid of chips turned at random, so nothing but the paths through the gates may reach an edge.</summary>
    private static Func<Vector2, float> KeepInside(LandKind kind, Func<Vector2, float> distance)
    {
        // Shores slope, and ledges shade the ground at their foot.
        var rim = Land.CHIP / 2 - kind switch { LandKind.Water => 1, LandKind.Ledge => 1.2f, _ => .1f };
        return p => Min(distance(p), rim - Max(Abs(p.X), Abs(p.Y)));
    }

    private static Land Begin(WrittenLine line, string text) => new()
    {
        id = line.Word(0),
        text = text,
        size = line.Place(0),
        isChip = line.Has("chip"),
        isOver = line.Has("over"),
        hole = line.Find("hole")?.Split(',') is { } hole ? new Vector2(WrittenLine.Parse(hole[0]), WrittenLine.Parse(hole[1])) * Land.UNIT : default,
    };

    /// <summary>
    /// However chips are turned, the path of one goes on in the next. Around the field the same paths lead on for a little while.
    /// </summary>
    private static void AddGates(Land land, float wide)
    {
        const float INWARD = 1.1f, BEYOND = 2.6f;
        land.gates = wide * Land.UNIT;
        if (wide == 0)
            return;
        var (rim, from, to) = land.isChip ? (Land.CHIP / 2, -INWARD, .5f) : (land.hole.X / 2, -.5f, BEYOND);
        for (var side = 0; side < 4; side++)
        {
            var (sin, cos) = SinCos(side * PI / 2);
            for (var chip = land.isChip ? 0 : -1; chip <= (land.isChip ? 0 : 1); chip++)
            {
                Vector2 Place(float far) => new((rim + far) * cos - chip * Land.CHIP * sin, (rim + far) * sin + chip * Land.CHIP * cos);
                var (a, b) = (Place(from), Place(to));
                land.shapes.Add(new LandShape(LandKind.Path, p => wide * Land.UNIT / 2 - Distance(p, a, b), 0, false));
            }
        }
    }

    /// <summary>A path from each gate that the chip's own paths leave out, to the nearest of them.</summary>
    private static void JoinGates(Land land)
    {
        const float INWARD = 1.1f, ALONE = .45f, STEP = .25f;
        if (!land.isChip || land.gates == 0)
            return;
        for (var side = 0; side < 4; side++)
        {
            var (sin, cos) = SinCos(side * PI / 2);
            var inward = new Vector2(cos, sin);
            Vector2 gate = inward * (Land.CHIP / 2 - INWARD), ahead = inward * (Land.CHIP / 2 - 2 * INWARD);
            if (land.Path(ahead) > -ALONE)
                continue;
            var (goal, nearest) = (Vector2.Zero, float.MaxValue);
            for (var x = -Land.CHIP / 2; x < Land.CHIP / 2; x += STEP)
                for (var y = -Land.CHIP / 2; y < Land.CHIP / 2; y += STEP)
                    if (new Vector2(x, y) is var p && (p - gate).Length() is var far && far > INWARD * 1.5f && far < nearest && land.Path(p) > land.gates * .3f)
                        (goal, nearest) = (p, far);
            // A little out of the straight line, as people walk.
            var bend = (gate + goal) / 2 + new Vector2(-inward.Y, inward.X) * (nearest * .08f);
            land.shapes.Add(new LandShape(LandKind.Path, p => land.gates * .46f - Min(Distance(p, gate, bend), Distance(p, bend, goal)), 0, false));
        }
        land.things.RemoveAll(thing => thing.isSmall && !thing.isAfloat && land.Path(thing.place) > -.1f);
    }

    private static void Add(Land land, WrittenLine line, Func<string, float> footOf, ref Random random)
    {
        switch (line.kind)
        {
            case "tufts": land.tufts = (int)line.numbers[0]; break;
            case "seed": random = new Random(land.seed = (int)line.numbers[0]); break;
            case "cell": land.cell = line.numbers[0] * Land.UNIT; break;
            case "wobble": land.wobble = line.numbers[0]; break;
            case "beach": land.beach = line.numbers[0] * Land.UNIT; break;
            case "level": land.waterLevel = line.numbers[0] * Land.UNIT; break;
            case "light":
                land.light = string.Join(", ", line.TakeAll().Skip(1).Select(static part => part.Split('=')).Select(static field => field[1].Contains(',') ? $"{field[0]}: [{field[1]}]" : $"{field[0]}: {field[1]}"));
                land.lightLine = line.place;
                break;
            case "lamp":
                land.lamps.Add(new LandLamp(new Vector3(line.numbers[0], line.numbers[1], line.numbers[2]) * Land.UNIT, line.numbers[3] * Land.UNIT, new(line.numbers[4], line.numbers[5], line.numbers[6])));
                break;
            case "corner" or "side": AddRims(land, line, line.kind == "corner"); break;
            case "spawn": land.spawns.Add((line.Place(0), line.numbers[2] * Land.UNIT)); break;
            case "put": land.things.Add(Thing(line, footOf) with { place = line.Place(0), turn = line.numbers.ElementAtOrDefault(2) }); break;
            case "break": land.breakables.Add(new(line.Word(0), line.Place(0), line.numbers.ElementAtOrDefault(2), 1, false, false) { line = line.place }); break;
            case "grow": Grow(land, line, Thing(line, footOf), footOf, random); break;
            default:
                if (!Enum.TryParse(line.kind, ignoreCase: true, out LandKind kind))
                    throw new InvalidDataException($"'{line.kind}' is unknown. There are isle water ledge path sand trim corner side put grow break spawn light lamp tufts seed cell wobble beach level.");
                land.shapes.Add(Make(kind, land.isChip && !line.Has("cut") ? KeepInside(kind, Shape(line)) : Shape(line), line));
                break;
        }
    }

    private static LandThing Thing(WrittenLine line, Func<string, float> footOf) =>
        new(line.Word(0), default, 0, line.Number("size", 1), line.Has("rare"), footOf(line.Word(0)) == 0) { isAfloat = line.Has("afloat") };

    private static LandShape Make(LandKind kind, Func<Vector2, float> distance, WrittenLine line) =>
        new(kind, distance, line.Number("high", 4) * Land.UNIT, line.Has("cut"), line.Has("soft") ? -9 : line.Number("face", .23f / Land.UNIT) * Land.UNIT, line.Number("dome", 0) * Land.UNIT);

    /// <summary>
    /// Ground of one kind about each point where four chips meet, or in the middle of each side of a chip. Every chip has its
    /// part of it, the same on all sides, so it is whole however chips are turned, and what lies around the field may put things on it.
    /// </summary>
    private static void AddRims(Land land, WrittenLine line, bool isCorner)
    {
        var kind = WrittenLine.Choice<LandKind>(line.Word(0));
        var along = line.numbers[0] * Land.UNIT;
        var across = line.numbers.Length > 1 ? line.numbers[1] * Land.UNIT : along;
        var round = line.Has("square") ? .5f : across;
        var half = new Vector2(along, across);
        var shift = line.Number("apart", 0) * Land.UNIT;
        var (sin, cos) = SinCos(line.Number("turn", 0) * PI / 180);
        var far = land.isChip ? 1 : 3;
        for (var x = -far; x <= far; x++)
            for (var y = -far; y <= far; y++)
                if (isCorner ? x % 2 != 0 && y % 2 != 0 : (x + y) % 2 != 0)
                {
                    var centre = new Vector2(x, y) * (Land.CHIP / 2);
                    // Turned with its side. A piece apart from the middle has a partner, so that both halves of the side are alike.
                    var isUpright = !isCorner && x % 2 != 0;
                    foreach (var apart in shift == 0 ? [0f] : new[] { shift, -shift })
                        land.shapes.Add(Make(kind, p => Box(Turn(isUpright ? new(p.Y - centre.Y - apart, centre.X - p.X) : new(p.X - centre.X - apart, p.Y - centre.Y)), half, round), line) with { isRim = true });
                }

        Vector2 Turn(Vector2 p) => new(p.X * cos - p.Y * sin, p.X * sin + p.Y * cos);

        static float Box(Vector2 p, Vector2 half, float round)
        {
            var beyond = Vector2.Abs(p) - half + new Vector2(round);
            return round - Vector2.Max(beyond, Vector2.Zero).Length() - Min(Max(beyond.X, beyond.Y), 0);
        }
    }

    private static Func<Vector2, float> Shape(WrittenLine line)
    {
        if (line.Word(0) == "line")
        {
            var points = Enumerable.Range(0, line.numbers.Length / 2).Select(i => line.Place(i * 2)).ToArray();
            if (line.kind is "ledge" or "trim")         // borders far from the middle of a sharp bend would cross
                points = Bend(Bend(points));
            var wide = line.Number("wide", 4) * Land.UNIT / 2;
            return p => wide - points.Zip(points.Skip(1), (a, b) => Distance(p, a, b)).Min();
        }
        if (line.Word(0) == "ring")
        {
            var (middle, radius, half) = (line.Place(0), line.numbers[2] * Land.UNIT, line.Number("wide", 2) * Land.UNIT / 2);
            return p => half - Abs((p - middle).Length() - radius);
        }
        if (line.Word(0) == "box")
        {
            var (middle, half) = (line.Place(0), line.Place(2));
            return p => Min(half.X - Abs(p.X - middle.X), half.Y - Abs(p.Y - middle.Y));
        }
        if (line.Word(0) != "blob")
            throw new InvalidDataException("A land is made of 'blob x z rx rz', 'box x z rx rz', 'ring x z radius wide=' and 'line x z x z ... wide='.");
        Vector2 centre = line.Place(0), radii = line.Place(2);
        var (sin, cos) = SinCos(-line.Number("turn", 0) * PI / 180);
        return p =>
        {
            p -= centre;
            p = new Vector2(p.X * cos - p.Y * sin, p.X * sin + p.Y * cos) / radii;
            return (1 - p.Length()) * Min(radii.X, radii.Y);
        };
    }

    /// <summary>Cuts all corners, and keeps both ends.</summary>
    private static Vector2[] Bend(Vector2[] points) => points.Length < 3 ? points
        : [points[0], .. points.Zip(points.Skip(1), static (a, b) => new[] { Vector2.Lerp(a, b, .25f), Vector2.Lerp(a, b, .75f) }).SelectMany(static pair => pair).Skip(1).SkipLast(1), points[^1]];

    /// <summary>Many of one kind in a round area, apart from each other and from what is there already.</summary>
    private static void Grow(Land land, WrittenLine line, LandThing thing, Func<string, float> footOf, Random random)
    {
        const int ATTEMPTS = 60;
        var count = (int)line.numbers[0];
        var (centre, radius, foot) = (line.Place(1), line.numbers[3] * Land.UNIT, footOf(thing.name));
        var (clear, behind) = (line.Number("clear", 0) * Land.UNIT, line.Number("behind", -999) * Land.UNIT);
        var (isOnLedge, isAtFoot) = (line.Has("high"), line.Has("foot"));
        for (var attempt = 0; attempt < count * ATTEMPTS && count > 0; attempt++)
        {
            float angle = Tau * random.NextSingle(), far = radius * Sqrt(random.NextSingle()), own = thing.size * (.85f + .35f * random.NextSingle());
            var p = centre + far * new Vector2(Cos(angle), Sin(angle));
            if (!(thing.isAfloat ? IsFreeWater(p, own) : IsFreeGround(p, own)))
                continue;
            land.things.Add(thing with { place = p, turn = angle * 170, size = own });
            count--;
        }

        bool IsFreeWater(Vector2 p, float own) => land.Shore(p) <= -.35f && !land.things.Exists(other => (other.place - p).Length() < .35f * own);

        bool IsFreeGround(Vector2 p, float own)
        {
            var ledge = land.Ledge(p);
            return p.Length() > clear && p.Y > behind
                && Abs(p.X) < land.size.X / 2 - foot * own && Abs(p.Y) < land.size.Y / 2 - foot * own
                && !(land.hole != default && Abs(p.X) < land.hole.X / 2 + foot && Abs(p.Y) < land.hole.Y / 2 + foot)
                && land.Shore(p) > .9f && land.Path(p) < -.15f - foot * .5f
                && (isOnLedge ? ledge.distance > .5f + foot : ledge.distance < -.3f - foot || ledge.height == 0)
                && (!isAtFoot || ledge.distance > -.8f - foot * 1.6f)
                && land.things.TrueForAll(other => (other.place - p).Length() > footOf(other.name) * other.size + foot * own + .12f);
        }
    }

    private static Vector2 Place(this WrittenLine line, int at) => new Vector2(line.numbers[at], line.numbers[at + 1]) * Land.UNIT;

    /// <summary>From a point to a straight line between two others.</summary>
    private static float Distance(Vector2 p, Vector2 from, Vector2 to)
    {
        var axis = to - from;
        p -= from;
        return (p - axis * Math.Clamp(Vector2.Dot(p, axis) / axis.LengthSquared(), 0, 1)).Length();
    }
}
