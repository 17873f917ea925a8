/*
 * Renders toys on the processor: triangles go into layers of depth and triangle numbers, each
 * covered sample is lit, and samples are averaged into pixels. A Studio borrows a film from a
 * shared pool, so it must be disposed, or later ones wait for ever. Look has to come before Draw,
 * which needs the camera and the eye. Draw first fills the shadow layer from the sun, then fills
 * and shades one sitter after another into the film's colours; Develop turns these into bytes.
 */
namespace Content.Models;

using System.Collections.Concurrent;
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
public sealed class Studio : IDisposable
{
    /// <summary>What a picture is taken on.</summary>
    private sealed class Film
    {
        public readonly Layer view = new(), shadow = new();
        public readonly Stand stand = new();
        public Vector4[] colours = []; // light, not screen colours; w covers
    }

    /// <summary>One for each processor, used again and again: a large one takes 100 MB, and there are always more pictures to take.</summary>
    private static readonly BlockingCollection<Film> s_films = new(new ConcurrentBag<Film>(Enumerable.Range(0, Environment.ProcessorCount).Select(static _ => new Film())));

    private const int SHADOW_SIZE = 512;
    /// <summary>
    /// A share of the distance to the eye: at distance 10 the hull is .011 thick.
    /// </summary>
    private const float OUTLINE = .0011f;

    internal static readonly Vector3 sunDirection = Vector3.Normalize(new(-.45f, .85f, .5f));
    private static readonly Vector3 m_sun = new(1.02f, .90f, .74f), m_sky = new(.50f, .60f, .82f), m_ground = new(.42f, .36f, .30f);
    private static readonly Vector3 m_backLight = Vector3.Normalize(new(.62f, .42f, -.66f));

    private readonly int m_width, m_height, m_fineness;
    /// <summary>
    /// Blocks here, before the constructor's body, until another Studio gives its film back.
    /// </summary>
    private readonly Film m_film = s_films.Take();
    private Matrix4x4 m_camera, m_sunCamera;
    private Vector3 m_eye;

    /// <summary>Waits for a free film: have everything ready that is to be drawn, and keep it no longer than for that.</summary>
    /// <param name="fineness">Samples along each edge of a pixel.</param>
    public Studio(int width, int height, int fineness = 3)
    {
        (m_width, m_height, m_fineness) = (width, height, fineness);
        m_view.Prepare(width * fineness, height * fineness);
        m_shadow.Prepare(SHADOW_SIZE, SHADOW_SIZE);
        var count = m_view.width * m_view.height;
        // A new array is empty already; a used one still holds the last picture. It may be longer
        // than this picture needs, so rows are counted by the view's width, never by the array's
        // length.
        if (m_colours.Length < count)
            m_film.colours = new Vector4[count];
        else
            Array.Clear(m_colours, 0, count);
    }

    private Layer m_view => m_film.view;
    private Layer m_shadow => m_film.shadow;
    private Vector4[] m_colours => m_film.colours;

    /// <summary>
    /// From here on another Studio may draw on the film, so this one must not be used again. What
    /// Develop returned is an array of its own and stays valid.
    /// </summary>
    public void Dispose() => s_films.Add(m_film);

    public void Look(Vector3 from, Vector3 at, float angle)
    {
        m_eye = from;
        m_camera = Matrix4x4.CreateLookAt(from, at, Vector3.UnitY) * Matrix4x4.CreatePerspectiveFieldOfView(angle * PI / 180, m_width / (float)m_height, .1f, 200);
    }

    /// <summary>Draws toys in front of whatever is there already.</summary>
    public void Draw(IReadOnlyList<Sitter> sitters, Vector3 middle, float radius)
    {
        // The sun's box is radius * 2 wide and reaches from 19 units before the middle to 20
        // behind it. What lies outside casts no shadow.
        m_sunCamera = Matrix4x4.CreateLookAt(middle + sunDirection * 20, middle, Vector3.UnitY) * Matrix4x4.CreateOrthographic(radius * 2, radius * 2, 1, 40);
        m_shadow.Clear();
        // Back sides go into the shadow layer, so a surface facing the sun is not compared with
        // its own depth and does not speckle.
        foreach (var sitter in sitters.Where(one => MayBeSeen(one, m_sunCamera)))
            m_shadow.Fill(m_film.stand.Take(sitter).Seen(m_sunCamera), sitter.body.indices, 0, drawsFronts: false);

        foreach (var sitter in sitters.Where(one => MayBeSeen(one, m_camera)))
        {
            var stand = m_film.stand.Take(sitter);
            // The triangle numbers of the previous sitter must go, since At would look them up in
            // this mesh. The depths stay, so toys still hide each other.
            m_view.Clear(keepsDepth: true);
            m_view.Fill(stand.Seen(m_camera), stand.body.indices, 0, drawsFronts: true);
            // The back sides of a slightly swollen copy show just where they stick out around the
            // body. Tag 1 tells the shader to paint them as outline.
            if (sitter.hasOutline)
                m_view.Fill(stand.Seen(m_camera, m_eye, OUTLINE), stand.body.indices, 1, drawsFronts: false);
            Shade(stand, ShadeSkin);
            if (sitter.face == null || sitter.isShapeOnly)
                continue;
            var artist = new FaceArtist(sitter.look, sitter.pose?.face ?? default);
            // One sheet after the other: they overlap, and a cheek lies below an eye.
            var corners = stand.Take(sitter, sitter.face).Seen(m_camera);
            // The face mesh must consist of equally long runs of indices: 960 indices for 4 parts
            // give sheets of 240, which are 80 triangles.
            var sheet = stand.body.indices.Length / Math.Max(1, sitter.faceParts);
            for (var first = 0; first < stand.body.indices.Length; first += sheet)
            {
                m_view.Clear(keepsDepth: true);
                // The last argument shifts the triangle numbers to where the sheet starts, because
                // At reads the indices of the whole face.
                m_view.Fill(corners, stand.body.indices.AsSpan(first, sheet), 0, drawsFronts: true, first / 3);
                Shade(stand, artist.Shade);
            }
        }
    }

    /// <summary>Most things of a place lie beside the picture. Who moves or has an outline reaches out of its box.</summary>
    private static bool MayBeSeen(Sitter sitter, Matrix4x4 camera)
    {
        if (sitter.pose != null || sitter.hasOutline)
            return true;
        // Tested before the division by W. A box is dropped when all its corners lie beyond the
        // same side; one that passes a corner of the picture diagonally may be kept, which costs
        // time but no picture.
        var seen = sitter.place * camera;
        var corners = sitter.body.box.Select(corner => Vector4.Transform(new Vector4(corner, 1), seen)).ToArray();
        return !Array.TrueForAll(corners, static at => at.W <= 0)
            && !Array.TrueForAll(corners, static at => at.X < -at.W) && !Array.TrueForAll(corners, static at => at.X > at.W)
            && !Array.TrueForAll(corners, static at => at.Y < -at.W) && !Array.TrueForAll(corners, static at => at.Y > at.W);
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
                    // Each sample is brought to screen colours before the averaging, so that one
                    // very bright sample doesn't eat up a smooth edge. Weighting by W keeps empty
                    // samples from darkening it.
                    sum += ToScreen(sample.AsVector3()) * sample.W;
                    cover += sample.W;
                }
                var colour = cover > 0 ? sum / cover : default;
                cover /= m_fineness * m_fineness;
                // The ground is given in screen colours, so it is mixed in after the conversion,
                // and the pixel becomes opaque.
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
        var (left, top, right, bottom) = m_view.filled;
        for (var y = top; y < bottom; y++)
            for (var i = y * m_view.width + left; i < y * m_view.width + right; i++)
            {
                if (m_view.triangles[i] == Layer.NOTHING)
                    continue;
                var corner = stand.At(m_view.triangles[i], m_view.shares[i]);
                var colour = shader(corner, stand, IsInSun(corner.place), m_view.tags[i]);
                ref var below = ref m_colours[i];
                // Straight alpha, new over old: .5 over .5 covers .75, and the new colour gets .5
                // / .75, two thirds of the mix.
                var cover = colour.W + below.W * (1 - colour.W);
                if (cover > 0)
                    below = new(Vector3.Lerp(below.AsVector3(), colour.AsVector3(), colour.W / cover), cover);
            }
    }

    private float IsInSun(Vector3 place)
    {
        // The sun's depth runs from 0 to 1 over 39 units, so this allows about .07 units.
        const float BIAS = .0018f;
        var p = Vector4.Transform(new Vector4(place, 1), m_sunCamera);
        float x = (p.X * .5f + .5f) * SHADOW_SIZE, y = (.5f - p.Y * .5f) * SHADOW_SIZE, lit = 0;
        for (var i = 0; i < 4; i++)
        {
            int column = (int)(x + (i & 1) * 2 - 1), row = (int)(y + (i >> 1) * 2 - 1);
            // Four samples diagonally around the point count a quarter each, which softens the
            // shadow's edge. Beyond the map everything is lit.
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
        // Light reaches past the side that faces the sun: wrap is 0 at a dot product of -.32, .24
        // at 0 and 1 at 1. Two soft steps then make bands of it.
        float wrap = Math.Clamp((Vector3.Dot(n, sunDirection) + .32f) / 1.32f, 0, 1), steps = Step(.08f, .40f, wrap) * .55f + Step(.50f, .80f, wrap) * .45f;
        // Full shadow leaves 18 percent of the sunlight, so the bands remain visible there.
        float lit = Mix(wrap, steps, .6f) * Mix(sun, 1, .18f) * Mix(.75f, 1, corner.openness);
        var deep = Power(colour, 1.22f) * 1.04f;
        var light = deep * Vector3.Lerp(m_ground, m_sky, n.Y * .5f + .5f) * Mix(.38f, 1, corner.openness);
        light += Vector3.Lerp(deep, colour, lit) * m_sun * lit;
        // Sun shining through thin parts: strongest where the normal points away from the sun,
        // gone from a dot product of 2/3 on.
        light += colour * colour * m_sun * Math.Clamp(-Vector3.Dot(n, sunDirection) * .6f + .4f, 0, 1) * corner.thinness * .55f * Mix(.4f, 1, sun);

        // 0 where the skin faces the eye, 1 at its silhouette. Sitters without an outline get
        // weaker rim light.
        float edge = 1 - Math.Clamp(Vector3.Dot(n, toEye), 0, 1), velvet = stand.sitter.hasOutline ? 1 : .4f;
        light += (m_sky * .55f + colour * .35f) * (Mix(.45f, 1, velvet) * Pow(edge, 3.2f) * corner.openness * (.35f + .65f * Math.Clamp(n.Y * .6f + .5f, 0, 1)) * .9f);
        light += (m_sky * .9f + new Vector3(.25f)) * (Pow(edge, 2.2f) * Step(.1f, .9f, Vector3.Dot(n, m_backLight)) * corner.openness * 1.1f * velvet);
        // Gloss makes the highlight both narrower and stronger; even at gloss 0 a faint, wide one
        // remains, but none in shadow.
        light += m_sun * (Pow(Max(Vector3.Dot(n, Vector3.Normalize(sunDirection + toEye)), 0), Mix(14, 120, gloss)) * (gloss * .75f + .035f) * sun);
        light += m_sky * (gloss * .25f * edge * edge * corner.openness);
        return new(Vector3.Lerp(light, colour * 1.25f, glow), 1);
    }

    internal static float Mix(float from, float to, float part) => from + (to - from) * part;

    /// <summary>
    /// Needs from and to to differ, or it divides by zero. A quarter of the way gives .25 * .25 *
    /// 2.5, about .16.
    /// </summary>
    internal static float Step(float from, float to, float value)
    {
        var part = Math.Clamp((value - from) / (to - from), 0, 1);
        return part * part * (3 - 2 * part);
    }

    internal static Vector3 Power(Vector3 colour, float power) => new(Pow(colour.X, power), Pow(colour.Y, power), Pow(colour.Z, power));

    private static Vector3 ToScreen(Vector3 light)
    {
        // Up to .72 light passes unchanged; above, it bends towards .72 + .28 = 1 without reaching
        // a hard limit. A light of 1 becomes .90, and .95 after the screen curve.
        const float SHOULDER = .72f, ROOM = .28f;
        return new(One(light.X), One(light.Y), One(light.Z));

        static float One(float value) => Pow(Max(0, Min(value, SHOULDER) + ROOM * (1 - Exp(-Max(value - SHOULDER, 0) / ROOM))), 1 / 2.2f);
    }
}
