namespace Engine;

/// <summary>One of up to seven colours of a model.</summary>
/// <param name="softness">Width of its border, in units of the model.</param>
/// <param name="gloss">0 wool, 1 glazed.</param>
/// <param name="glow">0 lit by the scene, 1 shines by itself.</param>
public record struct ModelColor(Color color, float softness = 0, float gloss = 0, float glow = 0);

public enum EyeShape { Big, Ring, Bead, Button, Glow, Wave }
public enum EyeMood { Open, Happy, Closed, Hurt }
public enum MouthShape { Smile, Cat, Open, Round, Frown, Fang }

/// <summary>A colouring of a model: skin and face.</summary>
public sealed class ModelLook : DataAsset
{
    public ModelColor[] colors = [];

    public Color iris, ink, white, tongue, cheek;
    public EyeShape eyes;
    public float irisSize = .66f;

    /// <summary>0 round pupil, 1 slit.</summary>
    public float slit;

    /// <summary>0 open, 1 closed.</summary>
    public float lid;

    /// <summary>Above 0 stern, below 0 worried.</summary>
    public float frown;
    public MouthShape mouth;
}
