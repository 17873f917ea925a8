namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>
/// Eyes, mouths and cheeks are small sheets laid onto the skin. The shader draws them by formula, so a blink or a mood
/// is a number and no picture.
/// </summary>
public static class FaceMaker
{
    private const float MARGIN = 1.12f;             // the sheet is a little larger than what is drawn on it

    /// <param name="squares">Along each edge of a sheet.</param>
    public static Mesh Make(Toy toy, int squares)
    {
        var vertices = new List<Vertex>();
        var indices = new List<ushort>();
        foreach (var part in toy.faceParts.OrderBy(p => p.kind == FaceKind.Blush ? 0 : 1))
        {
            AddIndices(vertices.Count, squares, indices);
            AddVertices(toy, part, squares, vertices);
        }
        return new Mesh([.. vertices], [.. indices]);
    }

    private static void AddVertices(Toy toy, FacePart part, int squares, List<Vertex> vertices)
    {
        var (centre, isOnSkin) = Touch(toy, part.position + part.direction * part.far, -part.direction);
        if (!isOnSkin)
            throw new LineException(toy.file, part.line, $"This lies beside the body of {toy.id}. Seen along 'dir', x and y count at depth 0.");
        var outward = Vector3.Normalize(Vector3.Lerp(Vector3.Normalize(toy.Gradient(centre, .02f)), part.direction, .45f));
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, outward));
        var turn = Matrix4x4.CreateFromAxisAngle(outward, part.roll * PI / 180);
        right = Vector3.TransformNormal(right, turn);
        var up = Vector3.Cross(outward, right);
        bool isEye = part.kind == FaceKind.Eye;

        for (int row = 0; row <= squares; row++)
            for (int column = 0; column <= squares; column++)
            {
                float x = (column * 2f / squares - 1) * MARGIN, y = (row * 2f / squares - 1) * MARGIN;
                var above = centre + right * (x * part.radiusX) + up * (y * part.radiusY);
                var (point, isFound) = Touch(toy, above + outward * Min(.35f, part.far * .5f), -outward);
                if (!isFound || (point - above).Length() > .25f)
                    point = above;                                                              // the sheet hangs over an edge: go on straight
                var normal = Vector3.Normalize(toy.Gradient(point, .012f));
                float dome = isEye ? Max(0, 1 - x * x - y * y) * .16f * part.radiusX : 0;
                var (bones, weights) = Painter.Weigh(toy, point);
                vertices.Add(new Vertex
                {
                    position = point + normal * (.0035f + dome) + outward * .0015f,
                    normal = isEye ? Vector3.Normalize(normal + (right * x + up * y) * .55f) : normal,
                    paint = new(x, y, (float)part.kind, part.side),
                    openness = 1,
                    bones = bones,
                    weights = weights,
                });
            }
    }

    private static void AddIndices(int first, int squares, List<ushort> indices)
    {
        for (int row = 0; row < squares; row++)
            for (int column = 0; column < squares; column++)
            {
                int a = first + row * (squares + 1) + column, b = a + 1, c = a + squares + 2, d = a + squares + 1;
                foreach (int i in (ReadOnlySpan<int>)[a, b, c, a, c, d])
                    indices.Add((ushort)i);
            }
    }

    /// <summary>Walks from a point in a direction until it touches the toy.</summary>
    private static (Vector3 point, bool isFound) Touch(Toy toy, Vector3 from, Vector3 direction)
    {
        float way = 0;
        for (int step = 0; step < 90 && way < 4; step++)
        {
            float distance = toy.Distance(from + direction * way);
            if (distance < .0004f)
                return (from + direction * way, true);
            way += distance * .7f;
        }
        return (from + direction * way, false);
    }
}
