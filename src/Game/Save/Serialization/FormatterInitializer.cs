namespace Kelvo.Save;

using System.Reflection;

/// <summary>Makes every stored type known to the serializer. Without it the first save would stop the game for a moment.</summary>
public static class FormatterInitializer
{
    public static bool registered { get; private set; }

    /// <summary>Meant for a worker thread while the game starts.</summary>
    public static void Register()
    {
        if (registered)
            return;
        registered = true;
        foreach (var type in typeof(FormatterInitializer).Assembly.GetTypes())
            if (type.IsDefined(typeof(UnionAttribute)) || !type.IsAbstract && type.GetProperties().Any(property => property.IsDefined(typeof(KeyAttribute))))
                Serializer.Prepare(type);
    }
}
