namespace Kelvo.Potential;

public static class StoredBoards
{
    /// <summary>Takes stones off a stored creature's board. False if there were none.</summary>
    public static bool RemoveStone(this CharacterStorage creatures, int storageIndex, PotentialConnectMap map, PotentialConnectMap.RemoveStoneMode mode)
    {
        if (!map.RemoveStone(creatures.root.potentialStorage, mode))
            return false;
        creatures.GetCreature(storageIndex).potential = map.Serialize();
        return true;
    }
}
