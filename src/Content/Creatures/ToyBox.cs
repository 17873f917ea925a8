/*
 * Reads the toys of the given folders once, when it is made, and looks them up by id: Find
 * explains a miss in a message, which the indexer throws.
 */
namespace Content.Creatures;

using Content.Models;

/// <summary>What the .toy files of some folders describe.</summary>
internal sealed class ToyBox(ContentBuild build, params string[] folders)
{
    public const string CREATURES = "fbx_monsters/creatures", THINGS = "models", GOODS = "fbx_goods";

    /// <summary>
    /// Ids are shared by all the folders: ToDictionary throws if two toys have the same one, even
    /// in different files.
    /// </summary>
    private readonly Dictionary<string, Toy> m_toys = folders.SelectMany(folder => build.Files(folder, "*.toy"))
        .SelectMany(file => ToyReader.Read(build.Text(file), file)).ToDictionary(static toy => toy.id);

    public IReadOnlyCollection<Toy> all => m_toys.Values;

    public Toy this[string name] => Find(name, out var problem) ?? throw new InvalidDataException(problem);

    public Toy? Find(string name, out string problem)
    {
        problem = m_toys.TryGetValue(name, out var toy) ? "" : $"No .toy file of {string.Join(", ", folders)} describes '{name}'. There are {Similarity.Sort(name, m_toys.Keys)}.";
        return toy;
    }
}
