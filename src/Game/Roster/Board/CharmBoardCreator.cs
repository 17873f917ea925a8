/*
 * Loads the board prefab, copies it and awaits the copy's one-time Initialize, so callers receive
 * a board whose cells already exist.
 */
namespace Kelvo.UI;

/// <summary>Builds boards for their pool.</summary>
public static class CharmBoardCreator
{
    public static async Flow<CharmBoard> Create()
    {
        var template = new Asset<Template>("prefabs_commonui/charm_board");
        await template.Prepare();
        var board = SceneObject.Copy(template.Load()).Get<CharmBoard>();
        await board.Initialize();
        return board;
    }
}
