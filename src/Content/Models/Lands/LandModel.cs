namespace Content.Models;

using System.Numerics;
using Engine;

/// <summary>The shapes of a land and the ground on which one can walk.</summary>
public static class LandModel
{
    /// <summary>The game looks no further for paint on a triangle of the ground.</summary>
    private const float FAR_PAINT = .13f;

    /// <summary>For a chip of a battle field, from the finest level to the coarsest.</summary>
    private static readonly int[] s_groundTriangles = [12000, 5400, 2000];

    public static ModelGeometry Ground(Land land, Func<string, float> footOf)
    {
        var shades = land.things.Where(thing => !thing.isSmall).Select(thing => (thing.place, radius: footOf(thing.name) * thing.size * 1.25f)).ToList();
        var whole = land.MakeGround(shades);
        // Heights over the chips are little else than edges. Of what lies around a field one sees only a part at a time.
        var share = land.hole != default ? 1.5f : whole.triangles / (land.isOver ? 24000f : 43000f);
        return Pack(land, Array.ConvertAll(Simplifier.Reduce(whole, Array.ConvertAll(s_groundTriangles, count => (int)(count * share)), land.cell, keepsRim: true, worth: land.Worth), Hem));
    }

    /// <summary>The edges bend down a little. Otherwise the sky would shine through in single pixels where two pieces of ground meet.</summary>
    private static Mesh Hem(Mesh ground)
    {
        const float DEPTH = .04f;
        var rim = new HashSet<(ushort, ushort)>();
        for (var i = 0; i < ground.indices.Length; i++)
        {
            var edge = (from: ground.indices[i], to: ground.indices[i % 3 == 2 ? i - 2 : i + 1]);
            if (!rim.Remove((edge.to, edge.from)))
                rim.Add(edge);
        }
        var vertices = ground.vertices.ToList();
        var below = rim.SelectMany(edge => new[] { edge.Item1, edge.Item2 }).Distinct().ToDictionary(corner => corner, corner =>
        {
            vertices.Add(ground.vertices[corner] with { position = ground.vertices[corner].position - Vector3.UnitY * DEPTH });
            return (ushort)(vertices.Count - 1);
        });
        return new Mesh([.. vertices], [.. ground.indices, .. rim.SelectMany(edge => new[] { edge.Item2, edge.Item1, below[edge.Item1], edge.Item2, below[edge.Item1], below[edge.Item2] })]);
    }

    /// <summary>Depths and distances of water reach further than paint does.</summary>
    public static ModelGeometry Water(Land land)
    {
        // Only the shore needs its corners; out at sea a few do.
        var whole = land.MakeWater();
        return Pack(land, Simplifier.Reduce(whole, [Math.Max(600, whole.triangles / 3), Math.Max(500, whole.triangles / 7)], .35f, keepsRim: true), isWide: true);
    }

    public static ModelGeometry Grass(Land land) => Pack(land,
        [land.MakeGrass(land.tufts, 5, .024f), land.MakeGrass(land.tufts * 2 / 3, 4, .030f), land.MakeGrass(land.tufts / 3, 3, .042f)]);

    public static ModelGeometry Flowers(Land land, IReadOnlyList<LandThing> flowers) => Pack(land, [land.MakeFlowers(flowers)]);

    private static ModelGeometry Pack(Land land, Mesh[] levels, bool isWide = false)
    {
        var corners = levels[0].vertices;
        return new ModelGeometry
        {
            name = land.id,
            scale = ToyModel.UNITS_PER_METRE,
            min = corners.Aggregate(new Vector3(float.MaxValue), (low, corner) => Vector3.Min(low, corner.position)),
            max = corners.Aggregate(new Vector3(float.MinValue), (high, corner) => Vector3.Max(high, corner.position)),
            levels = ToyModel.Pack(isWide ? levels : FarPaint.LevelOff(levels, static _ => FAR_PAINT), isWide, isMirrored: false),
        };
    }

    // ---------------------------------------------------------------- enemies

    /// <summary>
    /// Where a group of a wave appears: the first in the middle, the others around it, each as near to its usual place as
    /// water, ledges and trees allow. None if it would stand in them.
    /// </summary>
    public static (Vector2 place, float radius)? FindSpawn(Land land, Func<string, float> footOf, int group)
    {
        const float STEP = .25f, FARTHEST = 3;
        ReadOnlySpan<(Vector2 place, float radius)> usual = [(new(0, 0), 1.25f), (new(2.5f, -2), 1), (new(-2.5f, 1.5f), 1), (new(.5f, -4.2f), .75f)];
        if (group < land.spawns.Count)
            return IsFree(land.spawns[group].place, land.spawns[group].radius * .5f) ? land.spawns[group] : null;
        var (wanted, radius) = usual[group];
        for (var far = 0f; far < FARTHEST; far += STEP)
            for (var angle = 0f; angle < MathF.Tau; angle += far == 0 ? MathF.Tau : STEP / far)
            {
                var place = wanted + far * new Vector2(MathF.Cos(angle), MathF.Sin(angle));
                if (IsFree(place, radius * .75f))
                    return (place, radius);
            }
        return null;

        bool IsFree(Vector2 place, float room) => MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) < Land.CHIP / 2 - room && land.Room(place) > room
            && land.things.TrueForAll(thing => thing.isSmall || (thing.place - place).Length() > footOf(thing.name) * thing.size + room);
    }

    // ---------------------------------------------------------------- walking

    /// <summary>
    /// Where creatures can walk: inside the outlines and outside the holes. An isle ends at its shore, any other land at its edges.
    /// </summary>
    public static (List<Vector2[]> outlines, List<Vector2[]> holes) Walkable(Land land, Func<string, float> footOf)
    {
        var obstacles = Obstacles(land, footOf);
        // What is blocked lies to the left of its border, so ground in the middle of water is gone around the other way.
        var shores = obstacles.FindAll(static outline => AreaOf(outline) < 0);
        if (shores.Count == 0)
        {
            var corner = land.size * (ToyModel.UNITS_PER_METRE / 2);
            return ([[-corner, new(corner.X, -corner.Y), corner, new(-corner.X, corner.Y)]], obstacles);
        }
        var largest = shores.Min(AreaOf);
        return (shores, obstacles.FindAll(outline => AreaOf(outline) > 0 && AreaOf(outline) < -largest));
    }

    /// <summary>What is closed on the field by land that is never turned with the chips.</summary>
    public static List<Vector2[]> Closed(Land land, Func<string, float> footOf) =>
        land.isOver ? [.. Obstacles(land, footOf), .. Hidden(land, footOf, land.size)] : Hidden(land, footOf, land.hole);

    /// <summary>What lies under the heights of a land over the chips, in units of the scene. Things would stick out of them.</summary>
    public static List<Vector2[]> Covered(Land land) =>
        [.. new Contours(land.size, .25f, p => land.Ledge(p).distance + .3f).Trace().Select(static outline => Array.ConvertAll(outline, static corner => corner * ToyModel.UNITS_PER_METRE))];

    /// <summary>
    /// Ground of the field that the camera does not see behind the heights where chips meet. Nobody should walk there. The
    /// camera always looks the same way, so only what lies around the field, which is never turned, can tell.
    /// </summary>
    private static List<Vector2[]> Hidden(Land land, Func<string, float> footOf, Vector2 field)
    {
        const float STEP = .25f, FARTHEST = 4, SLOPE = .7f, SEEN = .1f;
        var inField = land.things.Where(thing => !thing.isSmall && MathF.Max(MathF.Abs(thing.place.X), MathF.Abs(thing.place.Y)) < field.X / 2 && land.Height(thing.place) < SEEN);
        return [.. inField.Select(thing => Foot(thing, footOf)).Concat(new Contours(field, STEP, p =>
        {
            var hidden = -1f;
            for (var far = STEP; far < FARTHEST; far += STEP)
                hidden = MathF.Max(hidden, land.Height(p - new Vector2(0, far)) - SLOPE * far - SEEN);
            return hidden;
        }).Trace()).Select(static outline => Array.ConvertAll(outline, static corner => corner * ToyModel.UNITS_PER_METRE))];
    }

    private static Vector2[] Foot(LandThing thing, Func<string, float> footOf)
    {
        const int CORNERS = 8;
        var radius = footOf(thing.name) * thing.size;
        return [.. Enumerable.Range(0, CORNERS).Select(i => thing.place + radius * new Vector2(MathF.Cos(i * MathF.Tau / CORNERS), MathF.Sin(i * MathF.Tau / CORNERS)))];
    }

    private static float AreaOf(Vector2[] outline)
    {
        var area = 0f;
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            area += (a.X * b.Y - b.X * a.Y) / 2;
        }
        return area;
    }

    /// <summary>Outlines, in units of the scene, of what one cannot walk on: water, ledges, and the feet of trees and rocks.</summary>
    public static List<Vector2[]> Obstacles(Land land, Func<string, float> footOf)
    {
        var obstacles = new Contours(land.size, .2f, p => -land.Room(p)).Trace();
        obstacles.AddRange(land.things.Where(thing => !thing.isSmall).Select(thing => Foot(thing, footOf)));
        return [.. obstacles.Select(outline => Array.ConvertAll(outline, corner => corner * ToyModel.UNITS_PER_METRE))];
    }
}
