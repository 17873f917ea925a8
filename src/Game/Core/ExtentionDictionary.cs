namespace Kelvo;

public static class ExtentionDictionary
{
    /// <summary>The smallest key from 0 up that is free. An error if 0 to capacity - 1 are all taken: ask for room first.</summary>
    public static int CalculateUniqueKey<T>(this IReadOnlyDictionary<int, T> dictionary, int capacity)
    {
        // No more than Count keys can be taken in a row, so the answer is at most Count.
        for (var key = 0; key < capacity && key <= dictionary.Count; key++)
            if (!dictionary.ContainsKey(key))
                return key;
        throw new ArgumentException("Not found return value for between 0 to capacity");
    }
}
