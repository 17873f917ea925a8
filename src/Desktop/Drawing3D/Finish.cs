namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;
using Raylib_cs;

/// <summary>Brings the picture of the scene into the window.</summary>
internal sealed class Finish
{
    private readonly ShaderProgram m_plain = new("finish.vs", "finish.fs"), m_smooth = new("finish.vs", "finish.fs", "SMOOTH"), m_shining = new("finish.vs", "finish.fs", "SMOOTH", "BLOOM");

    public void Show(Target view, Quality quality, Scenery light)
    {
        if (quality.hasBloom)
            view.MakeSmallerCopies();
        Rlgl.DisableColorBlend();
        Rlgl.DisableDepthTest();
        var window = Screen.window;
        var point = (float)Raylib.GetScreenWidth() / Raylib.GetRenderWidth(); // the library draws in points, half a Mac's pixels
        var program = quality.hasBloom ? m_shining : quality.hasSoftEdges ? m_smooth : m_plain;
        Raylib.BeginShaderMode(program.shader);
        Rlgl.EnableShader(program.shader.Id);
        program.Set("texel", new Vector2(1f / view.width, 1f / view.height));
        program.Set("look", new Vector3(light.vignette, light.colorStrength, .6f));
        program.Set("bloom", light.bloom);
        var texture = new Texture2D { Id = view.texture, Width = view.width, Height = view.height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 };
        Raylib.DrawTexturePro(texture, new(0, 0, view.width, -view.height), new(0, 0, window.X * point, window.Y * point), Vector2.Zero, 0, Raylib_cs.Color.White);
        Raylib.EndShaderMode();
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableColorBlend();
    }
}
