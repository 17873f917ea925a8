namespace Desktop.Drawing3D;

/// <summary>How much a frame may cost. The interface always keeps its full size.</summary>
internal sealed record Quality(string name)
{
    /// <summary>Size of the picture of the scene against the window, and the most lines it has however large the window.</summary>
    public float scale { get; init; } = 1;
    public int mostLines { get; init; } = 720;

    /// <summary>Triangles for each pixel that a creature, or a thing, is wide.</summary>
    public float creatureDetail { get; init; } = 5;
    public float thingDetail { get; init; } = 1;

    /// <summary>So many triangles are welcome in any case: where little is to be seen, it is drawn finer.</summary>
    public float triangles { get; init; } = 20000;

    /// <summary>0 has the fewest triangles and blades of grass.</summary>
    public int landDetail { get; init; }

    /// <summary>Ground and water of a place that is one piece, like the camp, are a step finer than those of many.</summary>
    public bool hasFinePlaces { get; init; } = true;

    /// <summary>Size of the picture of moving shadows.</summary>
    public int castSize { get; init; } = 512;

    /// <summary>
    /// Pixels for a unit of the scene in the picture in which the ground is looked up, if that of the scene has 720 lines; 0 has the
    /// ground drawn as it is seen.
    /// </summary>
    public float groundFineness { get; init; }

    /// <summary>Light for each pixel instead of each corner.</summary>
    public bool hasPixelLight { get; init; }

    public bool hasBloom { get; init; }

    /// <summary>Edges are smoothed in the last pass. A small picture that is stretched over the window is soft by itself.</summary>
    public bool hasSoftEdges { get; init; } = true;

    public static readonly Quality least = new("least") { scale = .7f, groundFineness = 19, creatureDetail = 3.2f, hasFinePlaces = false, hasSoftEdges = false };
    public static readonly Quality low = new("low") { groundFineness = 19, creatureDetail = 2.4f };
    public static readonly Quality medium = new("medium") { mostLines = 1080, creatureDetail = 12, thingDetail = 5, triangles = 110000, landDetail = 1, castSize = 1024, hasPixelLight = true };

    /// <summary>Two samples for each pixel of the window, for the graphics that processors bring along.</summary>
    public static readonly Quality high = medium with { name = "high", scale = 1.42f, mostLines = 1536, creatureDetail = 20, thingDetail = 8, landDetail = 2, hasBloom = true };

    /// <summary>Four samples.</summary>
    public static readonly Quality full = high with { name = "full", scale = 2, mostLines = 2880, creatureDetail = 30, thingDetail = 12, castSize = 2048 };

    /// <summary>From the cheapest to the finest.</summary>
    public static readonly Quality[] all = [least, low, medium, high, full];
}
