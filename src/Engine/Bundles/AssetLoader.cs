/*
 * Resolves a type name to its class and a delegate that builds the asset, and keeps the result per
 * name, so that later calls need no reflection.
 */
namespace Engine;

using System.Collections.Concurrent;
using System.Reflection;

/// <summary>How a class of assets comes out of its bytes.</summary>
internal sealed record AssetLoader(Type type, Func<AssetData, Asset> load, bool loadsAnywhere)
{
    private static readonly ConcurrentDictionary<string, AssetLoader> s_loaders = new();

    public static AssetLoader Of(string typeName) => s_loaders.GetOrAdd(typeName, static name =>
    {
        var type = ContentTypeName.Find(name);
        if (typeof(DataAsset).IsAssignableFrom(type))
            return new(type, LoadTable, false);
        // Static methods of a base class are not found by these flags; the class must declare Load
        // itself.
        var load = type.GetMethod(nameof(TextAsset.Load), BindingFlags.Static | BindingFlags.Public, [typeof(AssetData)]) ??
            throw new InvalidDataException($"{type.FullName} lies in a bundle, but cannot be loaded from one. Have it implement IBundled<{type.Name}>.");
        return new(type, load.CreateDelegate<Func<AssetData, Asset>>(), typeof(ILoadsAnywhere).IsAssignableFrom(type));
    });

    private static DataAsset LoadTable(AssetData data)
    {
        var reader = new ValueReader(data.bytes, data);
        reader.created = (number, record) =>
        {
            // Record 0 is the asset itself; published on creation, it can be handed to assets that
            // refer back to it.
            if (number == 0)
                data.Publish((DataAsset)record);
        };
        return (DataAsset)reader.ReadRecord()!;
    }
}
