namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// A corner of a model, laid out as bundles store it and as the graphics card reads it.
/// Paint is distance: for each colour but the first it says how far inside its area the corner lies. The shader cuts along
/// zero, so borders stay sharp however coarse a mesh is.
/// </summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public struct ModelVertex
{
    public const int SIZE = 32;

    /// <summary>Distances beyond this, in the units of the model, are all alike.</summary>
    public const float PAINT_RANGE = .5f;

    /// <summary>Where paint holds other values: places on the sheets of a face, depth and distance of water.</summary>
    public const float WIDE_RANGE = 4;

    /// <summary>From -32767 to 32767 across the box of <see cref="ModelMesh.reach"/>.</summary>
    public short x, y, z;

    /// <summary>0 in a deep fold, 255 in the open.</summary>
    public byte openness;

    /// <summary>255 where light shines through.</summary>
    public byte thinness;

    /// <summary>Ten bits each for x, y and z.</summary>
    public uint normal;

    /// <summary>Colours 1 to 6. On the sheets of a face: place on the sheet (x, y), kind of part, side.</summary>
    public short paint1, paint2, paint3, paint4, paint5, paint6;

    /// <summary>A byte for each of four bones, and their shares, which add up to 255.</summary>
    public uint bones, weights;

    public readonly Vector3 Position(float reach) => new Vector3(x, y, z) * (reach / short.MaxValue);

    public static short Pack(float value) => (short)MathF.Round(Math.Clamp(value, -1, 1) * short.MaxValue);

    public static uint PackNormal(Vector3 normal)
    {
        return Bits(normal.X) | Bits(normal.Y) << 10 | Bits(normal.Z) << 20;

        static uint Bits(float value) => (uint)(int)MathF.Round(Math.Clamp(value, -1, 1) * 511) & 1023;
    }

    public static Vector3 UnpackNormal(uint normal)
    {
        return new Vector3(Part(0), Part(10), Part(20)) / 511;

        int Part(int first) => (int)(normal << 22 - first) >> 22;
    }
}
