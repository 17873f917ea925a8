namespace Engine;

/// <summary>
/// Marks a static method that the content compiler runs over finished tables. It stands beside the types it guards. Its
/// parameters are tables (the only one of that type, or all of them as IReadOnlyList) and a <see cref="ContentFaults"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ContentCheckAttribute : Attribute;

/// <summary>Collects what a check finds.</summary>
public sealed class ContentFaults
{
    public readonly List<(object place, string message)> all = [];

    /// <summary>
    /// The compiler shows the message with file and line of the row or table given as place. Say what is wrong and what to
    /// do about it.
    /// </summary>
    public void Add(object place, string message) => all.Add((place, message));
}
