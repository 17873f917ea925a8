namespace Content.Models;

using System.Numerics;

/// <summary>A creature, a prop or an effect: what its description says, and the meshes made from it.</summary>
public sealed class Toy
{
    public const int MAX_COLOURS = 7;

    public string id = "";
    public int number;                      // of the species; 0 is nobody
    public string text = "";                // the lines that describe it
    public string file = "";                // where they stand
    public BodyPlan plan;
    public float metres = 1;                // from the ground to the top of the head
    public float headTop = 1;               // the same in the units of the description
    public float foot;                      // metres around its place that nobody can walk on
    public float cell = .0125f;             // edge of a mesh cell; thinner tips get ragged

    public readonly List<Bone> bones = [];
    public readonly List<Colour> colours = [];
    public readonly List<Solid> solids = [];
    public readonly List<PaintRule> paints = [];
    public readonly List<FacePart> faceParts = [];
    public Dictionary<string, string> face = [];
    public Tempo tempo = new();

    /// <summary>The whole surface in one mesh cell a vertex. Levels of detail are cut down from it.</summary>
    public Mesh skin = Mesh.empty;
    public Mesh[] levels = [], faces = [];
    public Vector3 min, max;                // box around the skin

    public bool isProp => plan == BodyPlan.Prop;

    /// <summary>Metres for one unit of the description.</summary>
    public float size => metres / headTop;

    /// <summary>Distance to the surface, negative inside. Solids smaller than <paramref name="ignoreBelow"/> do not count.</summary>
    public float Distance(Vector3 point, float ignoreBelow = 0)
    {
        float distance = 1000;
        foreach (var solid in solids)
        {
            if (solid.reach < ignoreBelow)
                continue;
            float atLeast = (point - solid.centre).Length() - solid.reach;
            if (solid.cuts ? atLeast > solid.blend - distance + .05f : atLeast > distance + solid.blend)
                continue;
            distance = solid.AddTo(distance, point);
        }
        return distance;
    }

    /// <summary>Direction in which the distance grows; one unit long where the distance is exact.</summary>
    public Vector3 Gradient(Vector3 point, float step)
    {
        Vector3 a = new(1, -1, -1), b = new(-1, -1, 1), c = new(-1, 1, -1), d = new(1, 1, 1);
        return (a * Distance(point + a * step) + b * Distance(point + b * step) + c * Distance(point + c * step) + d * Distance(point + d * step)) / (4 * step);
    }
}

/// <summary>How somebody is built. Movements tell them apart.</summary>
public enum BodyPlan { Prop, Biped, Quad, Bird, Float, Serpent, Crawler, Hopper }

/// <summary>What is its own in the movements of a creature.</summary>
/// <param name="loose">How softly ears, tails and hats swing; at 0 they are stiff.</param>
/// <param name="flap">Beats of the wings in a breath.</param>
/// <param name="tall">0 lies flat.</param>
public sealed record Tempo(float speed = 1, float loose = 1, float bounce = 1, float flap = 3, float tall = 1);

public sealed record Bone(string name, int parent, Vector3 position);

/// <summary>A colour of a toy and the one it has in the rare colouring.</summary>
public sealed record Colour(string name, Vector3 usual, Vector3 rare, float softness = 0, float gloss = 0, float glow = 0)
{
    public static Vector3 FromHex(string hex)
    {
        int value = Convert.ToInt32(hex, 16);
        return new Vector3(value >> 16 & 255, value >> 8 & 255, value & 255) / 255;
    }
}

/// <summary>
/// Colours everything inside a volume, if `on` is set only where that colour was before. Later rules paint over earlier ones.
/// The volume is made when the skin exists, since spots are strewn over it. Its function is positive inside.
/// </summary>
/// <param name="isFine">Needs many triangles.</param>
public sealed record PaintRule(int colour, int? on, Func<Toy, Func<Vector3, float>> volume, bool isFine = false);

public enum FaceKind { Eye, Mouth, Blush }

/// <summary>Looked for from `direction` on the surface, beginning `far` away; `side` is 1 left, -1 right.</summary>
public sealed record FacePart(FaceKind kind, Vector3 position, float radiusX, float radiusY, float side, float roll, Vector3 direction, float far, int line);
