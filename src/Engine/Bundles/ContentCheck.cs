namespace Engine;

/// <summary>
/// Marks a static method that the content compiler runs over finished tables. It stands beside the types it guards. Its
/// parameters are tables (the only one of that type, or all of them as IReadOnlyList), all <see cref="TextAsset"/>s as a list,
/// and a <see cref="ContentFaults"/>. Other assets that a table refers to are not loaded for it.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ContentCheckAttribute : Attribute;

/// <summary>Collects what a check finds.</summary>
/// <param name="hasAsset">Tells whether a bundle has an asset of a class; true for a bundle that nobody has made yet.</param>
public sealed class ContentFaults(Func<Type, string, string, bool> hasAsset)
{
    public readonly List<(object place, string message)> all = [];

    /// <summary>
    /// The compiler shows the message with file and line of the row or table given as place. Say what is wrong and what to
    /// do about it.
    /// </summary>
    public void Add(object place, string message) => all.Add((place, message));

    /// <summary>For rows that name an asset in a text: it has to be there.</summary>
    public void NeedAsset<T>(object place, string bundle, string asset) where T : Asset
    {
        if (!hasAsset(typeof(T), bundle, asset))
            Add(place, $"There is no {typeof(T).Name} '{bundle}/{asset}'. Correct the name or add it.");
    }
}
