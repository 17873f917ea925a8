namespace Content.Models;

using System.Numerics;

/// <summary>For every sample of a picture the nearest triangle and the place on it.</summary>
public sealed class Layer(int width, int height)
{
    public readonly int width = width, height = height;
    public readonly float[] depths = new float[width * height];
    public readonly int[] triangles = new int[width * height];
    public readonly Vector2[] shares = new Vector2[width * height];
    public readonly byte[] tags = new byte[width * height];

    public void Clear(bool keepsDepth = false)
    {
        if (!keepsDepth)
            Array.Fill(depths, float.MaxValue);
        Array.Fill(triangles, -1);
    }

    public void Fill(Vector4[] corners, ReadOnlySpan<ushort> indices, byte tag, bool drawsFronts, int firstTriangle = 0)
    {
        for (var i = 0; i < indices.Length; i += 3)
            Fill(corners[indices[i]], corners[indices[i + 1]], corners[indices[i + 2]], firstTriangle + i / 3, tag, drawsFronts);
    }

    private void Fill(Vector4 a, Vector4 b, Vector4 c, int triangle, byte tag, bool drawsFronts)
    {
        if (a.W <= 0 || b.W <= 0 || c.W <= 0)
            return;
        Vector3 p = ToPicture(a), q = ToPicture(b), r = ToPicture(c);
        var area = (q.X - p.X) * (r.Y - p.Y) - (q.Y - p.Y) * (r.X - p.X);
        if (area < 0 != drawsFronts || area == 0)                       // down the picture y grows: fronts turn the other way round
            return;
        int left = Math.Max(0, (int)MathF.Ceiling(MathF.Min(p.X, MathF.Min(q.X, r.X)) - .5f)), right = Math.Min(width - 1, (int)MathF.Floor(MathF.Max(p.X, MathF.Max(q.X, r.X)) - .5f));
        int top = Math.Max(0, (int)MathF.Ceiling(MathF.Min(p.Y, MathF.Min(q.Y, r.Y)) - .5f)), bottom = Math.Min(height - 1, (int)MathF.Floor(MathF.Max(p.Y, MathF.Max(q.Y, r.Y)) - .5f));
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                float px = x + .5f, py = y + .5f;
                var u = ((q.X - px) * (r.Y - py) - (q.Y - py) * (r.X - px)) / area;
                var v = ((r.X - px) * (p.Y - py) - (r.Y - py) * (p.X - px)) / area;
                var w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0)
                    continue;
                var depth = p.Z * u + q.Z * v + r.Z * w;
                var at = y * width + x;
                if (depth >= depths[at])
                    continue;
                depths[at] = depth;
                triangles[at] = triangle;
                tags[at] = tag;
                float near = u / a.W, next = v / b.W, sum = near + next + w / c.W;
                shares[at] = new(near / sum, next / sum);
            }
    }

    private Vector3 ToPicture(Vector4 corner) => new((corner.X / corner.W * .5f + .5f) * width, (.5f - corner.Y / corner.W * .5f) * height, corner.Z / corner.W);
}
