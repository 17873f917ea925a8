namespace Engine;

/// <summary>Drawing lots: weighted choices and shuffles, both from the engine's generator.</summary>
public static class Lots
{
    /// <summary>
    /// Draws an index, each as likely as its weight; -1 when there is nothing to draw. Takes one number from the generator.
    /// </summary>
    public static int Draw(ReadOnlySpan<int> weights)
    {
        var total = 0;
        foreach (var weight in weights)
            total += weight;

        var left = Rng.Range(0, total);
        for (var i = 0; i < weights.Length; i++)
        {
            left -= weights[i];
            if (left < 0)
                return i;
        }
        return -1;
    }

    /// <summary>The items in a drawn order. Takes one number for each item, in the order given.</summary>
    public static List<T> Shuffle<T>(IEnumerable<T> items) =>
        [.. items.OrderBy(_ => Rng.Range(int.MinValue, int.MaxValue))];
}
