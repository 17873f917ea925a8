namespace Content.Models;

using System.Numerics;
using static System.MathF;

/// <summary>
/// Gives every vertex its distances to the colour borders, its shade and its bones.
/// The shader cuts the colours along these distances, so borders stay sharp however coarse the mesh is.
/// </summary>
public static class Painter
{
    private const float FAR = .4f;                  // beyond this, distances do not matter
    private const float CUT_SKIN = .02f;            // where a cut runs, its colour wins over what it cut and loses to what was added later
    private const float JOINT = .055f;              // a solid that is this much further away than the nearest one has no say in the bones

    public static void Paint(Toy toy)
    {
        var rules = toy.paints.Select(rule => (rule.colour, rule.on, volume: rule.volume(toy))).ToArray();
        var vertices = toy.skin.vertices;
        Parallel.For(0, vertices.Length, i =>
        {
            ref var vertex = ref vertices[i];
            Span<float> distances = stackalloc float[toy.solids.Count];
            Span<float> borders = stackalloc float[Toy.MAX_COLOURS];
            Measure(toy, vertex.position, distances);
            Borders(toy, distances, borders);
            foreach (var (colour, on, volume) in rules)
            {
                float inside = volume(vertex.position);
                if (on is { } below)
                    inside = Min(inside, borders[below] * 6 + .02f);
                for (int c = 0; c < borders.Length; c++)
                    borders[c] = c == colour ? Max(borders[c], inside) : Min(borders[c], -inside);
            }
            vertex.paint = new(borders[1], borders[2], borders[3], borders[4]);
            vertex.paintMore = new(borders[5], borders[6]);
            vertex.openness = Openness(toy, vertex.position, vertex.normal);
            vertex.thinness = Math.Clamp(1 + toy.Distance(vertex.position - vertex.normal * .11f) / .055f, 0, 1);
            (vertex.bones, vertex.weights) = Weigh(toy, vertex.position, distances);
        });
    }

    /// <summary>Distance to every solid as far as later cuts have left it.</summary>
    private static void Measure(Toy toy, Vector3 point, Span<float> distances)
    {
        float removed = -FAR;
        for (int i = distances.Length - 1; i >= 0; i--)
        {
            var solid = toy.solids[i];
            float atLeast = (point - solid.centre).Length() - solid.reach;
            float distance = atLeast > .3f ? atLeast : solid.Distance(point);
            distances[i] = solid.cuts ? Abs(distance) + CUT_SKIN / 2 : Max(distance, removed);
            if (solid.cuts)
                removed = Max(removed, CUT_SKIN - distance);
        }
    }

    /// <summary>Each solid brings its colour; the border runs where two colours are equally near.</summary>
    private static void Borders(Toy toy, Span<float> distances, Span<float> borders)
    {
        Span<float> nearest = stackalloc float[Toy.MAX_COLOURS];
        nearest.Fill(FAR);
        for (int i = 0; i < distances.Length; i++)
        {
            int colour = toy.solids[i].colour;
            nearest[colour] = Min(nearest[colour], distances[i]);
        }
        for (int colour = 0; colour < borders.Length; colour++)
        {
            float other = FAR;
            for (int c = 0; c < borders.Length; c++)
                if (c != colour)
                    other = Min(other, nearest[c]);
            borders[colour] = (other - nearest[colour]) / 2;
        }
    }

    /// <summary>Steps outwards: the less the distance grows, the deeper the vertex sits in a fold.</summary>
    private static float Openness(Toy toy, Vector3 point, Vector3 normal)
    {
        float hidden = 0, all = 0;
        foreach (var (step, weight) in (ReadOnlySpan<(float, float)>)[(.03f, .5f), (.07f, .7f), (.14f, .8f), (.26f, .7f)])
        {
            hidden += weight * Max(0, step - toy.Distance(point + normal * step, step * .55f)) / step;
            all += weight;
        }
        return Math.Clamp(1 - 1.15f * hidden / all, 0, 1);
    }

    public static (uint bones, uint weights) Weigh(Toy toy, Vector3 point)
    {
        Span<float> distances = stackalloc float[toy.solids.Count];
        Measure(toy, point, distances);
        return Weigh(toy, point, distances);
    }
    private static (uint bones, uint weights) Weigh(Toy toy, Vector3 point, Span<float> distances)
    {
        Span<float> shares = stackalloc float[toy.bones.Count];
        shares.Clear();
        float nearest = 1e9f;
        for (int i = 0; i < distances.Length; i++)
            if (!toy.solids[i].cuts)
                nearest = Min(nearest, distances[i]);
        for (int i = 0; i < distances.Length; i++)
        {
            float say = 1 - (distances[i] - nearest) / JOINT;
            if (!toy.solids[i].cuts && say > 0)
                toy.solids[i].Weigh(point, say * say, shares);
        }
        return Pack(shares);
    }

    /// <summary>The four bones with the largest shares, a byte each; the weights add up to 255.</summary>
    private static (uint bones, uint weights) Pack(Span<float> shares)
    {
        Span<int> bones = stackalloc int[4];
        Span<float> weights = stackalloc float[4];
        float sum = 0;
        for (int place = 0; place < 4; place++)
        {
            int largest = 0;
            for (int bone = 1; bone < shares.Length; bone++)
                if (shares[bone] > shares[largest])
                    largest = bone;
            (bones[place], weights[place]) = (largest, shares[largest]);
            sum += shares[largest];
            shares[largest] = 0;
        }
        uint packedBones = 0, packedWeights = 0;
        int left = 255;
        for (int place = 3; place >= 0; place--)
        {
            int weight = place == 0 ? left : (int)Round(weights[place] / sum * 255);
            left -= weight;
            packedBones |= (uint)bones[place] << 8 * place;
            packedWeights |= (uint)weight << 8 * place;
        }
        return (packedBones, packedWeights);
    }
}
