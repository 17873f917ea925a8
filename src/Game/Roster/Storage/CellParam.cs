namespace Kelvo.UI;

/// <summary>What a cell of a list of creatures, or of a team, holds.</summary>
/// <param name="pageItemIndex">Its entry in the list; -1 for a cell of a team.</param>
/// <param name="cellObj">The cell.</param>
/// <param name="storageIndex">The creature's key in the storage; -1 for an empty cell.</param>
/// <param name="saveCharaData">The creature.</param>
/// <param name="formationIndex">Its place in the player's team; -1 if it has none. For a cell of the team, the cell's own place.</param>
public sealed record CellParam(int pageItemIndex, SceneObject cellObj, int storageIndex, SaveCharacterData? saveCharaData, int formationIndex)
{
    /// <summary>Where its icon belongs, on the screen.</summary>
    public Vector3 position => cellObj.transform.position;
}
