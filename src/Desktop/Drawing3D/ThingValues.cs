namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;

/// <summary>
/// All that a shader is told about one model, sent with one call: <c>thing.glsl</c> says what lies where. Models without bones that
/// differ only in their place share it and are drawn at once.
/// </summary>
internal sealed class ThingValues
{
    private const int PLACES = 17, FIRST_BONE = 20, SIZE = FIRST_BONE + 192, ROWS = 3;

    private readonly Vector4[] m_values = new Vector4[SIZE];
    private int m_count = PLACES;

    public int copies { get; private set; }

    public ref float reach => ref m_values[0].X;
    public ref float mark => ref m_values[0].Y;
    public ref float fade => ref m_values[0].Z;
    public ref float velvet => ref m_values[0].W;
    public ref Vector4 tint => ref m_values[1];

    /// <summary>The last part is the width of the outline.</summary>
    public ref Vector4 multiply => ref m_values[2];
    public Span<Vector4> colors => m_values.AsSpan(3, 7);
    public Span<Vector4> surfaces => m_values.AsSpan(10, 7);

    public static Vector3 ToLight(Color color) => new(color.r * color.r, color.g * color.g, color.b * color.b);

    public void SetLook(ModelLook look)
    {
        colors.Clear();
        surfaces.Clear();
        for (var i = 0; i < look.colors.Length; i++)
        {
            ref readonly var color = ref look.colors[i];
            colors[i] = new(ToLight(color.color), color.softness / ModelVertex.PAINT_RANGE);
            surfaces[i] = new(color.gloss, color.glow, 0, 0);
        }
    }

    public void SetPlace(in Matrix4x4 place)
    {
        Write(PLACES, place);
        (m_count, copies) = (FIRST_BONE, 1);
    }

    /// <summary>Belongs behind <see cref="SetPlace"/>.</summary>
    public void SetBones(Vector4[] rows)
    {
        rows.CopyTo(m_values, FIRST_BONE);
        m_count = FIRST_BONE + rows.Length;
    }

    /// <summary>Takes another model of the same mesh along, if that looks the same and has no bones.</summary>
    public bool TryAdd(ThingValues other)
    {
        if (other.m_count > FIRST_BONE || m_count + ROWS > SIZE || !m_values.AsSpan(0, PLACES).SequenceEqual(other.m_values.AsSpan(0, PLACES)))
            return false;
        other.m_values.AsSpan(PLACES, ROWS).CopyTo(m_values.AsSpan(m_count));
        m_count += ROWS;
        copies++;
        return true;
    }

    public void Send(ShaderProgram program) => program.Set("thing", m_values.AsSpan(0, m_count));

    private void Write(int row, in Matrix4x4 place)
    {
        m_values[row] = new(place.M11, place.M21, place.M31, place.M41);
        m_values[row + 1] = new(place.M12, place.M22, place.M32, place.M42);
        m_values[row + 2] = new(place.M13, place.M23, place.M33, place.M43);
    }
}
