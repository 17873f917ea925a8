namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>What a part of a land is, told by a distance to its edge that is positive inside.</summary>
public enum LandKind { Isle, Water, Ledge, Path, Sand, Trim }

/// <summary>A blob or a stroke of one kind. A cutting one takes away from those of its kind before it.</summary>
/// <param name="face">How far inwards of a ledge its cliff is seen: a whole dome may be crust. Below 0 it has none.</param>
/// <param name="isRim">Crosses the sides of a chip, so nothing inside one chip may change it.</param>
/// <param name="dome">0 for a cliff with a flat top, otherwise how far inwards its round top still rises.</param>
public sealed record LandShape(LandKind kind, Func<Vector2, float> distance, float height, bool cuts, float face = .23f, float dome = 0, bool isRim = false);

/// <summary>A thing that stands on the land.</summary>
public sealed record LandThing(string name, Vector2 place, float turn, float size, bool isRare, bool isSmall)
{
    public bool isAfloat;

    /// <summary>Of its file.</summary>
    public int line;
}

/// <summary>A light that reaches only what is near it.</summary>
public sealed record LandLamp(Vector3 place, float reach, Vector3 colour);

/// <summary>
/// A piece of land: a few shapes, from which height, paint, foam and planting follow. Everything here is in metres, x to the
/// right and y away from whoever looks.
/// </summary>
public sealed class Land
{
    public const float UNIT = 1 / ToyModel.UNITS_PER_METRE;
    public const float CHIP = 50 * UNIT;

    /// <summary>How far the sea goes on beyond the land.</summary>
    private const float HORIZON = 60;

    /// <summary>Where a cliff begins to rise, from the border of its ledge inwards.</summary>
    private const float FOOT = -.24f;

    /// <summary>How far around a field one looks closely.</summary>
    private const float NEAR = 15 * UNIT;

    public string id = "", text = "";
    public Vector2 size;
    public bool isChip;                     // joins its neighbours at every quarter turn
    public Vector2 hole;                    // of outer scenery: the field itself
    public bool isOver;                     // heights that lie over the chips of a field and are never turned with them
    public float gates;                     // width of the paths that leave a chip in the middle of each side
    public float cell = .1f, waterLevel = -.30f, wobble = .22f, beach = .62f;
    public int tufts;
    public int seed = 1;

    /// <summary>Fields of the place's <see cref="Engine.Scenery"/>, as the content compiler reads them.</summary>
    public string light = "";
    public int lightLine;

    public readonly List<LandLamp> lamps = [];

    /// <summary>Where the groups of a wave appear, with the radius of each.</summary>
    public readonly List<(Vector2 place, float radius)> spawns = [];
    public readonly List<LandShape> shapes = [];
    public readonly List<LandThing> things = [];

    /// <summary>Places of things that skills can break; they stand there only in a battle.</summary>
    public readonly List<LandThing> breakables = [];

    /// <summary>0 on the edge of a chip, where every piece of land is the same, 1 in the open.</summary>
    public float Freedom(Vector2 p) => Noise.Step(0, 1.5f, FromSeam(p));

    /// <summary>From where this land meets the next one.</summary>
    private float FromSeam(Vector2 p)
    {
        var (x, y) = (Abs(p.X), Abs(p.Y));
        return isChip ? CHIP / 2 - Max(x, y) : hole != default ? Max(x - hole.X / 2, y - hole.Y / 2) : 9;
    }

    /// <param name="rimsAreBare">Below 0 where something else covers what crosses the sides of chips.</param>
    private float Distance(LandKind kind, Vector2 p, float nothing, float rimsAreBare = 9)
    {
        var distance = nothing;
        foreach (var shape in shapes)
            if (shape.kind == kind)
                distance = shape.cuts ? Min(distance, -shape.distance(p)) : Max(distance, shape.isRim ? Min(shape.distance(p), rimsAreBare) : shape.distance(p));
        return distance;
    }

    /// <summary>No border is quite straight.</summary>
    private float Wobble(Vector2 p, float scale, float offset) => (Noise.Soft(p.X * scale + offset, p.Y * scale + offset) - .5f) * wobble * 4 * Freedom(p);

    /// <summary>From the water's edge inland.</summary>
    public float Shore(Vector2 p)
    {
        var shore = shapes.Exists(shape => shape.kind == LandKind.Isle) ? Distance(LandKind.Isle, p, -9) + Wobble(p, .42f, 9) : 9;
        return shapes.Exists(shape => shape.kind == LandKind.Water) ? Min(shore, -Distance(LandKind.Water, p, -9) + Wobble(p, .6f, 5)) : shore;
    }

    /// <summary>What all ledges have in common at one place, worked out once for all: the height of a land is asked for millions of times.</summary>
    /// <param name="wobble">Of their borders.</param>
    /// <param name="shore">From the water's edge inland.</param>
    /// <param name="rimShore">The same for ledges that go on in the next chip: they know nothing of a pond in this one.</param>
    /// <param name="cut">How far a place lies outside of all that is cut out of them.</param>
    private readonly record struct LedgeGround(float wobble, float shore, float rimShore, float cut);

    private LedgeGround LedgeGroundAt(Vector2 p, float shore)
    {
        var (rimShore, cut, water) = (9f, 9f, Wobble(p, .6f, 5));
        foreach (var shape in shapes)
            if (shape.kind == LandKind.Water && shape.isRim)
                rimShore = Min(rimShore, -shape.distance(p) + water);
            else if (shape.kind == LandKind.Ledge && shape.cuts)
                cut = Min(cut, -shape.distance(p));
        return new(Wobble(p, .55f, 3), shore, rimShore, cut);
    }

    /// <summary>From the foot of the nearest ledge, and how high that ledge is.</summary>
    public (float distance, float height) Ledge(Vector2 p)
    {
        var (best, height, wobble) = (-9f, 0f, Wobble(p, .55f, 3));
        foreach (var shape in shapes)
        {
            if (shape.kind != LandKind.Ledge)
                continue;
            var distance = shape.distance(p) + wobble;
            if (shape.cuts)
                best = Min(best, -distance);
            else if (distance > best)
                (best, height) = (distance, shape.height);
        }
        return (best, height);
    }

    public float Path(Vector2 p) => Distance(LandKind.Path, p, -9) + Wobble(p, 1.1f, 1) * .4f;

    public float Height(Vector2 p)
    {
        var shore = Shore(p);
        var height = 1.3f * (Noise.Step(-2.2f, .95f, shore) - 1) + .035f * (Noise.Soft(p.X * .7f, p.Y * .7f) - .5f) * Noise.Step(.5f, 2, shore) * Freedom(p);
        LedgeGround? ground = null;
        // Each stands on those before it, so steps are written from low to high.
        foreach (var shape in shapes)
            if (shape.kind == LandKind.Ledge && !shape.cuts && Inside(shape, p, ground ??= LedgeGroundAt(p, shore)) is > FOOT and var inside)
                height += Max(0, shape.height + TopOf(shape, inside) - Max(height, 0)) * Rise(shape, inside);
        return height;
    }

    /// <summary>From the foot of one ledge.</summary>
    private static float Inside(LandShape ledge, Vector2 p, in LedgeGround ground) =>
        Min(Min(ledge.distance(p) + ground.wobble, (ledge.isRim ? ground.rimShore : ground.shore) - .9f), ground.cut);

    /// <summary>From 0 at the foot of a ledge to 1 on its top.</summary>
    private static float Rise(LandShape shape, float ledge)
    {
        if (shape.dome == 0)
            return Noise.Step(FOOT, .34f, ledge);
        // Steep at its foot, but not upright: no grid has corners for that.
        const float START = .98f;
        var (far, foot) = (START * (1 - Math.Clamp(ledge / shape.dome, 0, 1)), Sqrt(1 - START * START));
        return ledge < 0 ? 0 : (Sqrt(1 - far * far) - foot) / (1 - foot);
    }

    /// <summary>A flat top still rises a little.</summary>
    private static float TopOf(LandShape shape, float ledge) => shape.dome == 0 ? .25f * Noise.Step(.3f, 3, ledge) : 0;

    public float HeightOf(LandThing thing) => thing.isAfloat ? waterLevel : Height(thing.place);

    /// <summary>Positive where something of this height is not buried below something else. A distance, so that borders are smooth.</summary>
    private static float Bare(float height, float other) => (height - other + .05f) * 4;

    /// <summary>Where one can walk: neither water nor the foot of a ledge. Positive on free ground.</summary>
    public float Room(Vector2 p) => Min(Shore(p) - .55f, -Ledge(p).distance - .35f);

    // ---------------------------------------------------------------- ground

    /// <param name="shades">Things that darken the ground at their foot: place and radius.</param>
    public Vertex GroundAt(Vector2 p, IReadOnlyList<(Vector2 place, float radius)> shades)
    {
        const float E = .05f;
        var height = Height(p);
        var slope = new Vector2(Height(p + new Vector2(E, 0)) - Height(p - new Vector2(E, 0)), Height(p + new Vector2(0, E)) - Height(p - new Vector2(0, E))) / (2 * E);
        var (ledge, high) = Ledge(p);
        var shore = Shore(p);
        ledge = Min(ledge, shore - .9f);
        var (cliff, lip) = (-1f, -1f);
        var care = Min(1, wobble / .22f) * Freedom(p);     // what somebody has made has clean edges
        var small = (Noise.Soft(p.X * 2.3f, p.Y * 2.3f) - .5f) * .22f * care;
        var drip = (.045f * Sin((p.X + p.Y * .6f) * 5.3f) + .06f * (Noise.Soft(p.X * 3.1f + p.Y * 2, p.Y * .5f) - .5f)) * care;     // grass hangs over the cliff
        Span<float> insides = stackalloc float[shapes.Count];
        var (rims, others, ground) = (0f, 0f, LedgeGroundAt(p, shore));
        for (var i = 0; i < insides.Length; i++)
            if (shapes[i] is { kind: LandKind.Ledge, cuts: false } shape)
            {
                insides[i] = Inside(shape, p, ground);
                var up = shape.height * Rise(shape, insides[i]);
                (rims, others) = shape.isRim ? (Max(rims, up), others) : (rims, Max(others, up));
            }
        for (var i = 0; i < insides.Length; i++)
            if (shapes[i] is { kind: LandKind.Ledge, cuts: false, face: > 0 } shape)
            {
                var (inside, bare) = (insides[i], 9f);
                for (var j = 0; j < insides.Length; j++)        // a higher ledge covers what this one has on top
                    if (shapes[j] is { kind: LandKind.Ledge, cuts: false } other && other.height > shape.height)
                        bare = Min(bare, -.2f - insides[j]);
                cliff = Max(cliff, Min(bare, Min(inside + .20f + small * .2f, shape.face - inside + drip)));
                lip = Max(lip, Min(bare, Min(inside + .13f - shape.face - drip, shape.face + .21f - inside) + small * .10f));
            }
        // The next land knows nothing of the things on this one.
        var (openness, shaded) = (1f, .55f * Noise.Step(0, .5f, FromSeam(p)));
        foreach (var (place, radius) in shades)
        {
            var near = (p - place).Length() / radius;
            if (near < 1.7f)
                openness *= 1 - shaded * (1 - Noise.Step(.55f, 1.7f, near));
        }
        if (ledge < 0 && high > 0)
            openness *= 1 - .35f * Noise.Step(.9f, 0, Abs(ledge + .25f));
        var sand = Max(beach - shore, Distance(LandKind.Sand, p, -9, Bare(rims, others))) + small;
        return new Vertex
        {
            position = new(p.X, height, p.Y),
            normal = Vector3.Normalize(new(-slope.X, 1, -slope.Y)),
            paint = new(0, 0, Path(p) + small, sand),
            paintMore = new(high > 0 ? cliff : -1, Max(high > 0 ? lip : -1, Distance(LandKind.Trim, p, -1, Bare(rims, others)))),
            openness = openness,
            weights = 255,
        };
    }

    /// <summary>The field itself is laid of chips, with water of their own.</summary>
    private bool IsAround(Vertex[] corners) => hole == default || corners.Any(corner => Abs(corner.position.X) > hole.X / 2 + .001f || Abs(corner.position.Z) > hole.Y / 2 + .001f);

    public Mesh MakeGround(IReadOnlyList<(Vector2 place, float radius)> shades)
    {
        if (!isOver)
            return Grid(cell, p => GroundAt(p, shades), IsAround);
        // Only the heights themselves, from where they come out of the ground of the chips.
        const float SUNK = .06f;
        return Grid(cell, p => GroundAt(p, shades) is var corner && corner.position.Y < SUNK ? corner with { position = corner.position - Vector3.UnitY * SUNK } : corner, corners => corners.Any(c => c.position.Y > 0));
    }

    public bool hasWater => shapes.Exists(shape => shape.kind is LandKind.Isle or LandKind.Water);

    /// <summary>
    /// Paint holds depth, distance to the shore, and how much farther from it foam is to think itself. Around an isle the outermost
    /// rows stretch to the horizon.
    /// </summary>
    public Mesh MakeWater() => Grid(isChip ? .25f : .35f, p =>
    {
        if (shapes.Exists(shape => shape.kind == LandKind.Isle))
            p = new(Far(p.X, size.X), Far(p.Y, size.Y));
        return new Vertex { position = new(p.X, waterLevel, p.Y), normal = Vector3.UnitY, paint = new(waterLevel - Height(p), -Shore(p), Meeting(p), 0), openness = 1, weights = 255 };
    }, corners => IsAround(corners) && corners.Any(corner => corner.paint.X > -.05f));

    /// <summary>Above 0 halfway between two shores, where rings of foam from both would make stars.</summary>
    private float Meeting(Vector2 p)
    {
        const float E = .6f;
        var slope = new Vector2(Shore(p + new Vector2(E, 0)) - Shore(p - new Vector2(E, 0)), Shore(p + new Vector2(0, E)) - Shore(p - new Vector2(0, E))) / (2 * E);
        return .6f * Noise.Step(.85f, .6f, slope.Length());
    }

    private static float Far(float value, float length)
    {
        float part = value / length, rim = Max(0, Abs(part) - .4f) / .1f;
        return value + Sign(part) * rim * rim * HORIZON;
    }

    private Mesh Grid(float step, Func<Vector2, Vertex> at, Func<Vertex[], bool>? isWanted)
    {
        float[] columns = Lines(size.X, hole.X, step), rows = Lines(size.Y, hole.Y, step);
        var vertices = new Vertex[columns.Length * rows.Length];
        Parallel.For(0, vertices.Length, i => vertices[i] = at(new(columns[i % columns.Length], rows[i / columns.Length])));
        var (kept, numbers, indices) = (new List<Vertex>(), new int[vertices.Length], new List<ushort>());
        for (var row = 0; row < rows.Length - 1; row++)
            for (var column = 0; column < columns.Length - 1; column++)
            {
                int a = row * columns.Length + column, b = a + 1, c = a + columns.Length, d = c + 1;
                if (isWanted != null && !isWanted([vertices[a], vertices[b], vertices[c], vertices[d]]))
                    continue;
                // Cut along a border, not across it: otherwise it gets teeth.
                if (Apart(vertices[a], vertices[d]) < Apart(vertices[b], vertices[c]))
                    indices.AddRange([Keep(a), Keep(c), Keep(d), Keep(a), Keep(d), Keep(b)]);
                else
                    indices.AddRange([Keep(a), Keep(c), Keep(b), Keep(b), Keep(c), Keep(d)]);
            }
        return new Mesh([.. kept], [.. indices]);

        static float Apart(in Vertex one, in Vertex other) => Abs(one.position.Y - other.position.Y) + (one.paintMore - other.paintMore).Length();

        ushort Keep(int corner)
        {
            if (numbers[corner] == 0)
            {
                kept.Add(vertices[corner]);
                numbers[corner] = kept.Count <= ushort.MaxValue ? kept.Count
                    : throw new InvalidDataException($"A grid of {columns.Length} x {rows.Length} corners is too fine for '{id}': {ushort.MaxValue} of them may be seen. Make it coarser with 'cell'.");
            }
            return (ushort)(numbers[corner] - 1);
        }
    }

    /// <summary>Around a field, what lies near it is seen from close by; the rest can have larger cells.</summary>
    private static float[] Lines(float length, float hole, float step)
    {
        const float WIDER = 3.5f;
        var near = hole == 0 ? length : MathF.Min(length, hole + 2 * NEAR);
        // A line has to run along each side of the field.
        var (inside, beside, beyond) = (hole == 0 ? (int)Round(length / step) : (int)Round(hole / step), (int)Round((near - hole) / 2 / step), (int)Ceiling((length - near) / 2 / (step * WIDER)));
        if (hole == 0)
            return [.. Enumerable.Range(0, inside + 1).Select(i => (i / (float)inside - .5f) * length)];
        var outwards = Enumerable.Range(1, beside).Select(i => hole / 2 + (near - hole) / 2 * i / beside).Concat(Enumerable.Range(1, beyond).Select(i => near / 2 + (length - near) / 2 * i / beyond)).ToArray();
        return [.. outwards.Reverse().Select(static line => -line), .. Enumerable.Range(0, inside + 1).Select(i => (i / (float)inside - .5f) * hole), .. outwards];
    }

    /// <summary>How much a triangle is worth here, up to 1.</summary>
    public float Worth(Vector3 place) => hole == default ? 1 : 1 - .95f * Noise.Step(NEAR, NEAR * 3, Max(Abs(place.X) - hole.X / 2, Abs(place.Z) - hole.Y / 2));

    // ---------------------------------------------------------------- grass

    /// <summary>Where tufts grow, from 0 to 1.</summary>
    private float Growth(Vector2 p)
    {
        var isCrust = shapes.Exists(shape => shape.kind == LandKind.Ledge && shape.face > .5f && shape.distance(p) is > -.4f and var inside && inside < shape.face + .3f);
        if (isOver && Ledge(p).distance < .5f)
            return 0;
        var isBare = isCrust || Shore(p) < beach + .26f || Path(p) > -.12f || Distance(LandKind.Sand, p, -9) > -.1f || Ledge(p) is var (ledge, high) && high > 0 && Abs(ledge - .05f) < .35f;
        var calm = isChip ? .25f + .75f * Noise.Step(2.2f, 4.2f, p.Length()) : 1;
        return isBare ? 0 : calm * (Noise.Cloudy(p.X * .55f + 9, p.Y * .55f) > .49f ? .9f : .16f);
    }

    /// <summary>Tufts of a few blades each. Coarser levels have fewer and wider ones.</summary>
    public Mesh MakeGrass(int count, int blades, float width)
    {
        var random = new Random(seed);
        var vertices = new List<Vertex>();
        var indices = new List<ushort>();
        for (var i = 0; i < count && vertices.Count < 64000; i++)
        {
            var p = new Vector2(random.NextSingle() - .5f, random.NextSingle() - .5f) * size;
            if (hole != default && Abs(p.X) < hole.X / 2 && Abs(p.Y) < hole.Y / 2 || random.NextSingle() > Growth(p))
                continue;
            AddTuft(new(p.X, Height(p), p.Y), random, blades, width, vertices, indices);
        }
        return new Mesh([.. vertices], [.. indices]);
    }

    private static void AddTuft(Vector3 foot, Random random, int blades, float width, List<Vertex> vertices, List<ushort> indices)
    {
        float size = .7f + .6f * random.NextSingle(), first = random.NextSingle() * Tau;
        for (var blade = 0; blade < blades; blade++)
        {
            float angle = first + blade * Tau / blades, height = (.15f + .09f * random.NextSingle()) * size, lean = .06f + .06f * random.NextSingle();
            Vector3 outward = new(Cos(angle), 0, Sin(angle)), side = new(-outward.Z, 0, outward.X);
            var normal = Vector3.Normalize(Vector3.UnitY + outward * .35f);
            var start = (ushort)vertices.Count;
            for (var corner = 0; corner < 3; corner++)
            {
                var up = corner == 2 ? 1 : 0;
                vertices.Add(new Vertex
                {
                    position = foot + outward * (.02f + lean * up) + Vector3.UnitY * (height * up - .02f) + side * (width * size * (corner == 0 ? -1 : corner == 1 ? 1 : 0)),
                    normal = normal,
                    paint = new(up * 1.2f - .75f, -1, -1, -1),
                    paintMore = new(-1),
                    openness = .55f + .45f * up,
                    thinness = up,
                    weights = 255,
                });
            }
            indices.AddRange([start, (ushort)(start + 1), (ushort)(start + 2)]);
        }
    }

    /// <summary>Flowers as a few flat petals: at the distance of the game nobody sees more. Colours: petals, eye, stem.</summary>
    public Mesh MakeFlowers(IReadOnlyList<LandThing> flowers)
    {
        const int PETALS = 5;
        var vertices = new List<Vertex>();
        var indices = new List<ushort>();
        foreach (var flower in flowers)
        {
            var foot = new Vector3(flower.place.X, Height(flower.place), flower.place.Y);
            var (radius, height) = (.085f * flower.size, .21f * flower.size);
            Vector3 head = foot + new Vector3(.02f, height, .01f), normal = Vector3.UnitY, across = Vector3.Normalize(Vector3.Cross(normal, Vector3.UnitX)), along = Vector3.Cross(across, normal);
            Triangle(foot + new Vector3(-.012f, -.02f, 0), head, foot + new Vector3(.012f, -.02f, 0), -1, 1, Vector3.UnitY);
            for (var petal = 0; petal < PETALS; petal++)
            {
                Vector3 Around(float part, float far) => head + (across * Sin((petal + part) * Tau / PETALS) + along * Cos((petal + part) * Tau / PETALS)) * (radius * far);
                Triangle(head, Around(.08f, .85f), Around(.5f, 1.15f), -1, -1, normal);
                Triangle(head, Around(.5f, 1.15f), Around(.92f, .85f), -1, -1, normal);
            }
            for (var corner = 0; corner < 4; corner++)
                Triangle(head + normal * .02f, Eye(corner), Eye(corner + 1), 1, -1, normal);

            Vector3 Eye(int corner) => head + normal * .012f + (across * Sin(corner * PI / 2) + along * Cos(corner * PI / 2)) * (radius * .42f);
        }
        return new Mesh([.. vertices], [.. indices]);

        void Triangle(Vector3 a, Vector3 b, Vector3 c, float eye, float stem, Vector3 normal)
        {
            foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c])
            {
                indices.Add((ushort)vertices.Count);
                vertices.Add(new Vertex { position = corner, normal = normal, paint = new(eye, stem, -1, -1), paintMore = new(-1), openness = 1, thinness = .4f, weights = 255 });
            }
        }
    }
}
