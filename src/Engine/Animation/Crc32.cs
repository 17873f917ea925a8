namespace Engine;

using System.Text;

/// <summary>The number by which states and parameters of animators are called: CRC-32 of the name, case kept.</summary>
public static class Crc32
{
    private static readonly uint[] s_table = CreateTable();

    public static int Of(string name)
    {
        var crc = 0xFFFFFFFF;
        foreach (var part in Encoding.UTF8.GetBytes(name))
            crc = crc >> 8 ^ s_table[(byte)(crc ^ part)];
        return (int)~crc;
    }

    private static uint[] CreateTable()
    {
        var table = new uint[256];
        for (var i = 0u; i < table.Length; i++)
        {
            var entry = i;
            for (var bit = 0; bit < 8; bit++)
                entry = (entry & 1) != 0 ? entry >> 1 ^ 0xEDB88320 : entry >> 1;
            table[i] = entry;
        }
        return table;
    }
}
