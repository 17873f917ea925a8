namespace Desktop.Drawing3D;

using System.Numerics;
using Raylib_cs;
using Color = Engine.Color;

/// <summary>A shader on the graphics card. Its values are set by name after <see cref="Use"/>.</summary>
internal sealed unsafe class ShaderProgram
{
    private readonly Raylib_cs.Shader m_shader;
    private readonly Dictionary<string, int> m_places = [];

    /// <param name="defines">Such as "COLORS 3": they choose one form of the shader.</param>
    public ShaderProgram(string vertices, string pixels, params ReadOnlySpan<string> defines)
    {
        var head = "#version 330\n";
        foreach (var define in defines)
            head += $"#define {define}\n";
        m_shader = Raylib.LoadShaderFromMemory(Read(vertices, head), Read(pixels, head));
        if (m_shader.Id == Rlgl.GetShaderIdDefault() || m_shader.Id == 0)
            throw new InvalidOperationException($"The shader {vertices} with {pixels} does not compile. The lines above say why.");
    }

    public Raylib_cs.Shader shader => m_shader;

    /// <summary>The last drawing that it was given camera and light for.</summary>
    public int drawing { get; set; }

    public void Use() => Rlgl.EnableShader(m_shader.Id);

    public void Set(string name, float value) => Set(name, &value, ShaderUniformDataType.Float);
    public void Set(string name, int value) => Set(name, &value, ShaderUniformDataType.Int);
    public void Set(string name, Vector2 value) => Set(name, &value, ShaderUniformDataType.Vec2);
    public void Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3);
    public void Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4);
    public void Set(string name, Color value) => Set(name, &value, ShaderUniformDataType.Vec4);

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values)
            Set(name, first, ShaderUniformDataType.Vec4, values.Length);
    }

    // The library turns matrices around on their way to the card.
    public void Set(string name, in Matrix4x4 value)
    {
        if (Find(name) is >= 0 and var place)
            Rlgl.SetUniformMatrix(place, Matrix4x4.Transpose(value));
    }

    /// <summary>Lends a texture to the shader until another one takes its slot; slot 0 is for the library.</summary>
    public void SetTexture(string name, uint texture, int slot)
    {
        Set(name, slot);
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        Rlgl.ActiveTextureSlot(0);
    }

    private void Set(string name, void* value, ShaderUniformDataType type, int count = 1)
    {
        if (Find(name) is >= 0 and var place)
            Rlgl.SetUniform(place, value, (int)type, count);
    }

    private int Find(string name)
    {
        if (!m_places.TryGetValue(name, out var place))
            m_places[name] = place = Raylib.GetShaderLocation(m_shader, name);
        return place;
    }

    private static string Read(string name, string head)
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(name) ?? throw new InvalidOperationException($"The program lacks the shader {name}.");
        var text = new StreamReader(stream).ReadToEnd();
        const string INCLUDE = "#include ";
        for (int at; (at = text.IndexOf(INCLUDE, StringComparison.Ordinal)) >= 0;)
        {
            var end = text.IndexOf('\n', at);
            text = text[..at] + Read(text[(at + INCLUDE.Length)..end], "") + text[end..];
        }
        return text.Replace("#version 330\n", head);
    }
}
