namespace Kelvo.Battle;

/// <summary>How the camera shows a boss that it comes close to: as large as the picture allows, with nobody else cut by the edge.</summary>
/// <param name="right">The camera's own directions.</param>
/// <param name="aspect">How much wider than high the picture is.</param>
internal sealed record CloseUp(Vector3 right, Vector3 up, Vector3 forward, float distance, float aspect)
{
    /// <summary>How much of the picture's height the boss fills, or how much of its width: as much as it can of one.</summary>
    private const float FILLS = 0.7f, FILLS_WIDTH = 0.46f;

    /// <summary>How far the camera may look past the boss, in halves of the picture's height, and how much wider or narrower than it would like.</summary>
    private const float MOST_ASIDE = 0.5f;

    private const float STEP = 0.1f;

    private static readonly float[] s_zooms = [1, 0.94f, 1.06f, 0.88f, 1.12f, 1.2f, 1.3f];

    /// <param name="boss">Its middle.</param>
    /// <param name="size">Its width, height and depth as it stands there.</param>
    /// <param name="others">Middle and radius of whoever is to be seen as a whole or not at all.</param>
    /// <returns>Where to look, and half the height of what is seen there.</returns>
    public (Vector3 middle, float half) Frame(Vector3 boss, Vector3 size, IReadOnlyList<(Vector3 middle, float radius)> others)
    {
        var height = size.Y * MathF.Abs(up.Y) + size.Z * MathF.Abs(forward.Y); // from above its back is seen, too
        var fitting = MathF.Max(height / FILLS, size.X / FILLS_WIDTH / aspect) / 2;
        var (best, least) = ((boss, fitting), float.MaxValue);
        foreach (var zoom in s_zooms)
            for (var x = -MOST_ASIDE; x <= MOST_ASIDE; x += STEP)
                for (var y = -MOST_ASIDE / 2; y <= MOST_ASIDE / 2; y += STEP)
                {
                    var half = fitting * zoom;
                    var middle = boss + (right * x + up * y) * half;
                    var fault = MathF.Abs(x) + 2 * MathF.Abs(y) + 2 * MathF.Abs(1 - zoom) + 10 * others.Sum(other => Cut(other.middle - middle, other.radius, half));
                    if (fault < least)
                        (best, least) = ((middle, half), fault);
                }
        return best;
    }

    /// <summary>How much of somebody the edge cuts off, or leaves: from 0 to 1, the worst.</summary>
    private float Cut(Vector3 way, float radius, float half)
    {
        // Those behind look smaller, and nearer to the middle.
        var depth = 1 + Vector3.Dot(way, forward) / distance;
        var (x, y) = (MathF.Abs(Vector3.Dot(way, right)) / depth, MathF.Abs(Vector3.Dot(way, up)) / depth);
        radius /= depth;
        var inside = MathF.Min(half * aspect - x, half - y) / radius; // from -1, just outside, to 1, just inside
        return MathF.Max(0, 1 - MathF.Abs(inside));
    }
}
