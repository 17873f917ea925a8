namespace Engine;

/// <summary>What a bundle holds under the name of a model: a shape in one of its colourings, and how it moves.</summary>
public sealed class Model
{
    public string name = "";
    public ModelGeometry geometry = new();
    public ModelLook look = new();
    public MotionSet? motions;

    /// <summary>Creatures have a dark line around them; props do without.</summary>
    public bool hasOutline;
}
