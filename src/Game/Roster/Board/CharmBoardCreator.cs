namespace Kelvo.UI;

/// <summary>Builds boards for their pool.</summary>
public static class CharmBoardCreator
{
    public sealed class Result
    {
        public CharmBoard charmBoard { get => field ?? throw new InvalidOperationException("Run Create to its end first."); internal set; }
    }

    public static async Flow Create(Result result)
    {
        var template = new Asset<Template>("prefabs_commonui/charm_board");
        await template.Prepare();
        var board = SceneObject.Copy(template.Load()).Get<CharmBoard>();
        await board.Initialize();
        result.charmBoard = board;
    }
}
