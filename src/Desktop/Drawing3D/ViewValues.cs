namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;

/// <summary>What all models of a picture have in common, camera and light, sent with one call: <c>view.glsl</c> says what lies where.</summary>
internal sealed class ViewValues
{
    private const int MOST_LAMPS = 4, STILL_SHADOWS = 4, LIGHT = 8, LAMP_PLACES = 16, LAMP_COLORS = LAMP_PLACES + MOST_LAMPS;

    private readonly Vector4[] m_values = new Vector4[LAMP_COLORS + MOST_LAMPS];
    private readonly float[] m_lampDistances = new float[MOST_LAMPS];

    /// <param name="camera">From the world to the picture.</param>
    public void SetCamera(in Matrix4x4 camera) => Write(0, camera);

    /// <param name="stillShadows">From the world to the map of shadows.</param>
    public void SetLight(Camera eye, in Matrix4x4 stillShadows, Scenery light)
    {
        Write(STILL_SHADOWS, stillShadows);
        var (right, front) = (eye.transform.right, eye.transform.forward);
        var behind = Vector3.Normalize(new Vector3(right.X, 0, right.Z) * .62f + Vector3.Normalize(new(front.X, 0, front.Z)) * .66f + Vector3.UnitY * .42f);
        var values = m_values.AsSpan(LIGHT);
        values[0] = new(eye.transform.position, (float)(Time.now % 3600));
        values[1] = new(Vector3.Normalize(light.sunDirection), 0);
        values[2] = new(light.sun, 0);
        values[3] = new(light.sky, 0);
        values[4] = new(light.ground, 0);
        values[5] = new(light.haze, 0);
        values[6] = new(behind, 0);
        values[7] = new(light.hazeBegins, light.hazeGrows, ChooseLamps(eye), 0);
    }

    /// <summary>Whether what stands still looks the same. Time doesn't count, nor does the flicker of a fire, which only changes how far it reaches.</summary>
    public bool IsLike(ViewValues other)
    {
        for (var i = 0; i < m_values.Length; i++)
        {
            var (a, b) = (m_values[i], other.m_values[i]);
            if (i is LIGHT or >= LAMP_PLACES and < LAMP_COLORS)
                a.W = b.W;
            if (a != b)
                return false;
        }
        return true;
    }

    public void Copy(ViewValues other) => other.m_values.CopyTo(m_values, 0);

    public void Send(ShaderProgram program) => program.Set("view", m_values);

    private void Write(int row, in Matrix4x4 matrix)
    {
        m_values[row] = new(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
        m_values[row + 1] = new(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
        m_values[row + 2] = new(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
        m_values[row + 3] = new(matrix.M14, matrix.M24, matrix.M34, matrix.M44);
    }

    /// <summary>The few lamps nearest to what the camera looks at.</summary>
    private int ChooseLamps(Camera eye)
    {
        var places = m_values.AsSpan(LAMP_PLACES, MOST_LAMPS);
        var colors = m_values.AsSpan(LAMP_COLORS, MOST_LAMPS);
        var (from, ahead) = (eye.transform.position, eye.transform.forward);
        var focus = from + ahead * (ahead.Y < -.1f ? from.Y / -ahead.Y : 40);
        var count = 0;
        foreach (var lamp in Lamp.active)
        {
            var distance = (lamp.transform.position - focus).LengthSquared();
            var place = count;
            while (place > 0 && m_lampDistances[place - 1] > distance)
                place--;
            if (place == MOST_LAMPS)
                continue;
            for (var i = Math.Min(count, MOST_LAMPS - 1); i > place; i--)
                (places[i], colors[i], m_lampDistances[i]) = (places[i - 1], colors[i - 1], m_lampDistances[i - 1]);
            (places[place], colors[place], m_lampDistances[place]) = (new(lamp.transform.position, lamp.reach), new(lamp.color, 0), distance);
            count = Math.Min(count + 1, MOST_LAMPS);
        }
        return count;
    }
}
