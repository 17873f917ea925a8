namespace Kelvo.Save;

/// <summary>Gets the serializer ready for saves and stones. Without it the first save would stop the game for a moment.</summary>
public static class FormatterInitializer
{
    public static bool registered { get; private set; }

    /// <summary>Meant for a worker thread while the game starts.</summary>
    public static void Register()
    {
        if (registered)
            return;
        registered = true;
        // PERF: each of them brings along what it holds. To look for them among all types takes longer than to get them ready.
        foreach (var type in (Type[])[typeof(CheckData), typeof(SerializeData), typeof(Potential.CommandHeader), typeof(Potential.ParameterCommand)])
            Serializer.Prepare(type);
        Rehearse();
    }

    // What was not compiled ahead is compiled when it first runs, which would make the first save slow.
    private static void Rehearse()
    {
        var root = new SerializeData();
        root.Format();
        root.characterStorage.characterDataDictionary.Add(0, new() { data = SaveCharacterData.CreateEmptyCharacterData() });
        root.potentialStorage.potentialDatas.Add(0, new());
        Serializer.Deserialize<SerializeData>(Serializer.Serialize(root));
    }
}
