namespace Kelvo.Glimble;

/// <summary>The creatures that the player owns, as they are now.</summary>
internal static class StoredCreature
{
    /// <summary>With what its stones add. Later changes of the save don't reach it.</summary>
    public static Parameter Read(int storageIndex)
    {
        var parameter = SkillUtility.CreateParameter(storageIndex, save.characterStorage);
        parameter.ApplyPotential(SkillUtility.CreatePotentialResult(storageIndex, save.characterStorage, save.potentialStorage));
        return parameter;
    }
}
