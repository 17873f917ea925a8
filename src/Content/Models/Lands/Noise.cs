namespace Content.Models;

using static System.MathF;

/// <summary>Smooth random values from 0 to 1 that are always the same at the same place.</summary>
public static class Noise
{
    public static float Soft(float x, float y)
    {
        int column = (int)Floor(x), row = (int)Floor(y);
        float u = Smooth(x - column), v = Smooth(y - row);
        var lower = Corner(column, row) * (1 - u) + Corner(column + 1, row) * u;
        var upper = Corner(column, row + 1) * (1 - u) + Corner(column + 1, row + 1) * u;
        return lower * (1 - v) + upper * v;
    }

    public static float Cloudy(float x, float y) => Soft(x, y) * .55f + Soft(x * 2.1f + 7, y * 2.1f + 3) * .3f + Soft(x * 4.3f, y * 4.3f + 9) * .15f;

    /// <summary>0 below `from`, 1 above `to`, smooth in between. Also works downwards.</summary>
    public static float Step(float from, float to, float value) => Smooth(Math.Clamp((value - from) / (to - from), 0, 1));

    private static float Smooth(float t) => t * t * (3 - 2 * t);

    private static float Corner(int x, int y)
    {
        var hash = (uint)(x * 374761393 + y * 668265263);
        hash = (hash ^ hash >> 13) * 1274126177;
        return ((hash ^ hash >> 16) & 0xffffff) / 16777215f;
    }
}
