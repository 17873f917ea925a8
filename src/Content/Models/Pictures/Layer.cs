/*
 * Rasterises triangles into a depth buffer and keeps, per sample, the winning triangle, its tag
 * and the weights of its first two corners, so that shading can follow later. Prepare sets the
 * size and must come before Fill; Clear starts the next picture of the same size. The filled box
 * grows with the triangles and tells Clear which rows and columns to wipe.
 */
namespace Content.Models;

using System.Numerics;

/// <summary>For every sample of a picture the nearest triangle and the place on it.</summary>
public sealed class Layer
{
    /// <summary>
    /// Marks a sample without a triangle. Shares and tags are not wiped, so they mean something
    /// only where triangles holds another value.
    /// </summary>
    public const int NOTHING = -1;

    public int width { get; private set; }
    public int height { get; private set; }
    public float[] depths { get; private set; } = [];
    public int[] triangles { get; private set; } = [];
    public Vector2[] shares { get; private set; } = [];
    public byte[] tags { get; private set; } = [];

    /// <summary>All triangles since the last <see cref="Clear"/> lie in here; right and bottom no longer belong to it.</summary>
    public (int left, int top, int right, int bottom) filled { get; private set; }

    /// <summary>Ready for a picture of so many samples.</summary>
    public void Prepare(int width, int height)
    {
        // The arrays only grow, so they can be longer than width · height; samples lie at y ·
        // width + x.
        var count = width * height;
        // The box is set to the whole picture first, so that Clear wipes numbers left from an
        // earlier size.
        if (depths.Length < count)
            (depths, triangles, shares, tags) = (new float[count], new int[count], new Vector2[count], new byte[count]);
        (this.width, this.height, filled) = (width, height, (0, 0, width, height));
        Clear();
    }

    /// <summary>
    /// With keepsDepth the old depths stay, and later triangles appear only where they are nearer
    /// than what was drawn before.
    /// </summary>
    public void Clear(bool keepsDepth = false)
    {
        if (!keepsDepth)
            depths.AsSpan(0, width * height).Fill(float.MaxValue);
        for (var y = filled.top; y < filled.bottom; y++)
            triangles.AsSpan(y * width + filled.left, filled.right - filled.left).Fill(NOTHING);
        // An inside-out box: the first triangle's Min and Max replace all four sides, and a second
        // Clear finds no rows to wipe.
        filled = (width, height, 0, 0);
    }

    /// <summary>
    /// Takes three indices per triangle. firstTriangle shifts the stored numbers, so several lists
    /// can share one numbering.
    /// </summary>
    public void Fill(Vector4[] corners, ReadOnlySpan<ushort> indices, byte tag, bool drawsFronts, int firstTriangle = 0)
    {
        for (var i = 0; i < indices.Length; i += 3)
            Fill(corners[indices[i]], corners[indices[i + 1]], corners[indices[i + 2]], firstTriangle + i / 3, tag, drawsFronts);
    }

    private void Fill(Vector4 a, Vector4 b, Vector4 c, int triangle, byte tag, bool drawsFronts)
    {
        // A triangle with a corner at or behind the eye is dropped whole, since dividing by W
        // would misplace that corner.
        if (a.W <= 0 || b.W <= 0 || c.W <= 0)
            return;
        var (width, height, depths) = (this.width, this.height, this.depths);
        Vector3 p = ToPicture(a), q = ToPicture(b), r = ToPicture(c);
        var area = (q.X - p.X) * (r.Y - p.Y) - (q.Y - p.Y) * (r.X - p.X);
        if (area < 0 != drawsFronts || area == 0)                       // down the picture y grows: fronts turn the other way round
            return;
        // Samples sit at pixel centres: a span from 2.3 to 5.4 covers columns 2 to 4, with centres
        // 2.5 to 4.5.
        int left = Math.Max(0, (int)MathF.Ceiling(MathF.Min(p.X, MathF.Min(q.X, r.X)) - .5f)), right = Math.Min(width - 1, (int)MathF.Floor(MathF.Max(p.X, MathF.Max(q.X, r.X)) - .5f));
        int top = Math.Max(0, (int)MathF.Ceiling(MathF.Min(p.Y, MathF.Min(q.Y, r.Y)) - .5f)), bottom = Math.Min(height - 1, (int)MathF.Floor(MathF.Max(p.Y, MathF.Max(q.Y, r.Y)) - .5f));
        if (left > right || top > bottom)
            return;
        filled = (Math.Min(filled.left, left), Math.Min(filled.top, top), Math.Max(filled.right, right + 1), Math.Max(filled.bottom, bottom + 1));
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                float px = x + .5f, py = y + .5f;
                // u, v and w weigh a, b and c. Dividing by the signed area makes them positive
                // inside for either winding.
                var u = ((q.X - px) * (r.Y - py) - (q.Y - py) * (r.X - px)) / area;
                var v = ((r.X - px) * (p.Y - py) - (r.Y - py) * (p.X - px)) / area;
                var w = 1 - u - v;
                if (u < 0 || v < 0 || w < 0)
                    continue;
                var depth = p.Z * u + q.Z * v + r.Z * w;
                var at = y * width + x;
                // At equal depth the triangle drawn first stays.
                if (depth >= depths[at])
                    continue;
                depths[at] = depth;
                triangles[at] = triangle;
                tags[at] = tag;
                // Weights in the picture are not those on the surface, so each is divided by its
                // W. Halfway between W 1 and W 3, .5 and .167 become shares of .75 and .25. The
                // third share is 1 minus both.
                float near = u / a.W, next = v / b.W, sum = near + next + w / c.W;
                shares[at] = new(near / sum, next / sum);
            }
    }

    /// <summary>
    /// Maps -1 to 1 onto the picture, with Y = 1 at the top row.
    /// </summary>
    private Vector3 ToPicture(Vector4 corner) => new((corner.X / corner.W * .5f + .5f) * width, (.5f - corner.Y / corner.W * .5f) * height, corner.Z / corner.W);
}
