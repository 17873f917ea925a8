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
            if (type.IsDefined(typeof(UnionAttribute), inherit: false) || !type.IsAbstract && type.GetProperties().Any(property => property.IsDefined(typeof(KeyAttribute))))
                Serializer.Prepare(type);
        Rehearse();
    }

    // Code is compiled when it first runs, and compiled better when it has run often. Both would make the first saves slow.
    private static void Rehearse()
    {
        var root = new SerializeData();
        root.Format();
        root.characterStorage.characterDataDictionary.Add(0, new() { data = SaveCharacterData.CreateEmptyCharacterData() });
        root.potentialStorage.potentialDatas.Add(0, new());
        for (var i = 0; i < 50; i++)
            Serializer.Deserialize<SerializeData>(Serializer.Serialize(root));
    }
}
