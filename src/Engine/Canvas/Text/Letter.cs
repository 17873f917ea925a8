namespace Engine;

/// <summary>A character of a text before it has a place. Measures are in em.</summary>
internal struct Letter
{
    public const float NO_BREAK = float.PositiveInfinity;
    public const float MUST_BREAK = -1;

    /// <summary>Where it stands in the string.</summary>
    public int index;

    public int codepoint;

    /// <summary>Null when there is nothing to draw.</summary>
    public FontFace? face;

    public float advance;

    /// <summary>From the pen to both ends of the ink.</summary>
    public float inkLeft, inkRight;

    /// <summary>How much a line break behind it hurts: 0 for a good place, up to 1.</summary>
    public float breakCost;

    /// <summary>White space takes no room at the end of a line.</summary>
    public bool isSpace;

    /// <summary>Becomes a hyphen when the line ends here.</summary>
    public readonly bool isSoftHyphen => codepoint == 0xAD;
}
