namespace Desktop.Drawing3D;

using Engine;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>The colours behind everything, from the horizon upwards.</summary>
internal sealed class Sky
{
    public void Draw(Camera eye, Scenery light)
    {
        // A camera that looks down on a place sees no sky.
        if (!eye.isOrthographic && eye.transform.forward.Y < -MathF.Sin((eye.fieldOfView * .5f + 2) * MathF.PI / 180))
            return;
        Rlgl.DisableDepthTest();
        Rlgl.DisableColorBlend();
        var (projection, view) = (Rlgl.GetMatrixProjection(), Rlgl.GetMatrixModelview());
        Rlgl.SetMatrixProjection(System.Numerics.Matrix4x4.Identity);
        Rlgl.SetMatrixModelView(System.Numerics.Matrix4x4.Identity);
        Rlgl.SetTexture(Rlgl.GetTextureIdDefault());
        Rlgl.Begin(DrawMode.Quads);
        Corner(light.skyBottom, -1, -1);
        Corner(light.skyBottom, 1, -1);
        Corner(light.skyTop, 1, 1);
        Corner(light.skyTop, -1, 1);
        Rlgl.End();
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetTexture(0);
        Rlgl.SetMatrixProjection(projection);
        Rlgl.SetMatrixModelView(view);
        Rlgl.EnableColorBlend();
    }

    private static void Corner(Color color, float x, float y)
    {
        Rlgl.Color4ub((byte)(color.r * 255), (byte)(color.g * 255), (byte)(color.b * 255), 0);
        Rlgl.Vertex2f(x, y);
    }
}
