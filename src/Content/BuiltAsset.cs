namespace Content;

using System.Text;
using Content.Cache;
using Content.Values;

/// <summary>One finished asset on its way into a bundle.</summary>
/// <param name="places">Where its records come from, in the order in which they are read.</param>
public sealed record BuiltAsset(string bundle, string name, Type type, Blob content, Blob places, Place place)
{
    public IReadOnlyList<AssetReference> references { get; init; } = [];

    public IReadOnlyList<TemplatePart> templateParts { get; init; } = [];

    /// <summary>For templates: what stands at each path below the root, so that others can point at it.</summary>
    public IReadOnlyList<(string path, Type type)> parts { get; init; } = [];

    public static Blob Pack(IEnumerable<Place> places) => new(Encoding.UTF8.GetBytes(string.Join('\n', places.Select(place => $"{place.line}:{place.column}:{place.file}"))));

    /// <summary>The place of each record, by its number.</summary>
    public IReadOnlyList<Place> ReadPlaces() => [.. Encoding.UTF8.GetString(places.bytes).Split('\n').Select(line => line.Split(':', 3)).Select(part => new Place(part[2], int.Parse(part[0]), int.Parse(part[1])))];
}
