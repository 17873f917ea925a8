namespace Kelvo.Glimble;

/// <summary>
/// Whoever has no name of its own is called like its species, and stored with that name. When the player changes the language, find
/// them before and name them afterwards: in the new font the old names may not even be readable.
/// </summary>
public static class SpeciesNames
{
    /// <summary>Friends and guests without a name of their own.</summary>
    public static List<SaveCharacterData> FindUnnamed(SaveData save, GlimbleDataManager species) =>
        [.. save.characterStorage.characterDataDictionary.Select(static entry => entry.Value.data).Concat(save.visitCharacter.GetAll())
            .Where(creature => creature.GetName() == NameOf(creature, species))];

    public static void Name(List<SaveCharacterData> unnamed, GlimbleDataManager species) => unnamed.ForEach(creature => creature.SetName(NameOf(creature, species)));

    private static string NameOf(SaveCharacterData creature, GlimbleDataManager species) => species.GetMonsterName((MonsterNo)creature.monsterNo);
}
