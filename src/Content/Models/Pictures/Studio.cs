namespace Content.Models;

using System.Numerics;
using Engine;
using static System.MathF;

/// <summary>A toy as a picture shows it.</summary>
public sealed record Sitter(Mesh body, ModelLook look, Matrix4x4 place)
{
    public ModelPose? pose;
    public Mesh? face;
    public int faceParts;
    public bool hasOutline = true;
    public bool isShapeOnly;                // black, without a face
}

/// <summary>
/// Takes pictures of toys while the content is built, where no graphics card is to be had. It follows the light of the game:
/// what changes here changes in the shaders too.
/// </summary>
public sealed class Studio
{
    private const int SHADOW_SIZE = 512;
    private const float OUTLINE = .0011f;
    private const int NOTHING = -1;

    internal static readonly Vector3 sunDirection = Vector3.Normalize(new(-.45f, .85f, .5f));
    private static readonly Vector3 m_sun = new(1.02f, .90f, .74f), m_sky = new(.50f, .60f, .82f), m_ground = new(.42f, .36f, .30f);
    private static readonly Vector3 m_backLight = Vector3.Normalize(new(.62f, .42f, -.66f));

    private readonly int m_width, m_height, m_fineness;
    private readonly Layer m_view;
    private readonly Vector4[] m_colours;               // light, not screen colours; w covers
    private readonly Layer m_shadow = new(SHADOW_SIZE, SHADOW_SIZE);
    private Matrix4x4 m_camera, m_sunCamera;
    private Vector3 m_eye;

    /// <param name="fineness">Samples along each edge of a pixel.</param>
    public Studio(int width, int height, int fineness = 3)
    {
        (m_width, m_height, m_fineness) = (width, height, fineness);
        m_view = new Layer(width * fineness, height * fineness);
        m_colours = new Vector4[width * fineness * height * fineness];
        m_view.Clear();
    }

    public void Look(Vector3 from, Vector3 at, float angle)
    {
        m_eye = from;
        m_camera = Matrix4x4.CreateLookAt(from, at, Vector3.UnitY) * Matrix4x4.CreatePerspectiveFieldOfView(angle * PI / 180, m_width / (float)m_height, .1f, 200);
    }

    /// <summary>Draws toys in front of whatever is there already.</summary>
    public void Draw(IReadOnlyList<Sitter> sitters, Vector3 middle, float radius)
    {
        m_sunCamera = Matrix4x4.CreateLookAt(middle + sunDirection * 20, middle, Vector3.UnitY) * Matrix4x4.CreateOrthographic(radius * 2, radius * 2, 1, 40);
        var stands = sitters.Select(sitter => new Stand(sitter)).ToArray();
        m_shadow.Clear();
        foreach (var stand in stands)
            m_shadow.Fill(stand.Seen(m_sunCamera), stand.body.indices, 0, drawsFronts: false);

        for (var i = 0; i < stands.Length; i++)
        {
            var stand = stands[i];
            m_view.Clear(keepsDepth: true);
            m_view.Fill(stand.Seen(m_camera), stand.body.indices, 0, drawsFronts: true);
            if (sitters[i].hasOutline)
                m_view.Fill(stand.Seen(m_camera, m_eye, OUTLINE), stand.body.indices, 1, drawsFronts: false);
            Shade(stand, ShadeSkin);
            if (stand.sitter.face == null || stand.sitter.isShapeOnly)
                continue;
            var artist = new FaceArtist(stand.sitter.look, stand.sitter.pose?.face ?? default);
            // One sheet after the other: they overlap, and a cheek lies below an eye.
            var face = new Stand(stand.sitter, stand.sitter.face);
            var corners = face.Seen(m_camera);
            var sheet = face.body.indices.Length / Math.Max(1, stand.sitter.faceParts);
            for (var first = 0; first < face.body.indices.Length; first += sheet)
            {
                m_view.Clear(keepsDepth: true);
                m_view.Fill(corners, face.body.indices.AsSpan(first, sheet), 0, drawsFronts: true, first / 3);
                Shade(face, artist.Shade);
            }
        }
    }

    /// <summary>Four bytes a pixel, from the upper left, with straight alpha. Where nothing was drawn it is clear, or the ground shines through.</summary>
    public byte[] Develop(Vector3? groundTop = null, Vector3? groundBottom = null)
    {
        var pixels = new byte[m_width * m_height * 4];
        for (var y = 0; y < m_height; y++)
            for (var x = 0; x < m_width; x++)
            {
                Vector3 sum = default;
                float cover = 0;
                for (var i = 0; i < m_fineness * m_fineness; i++)
                {
                    var sample = m_colours[(y * m_fineness + i / m_fineness) * m_view.width + x * m_fineness + i % m_fineness];
                    sum += ToScreen(sample.AsVector3()) * sample.W;
                    cover += sample.W;
                }
                var colour = cover > 0 ? sum / cover : default;
                cover /= m_fineness * m_fineness;
                if (groundTop is { } top && groundBottom is { } bottom)
                    (colour, cover) = (Vector3.Lerp(Vector3.Lerp(top, bottom, y / (float)m_height), colour, cover), 1);
                var at = (y * m_width + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = (Byte(colour.X), Byte(colour.Y), Byte(colour.Z), Byte(cover));
            }
        return pixels;

        static byte Byte(float value) => (byte)Round(Math.Clamp(value, 0, 1) * 255);
    }

    // ---------------------------------------------------------------- light

    private delegate Vector4 Shader(in Corner corner, Stand stand, float sun, int tag);

    private void Shade(Stand stand, Shader shader)
    {
        for (var i = 0; i < m_view.triangles.Length; i++)
        {
            if (m_view.triangles[i] == NOTHING)
                continue;
            var corner = stand.At(m_view.triangles[i], m_view.shares[i]);
            var colour = shader(corner, stand, IsInSun(corner.place), m_view.tags[i]);
            ref var below = ref m_colours[i];
            var cover = colour.W + below.W * (1 - colour.W);
            if (cover > 0)
                below = new(Vector3.Lerp(below.AsVector3(), colour.AsVector3(), colour.W / cover), cover);
        }
    }

    private float IsInSun(Vector3 place)
    {
        const float BIAS = .0018f;
        var p = Vector4.Transform(new Vector4(place, 1), m_sunCamera);
        float x = (p.X * .5f + .5f) * SHADOW_SIZE, y = (.5f - p.Y * .5f) * SHADOW_SIZE, lit = 0;
        for (var i = 0; i < 4; i++)
        {
            int column = (int)(x + (i & 1) * 2 - 1), row = (int)(y + (i >> 1) * 2 - 1);
            lit += column < 0 || row < 0 || column >= SHADOW_SIZE || row >= SHADOW_SIZE || m_shadow.depths[row * SHADOW_SIZE + column] > p.Z - BIAS ? .25f : 0;
        }
        return lit;
    }

    private Vector4 ShadeSkin(in Corner corner, Stand stand, float sun, int tag)
    {
        if (stand.sitter.isShapeOnly)
            return new(0, 0, 0, 1);
        var (colour, gloss, glow) = stand.ColourAt(corner);
        if (tag == 1)
            return new(Power(colour, 1.35f) * .24f * (m_sky + m_sun * .5f), 1);

        Vector3 n = Vector3.Normalize(corner.normal), toEye = Vector3.Normalize(m_eye - corner.place);
        float wrap = Math.Clamp((Vector3.Dot(n, sunDirection) + .32f) / 1.32f, 0, 1), steps = Step(.08f, .40f, wrap) * .55f + Step(.50f, .80f, wrap) * .45f;
        float lit = Mix(wrap, steps, .6f) * Mix(sun, 1, .18f) * Mix(.75f, 1, corner.openness);
        var deep = Power(colour, 1.22f) * 1.04f;
        var light = deep * Vector3.Lerp(m_ground, m_sky, n.Y * .5f + .5f) * Mix(.38f, 1, corner.openness);
        light += Vector3.Lerp(deep, colour, lit) * m_sun * lit;
        light += colour * colour * m_sun * Math.Clamp(-Vector3.Dot(n, sunDirection) * .6f + .4f, 0, 1) * corner.thinness * .55f * Mix(.4f, 1, sun);

        float edge = 1 - Math.Clamp(Vector3.Dot(n, toEye), 0, 1), velvet = stand.sitter.hasOutline ? 1 : .4f;
        light += (m_sky * .55f + colour * .35f) * (Mix(.45f, 1, velvet) * Pow(edge, 3.2f) * corner.openness * (.35f + .65f * Math.Clamp(n.Y * .6f + .5f, 0, 1)) * .9f);
        light += (m_sky * .9f + new Vector3(.25f)) * (Pow(edge, 2.2f) * Step(.1f, .9f, Vector3.Dot(n, m_backLight)) * corner.openness * 1.1f * velvet);
        light += m_sun * (Pow(Max(Vector3.Dot(n, Vector3.Normalize(sunDirection + toEye)), 0), Mix(14, 120, gloss)) * (gloss * .75f + .035f) * sun);
        light += m_sky * (gloss * .25f * edge * edge * corner.openness);
        return new(Vector3.Lerp(light, colour * 1.25f, glow), 1);
    }

    internal static float Mix(float from, float to, float part) => from + (to - from) * part;

    internal static float Step(float from, float to, float value)
    {
        var part = Math.Clamp((value - from) / (to - from), 0, 1);
        return part * part * (3 - 2 * part);
    }

    internal static Vector3 Power(Vector3 colour, float power) => new(Pow(colour.X, power), Pow(colour.Y, power), Pow(colour.Z, power));

    private static Vector3 ToScreen(Vector3 light)
    {
        const float SHOULDER = .72f, ROOM = .28f;
        return new(One(light.X), One(light.Y), One(light.Z));

        static float One(float value) => Pow(Max(0, Min(value, SHOULDER) + ROOM * (1 - Exp(-Max(value - SHOULDER, 0) / ROOM))), 1 / 2.2f);
    }
}
