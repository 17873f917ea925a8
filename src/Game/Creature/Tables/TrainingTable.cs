namespace Kelvo.Glimble;

/// <summary>How both training tables are read.</summary>
internal static class TrainingTable
{
    public const int RATE_NUM = 8;

    /// <summary>
    /// An unknown rate counts as the last one; a level past the table's end takes the last rate of the last row.
    /// </summary>
    public static T Get<TRow, T>(TRow[] rows, Func<TRow, T[]> read, int level, int rate)
    {
        if (level > rows.Length)
            return read(rows[^1])[^1];
        var values = read(rows[level - 1]);
        return (uint)rate < values.Length ? values[rate] : values[^1];
    }
}
