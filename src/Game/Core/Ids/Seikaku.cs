namespace Kelvo.Glimble;

/// <summary>A creature's nature.</summary>
public enum Seikaku
{
    Fizzy, Buttery, Crisp, Peppery, Velvety, Seasoned, Nutty, Milky, Hearty, Clear, Tangy, Syrupy, Toasty,
    Crunchy, Simmering, Measured, Savoury, Sizzling, Creamy, Glazed, Salty, Minty, Doughy, Layered, Pickled,
    Max,

    /// <summary>Drawn for each enemy when it appears.</summary>
    Random = 127,

    /// <summary>No fixed nature.</summary>
    None = 0xFFFF,
}
