namespace Desktop.Drawing3D;

using System.Numerics;
using Engine;
using Raylib_cs;

/// <summary>Brings the picture of the scene into the window.</summary>
internal sealed class Finish
{
    /// <summary>Made when a look is first tried, which is behind the curtain.</summary>
    private ShaderProgram[]? m_plain, m_smooth, m_shining;

    /// <param name="outlined">Where lines are to be drawn around somebody.</param>
    public void Show(Target view, Quality quality, Scenery light, Squares outlined)
    {
        if (quality.hasBloom)
            view.MakeSmallerCopies();
        Rlgl.DisableColorBlend();
        Rlgl.DisableDepthTest();
        var forms = quality.hasBloom ? m_shining ??= Forms("SMOOTH", "BLOOM") : quality.hasSoftEdges ? m_smooth ??= Forms("SMOOTH") : m_plain ??= Forms();
        foreach (var isOutlined in (ReadOnlySpan<bool>)[false, true])
        {
            var program = forms[isOutlined ? 1 : 0];
            Raylib.BeginShaderMode(program.shader);
            Rlgl.EnableShader(program.shader.Id);
            program.Set("texel", new Vector2(1f / view.width, 1f / view.height));
            program.Set("look", new Vector3(light.vignette, light.colorStrength, .6f));
            program.Set("bloom", light.bloom);
            outlined.Draw(view.texture, isOutlined);
            Raylib.EndShaderMode();
        }
        Rlgl.EnableColorBlend();
    }

    /// <summary>Without lines and with them: most of a picture has none, and can do without looking for them.</summary>
    private static ShaderProgram[] Forms(params string[] defines) => [new("finish.vs", "finish.fs", defines), new("finish.vs", "finish.fs", [.. defines, "LINES"])];
}
