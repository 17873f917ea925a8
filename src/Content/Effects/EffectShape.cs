namespace Content.Effects;

using System.Numerics;
using Content.Models;
using Engine;

/// <summary>
/// All copies of all pieces of an effect as one model with a bone for each, and their movements: so a whole shower of things
/// costs the game one call to the graphics card.
/// </summary>
public static class EffectShape
{
    public const string START = "Start", BEGIN = "Begin", END = "End";

    private const int RATE = 30, MOST_COPIES = 64;

    /// <summary>Triangles of a piece that is a unit large: close by, and in a fight, where there are dozens of effects.</summary>
    private const float TRIANGLES = 64, TRIANGLES_AFAR = 28;

    /// <param name="pieceOf">A piece with its levels of detail, from fine to coarse.</param>
    public static ModelGeometry Make(EffectScript script, EffectDye dye, Func<string, ModelGeometry> pieceOf)
    {
        var copies = script.pieces.SelectMany(piece => Enumerable.Range(0, piece.copies).Select(copy => (piece, copy))).ToList();
        if (copies.Count is 0 or > MOST_COPIES)
            throw new InvalidDataException($"'{script.name}' has {copies.Count} copies. There may be 1 to {MOST_COPIES}.");

        var start = Run(script.seconds, part => (part, 1));
        if (script.isLooping && start[0].Zip(start[^1]).Any(pair => IsJump(pair.First, pair.Second)))
            throw new InvalidDataException($"'{script.name}' goes on for ever, but its end does not meet its beginning. Let its values depend on w or frac(t+n).");
        List<(string name, float seconds, BonePose[][] poses)> runs = [(START, script.seconds, start)];
        if (script.hasPhases)
        {
            // It comes with the beginning of its round, and goes from there, too.
            runs.Add((BEGIN, script.begin, Run(script.begin, part => ((part - 1) * script.begin / script.seconds + 1, Ease(part)))));
            runs.Add((END, script.end, Run(script.end, part => (part * script.end / script.seconds, 1 - Ease(part)))));
        }

        // Movements are stored as shares of a range, so the model is drawn smaller and shown larger.
        var all = runs.SelectMany(run => run.poses).SelectMany(poses => poses).ToList();
        var scale = MathF.Max(all.Max(pose => Largest(pose.move)) / ModelMotion.MOVE_RANGE, all.Max(pose => Largest(pose.stretch)) / ModelMotion.STRETCH_RANGE);
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var pose in all)
        {
            var half = new Vector3(Largest(pose.stretch) * .6f);
            (low, high) = (Vector3.Min(low, pose.move - half), Vector3.Max(high, pose.move + half));
        }
        return new ModelGeometry
        {
            name = script.name,
            scale = scale * script.size,
            min = low / scale,
            max = high / scale,
            // A model with one bone only is drawn at rest.
            bones = [.. Enumerable.Range(0, Math.Max(2, copies.Count)).Select(i => new ModelBone($"copy{i}", -1, Vector3.Zero))],
            // Hundreds of drops fall at once, and nobody looks at one of them.
            levels = script.isWeather ? [Join(Level(0))] : [Join(Level(TRIANGLES * script.size)), Join(Level(TRIANGLES_AFAR * script.size)), Join(Level(0))],
            motions = [.. runs.Select(run => Pack(run.name, run.seconds, run.name == START && script.isLooping, run.poses, scale))],
        };

        List<ModelMesh> Level(float triangles) => [.. copies.Select((one, i) =>
        {
            var levels = pieceOf(one.piece.name).levels;
            var wanted = triangles * runs.Max(run => run.poses.Max(poses => Largest(poses[i].stretch)));
            return levels.LastOrDefault(mesh => mesh.triangles >= wanted) ?? levels[0];
        })];

        BonePose[][] Run(float seconds, Func<float, (float part, float size)> at)
        {
            var steps = Math.Max(1, (int)MathF.Ceiling(seconds * RATE));
            return [.. Enumerable.Range(0, steps + 1).Select(step =>
            {
                var (part, size) = at(step / (float)steps);
                return copies.Select(one =>
                {
                    var pose = one.piece.At(one.copy, part, seconds, dye.spin);
                    pose.stretch *= size;
                    return pose;
                }).ToArray();
            })];
        }
    }

    private static bool IsJump(BonePose a, BonePose b) =>
        Largest(a.stretch - b.stretch) > .1f || Largest(a.move - b.move) > .1f && Largest(a.stretch) > .1f;

    private static float Largest(Vector3 vector) => MathF.Max(MathF.Abs(vector.X), MathF.Max(MathF.Abs(vector.Y), MathF.Abs(vector.Z)));
    private static float Ease(float part) => part * part * (3 - 2 * part);

    private static ModelMotion Pack(string name, float seconds, bool isLooping, BonePose[][] poses, float scale)
    {
        var motion = new ModelMotion { name = name, length = seconds, isLooping = isLooping, moments = poses.Length };
        MotionBaker.Store(motion, [.. poses.Select(moment => Array.ConvertAll(moment, pose => pose with { move = pose.move / scale, stretch = pose.stretch / scale }))]);
        return motion;
    }

    /// <summary>Each mesh moves with a bone of its own.</summary>
    private static ModelMesh Join(List<ModelMesh> meshes)
    {
        var reach = meshes.Max(mesh => mesh.reach);
        var vertices = new List<ModelVertex>();
        var indices = new List<ushort>();
        for (var bone = 0; bone < meshes.Count; bone++)
        {
            var (mesh, first) = (meshes[bone], vertices.Count);
            foreach (var vertex in mesh.vertices)
            {
                var p = vertex.Position(mesh.reach) / reach;
                vertices.Add(vertex with { x = ModelVertex.Pack(p.X), y = ModelVertex.Pack(p.Y), z = ModelVertex.Pack(p.Z), bones = (uint)bone, weights = 255 });
            }
            indices.AddRange(mesh.indices.Select(index => (ushort)(first + index)));
        }
        return new ModelMesh(reach, [.. vertices], [.. indices]);
    }
}
