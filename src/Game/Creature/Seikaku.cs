/*
 * Numbers the natures from 0, so Max equals their count, 25, and None lies outside that range.
 */
namespace Kelvo.Glimble;

/// <summary>A creature's nature.</summary>
public enum Seikaku
{
    Fizzy, Buttery, Crisp, Peppery, Velvety, Seasoned, Nutty, Milky, Hearty, Clear, Tangy, Syrupy, Toasty,
    Crunchy, Simmering, Measured, Savoury, Sizzling, Creamy, Glazed, Salty, Minty, Doughy, Layered, Pickled,
    Max,

    /// <summary>No fixed nature.</summary>
    None = 0xFFFF,
}
