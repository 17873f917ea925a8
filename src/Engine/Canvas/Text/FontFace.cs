/*
 * Reads a TrueType file's tables straight from its bytes and answers how wide a character is and
 * where its ink lies. The constructor finds the tables by tag, takes the scale and the vertical
 * measures, then fills a map from characters to glyph numbers. Glyphs themselves are measured only
 * when Find first asks for them, and kept from then on. Positions are byte offsets into the one
 * array, which therefore has to stay in memory as long as the face.
 */
namespace Engine;

using System.Buffers.Binary;
using System.Numerics;

/// <summary>One TrueType file: what it takes to know the size of a text without drawing it. All measures are in em.</summary>
public sealed class FontFace
{
    private static int s_lastId;

    /// <summary>
    /// Held without a copy and read again by later measuring, so its content must not change after
    /// construction.
    /// </summary>
    private readonly byte[] m_file;
    /// <summary>
    /// From code point to glyph number; holds no 0, so a missing key means the face lacks the
    /// character.
    /// </summary>
    private readonly Dictionary<int, ushort> m_glyphs = [];
    private readonly Dictionary<int, Glyph> m_measured = [];
    /// <summary>
    /// Byte positions of tables in the file, except m_widthCount, which counts the entries that
    /// hold an advance.
    /// </summary>
    private readonly int m_widths, m_widthCount, m_offsets, m_outlines;
    private readonly bool m_hasLongOffsets;
    /// <summary>
    /// Font units per em. Set before any measure is taken, since each is divided by it: 1024 units
    /// at 2048 per em give 0.5.
    /// </summary>
    private readonly float m_em;

    public FontFace(string name, byte[] file)
    {
        this.name = name;
        m_file = file;
        try
        {
            var head = Table("head");
            var hhea = Table("hhea");
            m_em = UInt16(head + 18);
            m_hasLongOffsets = UInt16(head + 50) != 0;
            ascent = Int16(hhea + 4) / m_em;
            descent = -Int16(hhea + 6) / m_em;
            m_widthCount = UInt16(hhea + 34);
            m_widths = Table("hmtx");
            m_offsets = Table("loca");
            m_outlines = Table("glyf");
            ReadCharacters(Table("cmap"));
            // Has to come last: Find needs the character map, the scale and all table positions. A
            // face without an H gets 0.7.
            capHeight = Find('H')?.bounds.yMax ?? 0.7f;
        }
        catch (Exception error) when (error is ArgumentOutOfRangeException or IndexOutOfRangeException)
        {
            throw new InvalidDataException($"Font '{name}' is cut off or damaged.", error);
        }
    }

    public string name { get; }

    /// <summary>Never given twice: by it one can remember things of a face without keeping the face.</summary>
    public int id { get; } = Interlocked.Increment(ref s_lastId);

    /// <summary>The file as it came, for those who draw its glyphs.</summary>
    public ReadOnlySpan<byte> file => m_file;

    /// <summary>How far the face reaches above its base line.</summary>
    public float ascent { get; }
    /// <summary>How far it reaches below; positive.</summary>
    public float descent { get; }
    public float capHeight { get; }

    public bool Has(int character) => m_glyphs.ContainsKey(character);

    /// <summary>Null when the face lacks the character.</summary>
    public Glyph? Find(int character)
    {
        if (m_measured.TryGetValue(character, out var glyph))
            return glyph;
        if (!m_glyphs.TryGetValue(character, out var index))
            return null;
        return m_measured[character] = Measure(index);
    }

    private Glyph Measure(int index)
    {
        // Glyphs beyond the last entry share its advance: with 3 entries, glyph 10 reads entry 2.
        var advance = UInt16(m_widths + 4 * Math.Min(index, m_widthCount - 1)) / m_em;
        var from = Offset(index);
        // An outline ends where the next glyph's begins, so equal offsets mean no ink, as for a
        // space. Reading on would take the next glyph's box for this one's.
        if (Offset(index + 1) <= from)
            return new(advance, default);

        var outline = m_outlines + from;
        var min = new Vector2(Int16(outline + 2), Int16(outline + 4));
        var max = new Vector2(Int16(outline + 6), Int16(outline + 8));
        return new(advance, Rect.Between(min / m_em, max / m_em));
    }

    /// <summary>
    /// Short offsets are stored halved: a stored 150 means byte 300.
    /// </summary>
    private int Offset(int index) => m_hasLongOffsets ? Int32(m_offsets + 4 * index) : UInt16(m_offsets + 2 * index) * 2;

    private int Table(string tag)
    {
        var count = UInt16(4);
        for (var i = 0; i < count; i++)
            if (m_file.AsSpan(12 + 16 * i, 4).SequenceEqual(System.Text.Encoding.ASCII.GetBytes(tag)))
                return Int32(12 + 16 * i + 8);
        throw new InvalidDataException($"Font '{name}' has no table '{tag}'. Only TrueType fonts with outlines serve.");
    }

    private void ReadCharacters(int table)
    {
        var count = UInt16(table + 2);
        var read = new HashSet<int>();
        for (var i = 0; i < count; i++)
        {
            var platform = UInt16(table + 4 + 8 * i);
            var map = table + Int32(table + 8 + 8 * i);
            // Keyed by the map's position, so a map listed under two platforms is read once.
            if (platform is not (0 or 3) || !read.Add(map)) // platforms often share a map
                continue;
            if (UInt16(map) == 4)
                ReadSegments(map);
            else if (UInt16(map) == 12)
                ReadGroups(map);
        }
    }

    /// <summary>Ranges of 16-bit characters, four arrays side by side.</summary>
    private void ReadSegments(int map)
    {
        // In bytes, two per segment, hence the step of 2 below. Two spare bytes lie between ends
        // and starts.
        var size = UInt16(map + 6);
        var (ends, starts) = (map + 14, map + 16 + size);
        var (deltas, ranges) = (starts + size, starts + 2 * size);
        for (var i = 0; i < size; i += 2)
        {
            var (start, end, delta, range) = (UInt16(starts + i), UInt16(ends + i), UInt16(deltas + i), UInt16(ranges + i));
            // An int counter can pass 0xFFFF, where a 16-bit one would wrap and never end the
            // loop.
            for (int character = start; character <= end && character != 0xFFFF; character++)
            {
                // A range other than 0 counts bytes from its own place in the array, hence ranges
                // + i.
                var glyph = range == 0 ? character : UInt16(ranges + i + range + 2 * (character - start));
                if (glyph != 0)
                    Add(character, (ushort)(glyph + delta));
            }
        }
    }

    private void ReadGroups(int map)
    {
        var count = Int32(map + 12);
        for (var i = 0; i < count; i++)
        {
            var group = map + 16 + 12 * i;
            var (start, end, glyph) = (Int32(group), Int32(group + 4), Int32(group + 8));
            // Also bounds the loop below; a start too large for an int reads as negative and is
            // caught here.
            if (start < 0 || end > 0x10FFFF)
                throw new InvalidDataException($"Font '{name}' maps characters that do not exist.");
            for (var character = start; character <= end; character++)
                Add(character, (ushort)(glyph + character - start));
        }
    }

    private void Add(int character, ushort glyph)
    {
        // Glyph 0 stands for a missing character. Skipping it also keeps what an earlier map
        // found, while any other glyph replaces it.
        if (glyph != 0)
            m_glyphs[character] = glyph;
    }

    /// <summary>
    /// The file is big-endian. A position outside it throws, which the constructor reports as a
    /// damaged font.
    /// </summary>
    private ushort UInt16(int at) => BinaryPrimitives.ReadUInt16BigEndian(m_file.AsSpan(at));
    private short Int16(int at) => BinaryPrimitives.ReadInt16BigEndian(m_file.AsSpan(at));
    private int Int32(int at) => BinaryPrimitives.ReadInt32BigEndian(m_file.AsSpan(at));
}

/// <summary>How far a character moves the pen, and the box around its ink; an empty box for white space.</summary>
public readonly record struct Glyph(float advance, Rect bounds);
