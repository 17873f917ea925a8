/*
 * Holds one mesh in world space, blended by its pose, so that a renderer can project it and ask
 * for the surface and colour under a sample. Take comes first: it fills the arrays that Seen, At
 * and ColourAt read, and the next Take writes over them. Seen gives clip positions for filling
 * triangles, At mixes the three vertices around a sample, and ColourAt turns the mixed paint into
 * one colour.
 */
namespace Content.Models;

using System.Numerics;

/// <summary>A place on a mesh, between the corners of one triangle.</summary>
public struct Corner
{
    public Vector3 place, normal;
    public Vector4 paint;
    public Vector2 paintMore;
    public float openness, thinness;
}

/// <summary>Where a toy stands in the scene, in its pose. A picture has one place for all its toys: a thousand would take gigabytes.</summary>
public sealed class Stand
{
    /// <summary>
    /// They grow and never shrink, so after a smaller mesh the tail holds old values: just the
    /// first body.vertices.Length entries count.
    /// </summary>
    private Vector3[] m_places = [], m_normals = [], m_colours = [];
    private Vector4[] m_seen = [];

    public Sitter sitter { get; private set; } = null!;
    public Mesh body { get; private set; } = Mesh.empty;

    /// <param name="mesh">A part of the toy; its skin if left out.</param>
    public Stand Take(Sitter sitter, Mesh? mesh = null)
    {
        (this.sitter, body) = (sitter, mesh ?? sitter.body);
        var count = body.vertices.Length;
        if (m_places.Length < count)
            (m_places, m_normals, m_seen) = (new Vector3[count], new Vector3[count], new Vector4[count]);
        m_colours = [.. sitter.look.colors.Select(colour => ToLight(new(colour.color.r, colour.color.g, colour.color.b)))];
        for (var i = 0; i < count; i++)
        {
            ref readonly var vertex = ref body.vertices[i];
            Vector3 place = vertex.position, normal = vertex.normal;
            if (sitter.pose is { } pose)
            {
                Vector4 x = default, y = default, z = default;
                for (var share = 0; share < 4; share++)
                {
                    // Four bone numbers are packed into one value, lowest byte first, and a bone
                    // owns three rows: share 2 shifts by 16, and bone 5 starts at row 15.
                    var bone = (int)(vertex.bones >> 8 * share & 255) * 3;
                    var weight = (vertex.weights >> 8 * share & 255) / 255f;
                    x += pose.rows[bone] * weight;
                    y += pose.rows[bone + 1] * weight;
                    z += pose.rows[bone + 2] * weight;
                }
                var p = new Vector4(place, 1);
                place = new(Vector4.Dot(x, p), Vector4.Dot(y, p), Vector4.Dot(z, p));
                // Leaving out the fourth column turns the normal without moving it. Blending may
                // change its length, hence the Normalize below.
                normal = new(Vector3.Dot(x.AsVector3(), normal), Vector3.Dot(y.AsVector3(), normal), Vector3.Dot(z.AsVector3(), normal));
            }
            m_places[i] = Vector3.Transform(place, sitter.place);
            m_normals[i] = Vector3.Normalize(Vector3.TransformNormal(normal, sitter.place));
        }
        return this;
    }

    /// <summary>The corners as a camera sees them, moved outwards by a part of their distance to the eye. The next call writes over them.</summary>
    public Vector4[] Seen(Matrix4x4 camera, Vector3 eye = default, float outwards = 0)
    {
        // The shift grows with the distance to the eye, so its width in the picture stays about
        // the same near and far.
        for (var i = 0; i < body.vertices.Length; i++)
            m_seen[i] = Vector4.Transform(new Vector4(m_places[i] + m_normals[i] * (outwards * (eye - m_places[i]).Length()), 1), camera);
        return m_seen;
    }

    public Corner At(int triangle, Vector2 shares)
    {
        int a = body.indices[triangle * 3], b = body.indices[triangle * 3 + 1], c = body.indices[triangle * 3 + 2];
        // The third share is what the first two leave of 1. The mixed normal is not of unit
        // length; whoever lights it has to normalize it.
        float x = shares.X, y = shares.Y, z = 1 - x - y;
        ref readonly Vertex va = ref body.vertices[a], vb = ref body.vertices[b], vc = ref body.vertices[c];
        return new Corner
        {
            place = m_places[a] * x + m_places[b] * y + m_places[c] * z,
            normal = m_normals[a] * x + m_normals[b] * y + m_normals[c] * z,
            paint = va.paint * x + vb.paint * y + vc.paint * z,
            paintMore = va.paintMore * x + vb.paintMore * y + vc.paintMore * z,
            openness = va.openness * x + vb.openness * y + vc.openness * z,
            thinness = va.thinness * x + vb.thinness * y + vc.thinness * z,
        };
    }

    /// <summary>Each colour lies over those before it, wherever its distance is positive.</summary>
    public (Vector3 colour, float gloss, float glow) ColourAt(in Corner corner)
    {
        var colours = sitter.look.colors;
        var (colour, gloss, glow) = (m_colours[0], colours[0].gloss, colours[0].glow);
        for (var i = 1; i < colours.Length; i++)
        {
            // Colour 6 and any after it read the same distance.
            var inside = i switch { 1 => corner.paint.X, 2 => corner.paint.Y, 3 => corner.paint.Z, 4 => corner.paint.W, 5 => corner.paintMore.X, _ => corner.paintMore.Y };
            // A soft edge is half blended at distance 0 and complete at its softness; a hard one
            // covers fully from just above 0.
            var part = colours[i].softness > 0 ? Studio.Step(-colours[i].softness, colours[i].softness, inside) : inside > 0 ? 1 : 0;
            if (part > 0)
                (colour, gloss, glow) = (Vector3.Lerp(colour, m_colours[i], part), Studio.Mix(gloss, colours[i].gloss, part), Studio.Mix(glow, colours[i].glow, part));
        }
        return (colour, gloss, glow);
    }

    public static Vector3 ToLight(Vector3 colour) => Studio.Power(colour, 2.2f);
}
