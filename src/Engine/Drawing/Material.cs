namespace Engine;

/// <summary>How one model is drawn: its shader and the values that code sets by name.</summary>
public sealed class Material
{
    private readonly Dictionary<string, Color> m_colors = [];

    public Shader shader = Shader.standard;

    /// <summary>Multiplies what is drawn; alpha below 1 lets the background through.</summary>
    public Color color = Color.white;

    public void SetColor(string name, Color value) => m_colors[name] = value;

    /// <summary>White until it is set.</summary>
    public Color GetColor(string name) => m_colors.GetValueOrDefault(name, Color.white);
}
