/*
 * Computes the colour and opacity of one sample of an eye, mouth or cheek from distances that are
 * negative inside a shape. Shade picks the kind of feature and calls Eye or Mouth, which leave
 * their result in m_colour and m_cover; Shade then lights the colour and returns both as one
 * vector. Since those two fields carry the result between the methods, calls on one instance must
 * not overlap. Shapes are painted back to front, so the order of the Lay calls decides what ends
 * up on top.
 */
namespace Content.Models;

using System.Numerics;
using Engine;
using static System.MathF;

/// <summary>Draws eyes, mouth and cheeks onto their sheets by formula, as the face shader of the game does.</summary>
public sealed class FaceArtist(ModelLook look, FacePose pose)
{
    private readonly Vector3 m_iris = ToLight(look.iris), m_ink = ToLight(look.ink), m_white = ToLight(look.white), m_tongue = ToLight(look.tongue), m_cheek = ToLight(look.cheek);
    /// <summary>
    /// The stronger of the two lids wins, while frowns add up, so a pose can cancel a frown of the
    /// look with a negative one.
    /// </summary>
    private readonly float m_lid = Max(look.lid, pose.lid), m_frown = look.frown + pose.frown;
    private readonly MouthShape m_mouth = pose.mouth ?? look.mouth;
    private Vector3 m_colour;
    private float m_cover;

    private static Vector3 ToLight(Color colour) => Stand.ToLight(new(colour.r, colour.g, colour.b));

    /// <summary>
    /// The paint of the corner holds the point on the sheet in X and Y, the kind of feature in Z
    /// and the side of an eye in W. The result has light colour in X, Y, Z and opacity in W.
    /// </summary>
    public Vector4 Shade(in Corner corner, Stand stand, float sun, int tag)
    {
        var p = new Vector2(corner.paint.X, corner.paint.Y);
        // Adding a half before the cast rounds to the nearest kind, so 1.9999 gives 2 and not 1.
        var kind = (FaceKind)(int)(corner.paint.Z + .5f);
        if (kind == FaceKind.Eye)
            Eye(p, corner.paint.W);
        else if (kind == FaceKind.Mouth)
            Mouth(p);
        else
            (m_colour, m_cover) = (m_cheek, Studio.Step(1, .15f, p.Length()) * .62f);
        // The clamped term is 1 from a cosine of about .67 upwards, .6 where the surface stands
        // square to the sun, and 0 at full turn away.
        var lit = Studio.Mix(.62f, 1, sun * Math.Clamp(Vector3.Dot(Vector3.Normalize(corner.normal), Studio.sunDirection) * .6f + .6f, 0, 1));
        // Glowing eyes ignore sun and shade, but only while open: the other moods are drawn in ink
        // and lit like the rest.
        var isLamp = kind == FaceKind.Eye && look.eyes == EyeShape.Glow && pose.eyes == EyeMood.Open;
        return new(m_colour * (isLamp ? 1.2f : lit), Math.Clamp(m_cover, 0, 1));
    }

    /// <summary>
    /// A hard edge: a distance of exactly 0 is already outside.
    /// </summary>
    private static float Part(float distance) => distance < 0 ? 1 : 0;
    /// <summary>
    /// Changes the colour only. Where m_cover is 0 the layer stays unseen, so the outline must be
    /// set separately.
    /// </summary>
    private void Lay(Vector3 over, float distance, float strength = 1) => m_colour = Vector3.Lerp(m_colour, over, Part(distance) * strength);

    /// <summary>
    /// The nearest point is clamped to the segment, which gives strokes round ends. a and b must
    /// differ, or the division is 0 / 0.
    /// </summary>
    private static float Line(Vector2 p, Vector2 a, Vector2 b)
    {
        Vector2 q = p - a, r = b - a;
        return (q - r * Math.Clamp(Vector2.Dot(q, r) / Vector2.Dot(r, r), 0, 1)).Length();
    }

    /// <summary>Distance to y = height + bend · x · x, for x up to width on both sides.</summary>
    private static float Bow(Vector2 p, float bend, float width, float height)
    {
        var x = Math.Clamp(p.X, -width, width);
        for (var i = 0; i < 3; i++)
        {
            // A Newton-like step towards the foot of the perpendicular, with slope 2 · bend · x.
            // The divisor is 1 plus the slope squared, so it cannot be zero. Clamping keeps x on
            // the arc, and beyond its ends the distance is that to the end point.
            var step = (p.X - x + (p.Y - height - bend * x * x) * 2 * bend * x) / (1 + 4 * bend * bend * x * x);
            x = Math.Clamp(x + step, -width, width);
        }
        return (p - new Vector2(x, height + bend * x * x)).Length();
    }

    /// <summary>
    /// Position and radius both scale with size, so the glints keep their place on a smaller iris.
    /// </summary>
    private void Glints(Vector2 p, float size)
    {
        Lay(Vector3.One, ((p - new Vector2(-.30f, .40f) * size) * new Vector2(1, .9f)).Length() - .29f * size);
        Lay(Vector3.One, (p - new Vector2(.30f, -.42f) * size).Length() - .13f * size, .75f);
    }

    /// <summary>
    /// Only the open mood looks at the eye shape, the lid and the frown. The others are plain
    /// strokes whose cover leaves the skin around them bare.
    /// </summary>
    private void Eye(Vector2 p, float side)
    {
        m_colour = m_ink;
        switch (pose.eyes)
        {
            case EyeMood.Open: OpenEye(p, side); break;
            case EyeMood.Happy: m_cover = Part(Bow(p, -.75f, .72f, .38f) - .14f); break;
            case EyeMood.Closed: m_cover = Part(Bow(p, .55f, .74f, -.35f) - .12f); break;
            default:
                // Mirrors the point so that one chevron serves both eyes: its tip lies at x = -.5
                // for side 1 and at x = .5 for side -1.
                p.X *= side;
                m_cover = Part(Min(Line(p, new(.62f, .5f), new(-.5f, 0)), Line(p, new(.62f, -.5f), new(-.5f, 0))) - .13f);
                break;
        }
    }

    private void OpenEye(Vector2 p, float side)
    {
        // The default outline; Bead and the last case replace it with a smaller one.
        m_cover = Part(p.Length() - .97f);
        var size = look.irisSize;
        switch (look.eyes)
        {
            case EyeShape.Big:
                Lay(Vector3.Lerp(m_ink, m_iris, Studio.Step(.35f, -.85f, p.Y) * .95f), (p * new Vector2(1.08f, 1)).Length() - .84f);
                // A factor above 1 on x narrows the pupil: at 2.4 its half width is .50 / 2.4,
                // about .21, while its half height stays .50.
                Lay(m_ink, ((p - new Vector2(0, .06f)) * new Vector2(Studio.Mix(1, 2.4f, look.slit), 1)).Length() - .50f, .9f);
                Glints(p, 1);
                break;
            case EyeShape.Ring or EyeShape.Wave:
                Lay(Vector3.Lerp(m_white, m_white * new Vector3(.72f, .76f, .88f), Studio.Step(.1f, .95f, p.Y)), p.Length() - .86f);
                Lay(m_ink, p.Length() - size);
                // The iris is .10 smaller than the ink disc beneath it, which leaves a dark rim.
                Lay(Vector3.Lerp(m_iris * .45f, m_iris * 1.25f, Studio.Step(.5f, -.6f, p.Y / size)), p.Length() - size + .10f);
                if (look.eyes == EyeShape.Ring)
                    Lay(m_ink, (p * new Vector2(Studio.Mix(1, 2.6f, look.slit), 1)).Length() - size * .52f);
                else
                    Lay(m_ink, Min(Bow(p - new Vector2(-.24f, .02f), 2.2f, .24f, -.16f), Bow(p - new Vector2(.24f, .02f), 2.2f, .24f, -.16f)) - .10f);
                Glints(p + new Vector2(0, look.eyes == EyeShape.Wave ? -.12f : 0), size);
                break;
            case EyeShape.Bead:
                m_cover = Part(p.Length() - .80f);
                Lay(Vector3.Lerp(m_ink, m_iris, .5f), (p - new Vector2(.12f, -.18f)).Length() - .46f);
                Lay(m_ink, (p - new Vector2(.06f, -.08f)).Length() - .44f);
                Lay(Vector3.One, (p - new Vector2(-.24f, .30f)).Length() - .24f);
                break;
            case EyeShape.Button:
                Lay(Vector3.Lerp(m_iris * .62f, m_iris * .95f, Studio.Step(-.8f, .8f, p.Y)), p.Length() - .88f);
                Lay(Vector3.Lerp(m_iris * 1.22f, m_iris * .92f, Studio.Step(.6f, -.6f, p.Y)), p.Length() - .66f);
                // Abs folds the four quadrants into one, so a single circle makes four holes at
                // (±.25, ±.25). The crossed threads come next and run over them.
                Lay(m_ink, (Vector2.Abs(p) - new Vector2(.25f)).Length() - .14f);
                Lay(m_white, Min(Line(p, new(-.25f), new(.25f)), Line(p, new(-.25f, .25f), new(.25f, -.25f))) - .055f);
                Lay(Vector3.One, Abs(p.Length() - .77f) - .045f, Studio.Step(.1f, .8f, p.Y - p.X * .6f) * .8f);
                break;
            default:
                m_cover = Part((p * new Vector2(1.25f, 1)).Length() - .95f);
                m_colour = Vector3.Lerp(m_iris, new(1.15f, 1.08f, .92f), Studio.Step(.75f, 0, (p * new Vector2(1.25f, 1) + new Vector2(0, .12f)).Length()));
                break;
        }
        // The return is needed for wide open eyes: with no lid the edge below lies at 1.05 in the
        // middle, and its lash would still darken the eye's surroundings from .95 up to 1.02. At
        // lid .5 the edge drops to .05, at lid 1 to -.95. side mirrors the tilt of the frown.
        if (m_lid <= .02f && Abs(m_frown) <= .02f)
            return;
        // Skin shows above the lid, a dark lash follows it.
        var above = p.Y - (1.05f - 2 * m_lid + m_frown * .55f * p.X * side - .42f * p.X * p.X * (1 - m_lid));
        // The lash reaches .10 to both sides of the lid's edge and ends just outside the eye. Max
        // then keeps it visible where the lid has removed the eye, so a shut eye still shows a
        // line.
        var lash = Part(Abs(above) - .10f) * Part(p.Length() - 1.02f);
        m_cover = Max(m_cover * Part(above), lash);
        m_colour = Vector3.Lerp(m_colour, m_ink, lash);
    }

    private void Mouth(Vector2 p)
    {
        m_colour = m_ink;
        switch (m_mouth)
        {
            // A positive bend lifts the ends: the middle lies at -.25, the corners at -.25 + .55 ·
            // .64, about .10.
            case MouthShape.Smile: m_cover = Part(Bow(p, .55f, .80f, -.25f) - .105f); break;
            case MouthShape.Cat: m_cover = Part(Min(Bow(p - new Vector2(-.42f, 0), .95f, .42f, -.22f), Bow(p - new Vector2(.42f, 0), .95f, .42f, -.22f)) - .10f); break;
            case MouthShape.Open:
                // Max intersects two shapes, a disc and the area below a slightly curved upper
                // lip. Adding .12 to the result shrinks the shape, so throat and tongue stay
                // within an ink rim.
                var open = Max((p * new Vector2(1.1f, 1) - new Vector2(0, .28f)).Length() - .92f, p.Y - .30f - .12f * p.X * p.X);
                m_cover = Part(open);
                Lay(m_tongue * .35f, open + .12f);
                Lay(m_tongue, Max(((p - new Vector2(0, -.62f)) * new Vector2(.9f, 1)).Length() - .50f, open + .12f));
                break;
            case MouthShape.Round:
                var round = ((p - new Vector2(0, -.1f)) * new Vector2(1.5f, 1.1f)).Length() - .55f;
                m_cover = Part(round);
                Lay(m_tongue * .4f, round + .14f);
                break;
            case MouthShape.Frown: m_cover = Part(Bow(p, -.5f, .62f, 0) - .105f); break;
            default:
                m_cover = Part(Bow(p, .35f, .80f, -.15f) - .10f);
                var q = new Vector2(Abs(p.X) - .45f, p.Y + .10f);
                // A triangle hanging from y = -.10, about .16 wide to each side there and ending
                // in a tip .33 further down. Abs in q makes one on both halves of the mouth.
                var fang = Part(Max(Abs(q.X) * 1.9f - q.Y * .9f - .30f, q.Y));
                // White goes only where the mouth line does not cover, so the line stays in front.
                // This must read m_cover before the fang is added to it.
                m_colour = Vector3.Lerp(m_colour, m_white, fang * (1 - m_cover));
                m_cover = Max(m_cover, fang);
                break;
        }
    }
}
