namespace Kelvo.Battle.Field;

using System.Globalization;

/// <summary>The chips of a dungeon, and what stands around its fields.</summary>
public sealed class MapChipSet : DataAsset
{
    public string m_typeName = ""; // 32 hexadecimal digits
    public Template[] m_mapChips = [];
    public Template[] m_mapOuts = [];

    public string TypeName => m_typeName;
    public UInt128 typeNameHash => UInt128.TryParse(m_typeName, NumberStyles.HexNumber, null, out var hash) ? hash : 0;
    public Template[] mapChips => m_mapChips;
    public Template[] mapOuts => m_mapOuts;

    public Template Lottery() => m_mapChips[Rng.Range(0, m_mapChips.Length)];
}
