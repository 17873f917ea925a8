namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>The colours behind everything, from the horizon upwards.</summary>
internal sealed class Sky
{
    /// <summary>The upper colour begins here at the latest: a strip of sky would else have only one.</summary>
    private const float HIGHEST = .45f;

    public void Draw(Camera eye, Scenery light)
    {
        // A camera that looks down on a place sees no sky.
        if (!eye.isOrthographic && eye.transform.forward.Y < -MathF.Sin((eye.fieldOfView * .5f + 2) * MathF.PI / 180))
            return;
        Rlgl.DisableDepthTest();
        Rlgl.DisableColorBlend();
        var (projection, view) = (Rlgl.GetMatrixProjection(), Rlgl.GetMatrixModelview());
        Rlgl.SetMatrixProjection(Matrix4x4.Identity);
        Rlgl.SetMatrixModelView(Matrix4x4.Identity);
        Rlgl.SetTexture(Rlgl.GetTextureIdDefault());
        Rlgl.Begin(DrawMode.Quads);
        var horizon = Math.Clamp(HorizonOf(eye), -1, HIGHEST);
        Band(light.skyBottom, -1, light.skyBottom, horizon);
        Band(light.skyBottom, horizon, light.skyTop, 1);
        Rlgl.End();
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetTexture(0);
        Rlgl.SetMatrixProjection(projection);
        Rlgl.SetMatrixModelView(view);
        Rlgl.EnableColorBlend();
    }

    /// <summary>Where what lies level with the eye is on the picture, from -1 to 1.</summary>
    private static float HorizonOf(Camera eye)
    {
        var front = eye.transform.forward;
        var far = Vector4.Transform(new Vector4(Vector3.Normalize(new(front.X, 0, front.Z)), 0), eye.view * eye.projection);
        return far.Y / far.W;
    }

    private static void Band(Color lower, float from, Color upper, float to)
    {
        Corner(lower, -1, from);
        Corner(lower, 1, from);
        Corner(upper, 1, to);
        Corner(upper, -1, to);
    }

    private static void Corner(Color color, float x, float y)
    {
        Rlgl.Color4ub((byte)(color.r * 255), (byte)(color.g * 255), (byte)(color.b * 255), 0);
        Rlgl.Vertex2f(x, y);
    }
}
