namespace Kelvo.GameSystem;

/// <summary>The creature that the status screens show, and the order of the lists it was chosen from.</summary>
public sealed class CustomMonsterGameData
{
    public int m_selectMonstorID = -1; // its key in the creature storage
    public UIGlimbleSortButton.SortType m_currentSortType;

    /// <summary>The player has only gone to see to that creature's stones, and will be back at the list.</summary>
    public bool isReturning;

    /// <summary>The player has been told to recycle stones.</summary>
    public bool isRecycling;

    /// <summary>The first creature of the storage takes the place of one that is gone, or of any if asked to start afresh.</summary>
    public int GetSelectMonsterIDWithUpdate(CharacterStorage characterStorage, bool isFirst)
    {
        var creatures = characterStorage.characterDataDictionary;
        if ((isFirst || !creatures.ContainsKey(m_selectMonstorID)) && creatures.Count > 0)
            m_selectMonstorID = creatures.Keys.First();
        return m_selectMonstorID;
    }

    public void SetSelectMonsterID(CharacterStorage characterStorage, int storageID)
    {
        if (characterStorage.characterDataDictionary.ContainsKey(storageID))
            m_selectMonstorID = storageID;
        GetSelectMonsterIDWithUpdate(characterStorage, isFirst: false);
    }
}
