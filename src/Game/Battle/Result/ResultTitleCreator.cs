namespace Kelvo.Battle.Result.UI;

/// <summary>Makes the title over the results.</summary>
public static class ResultTitleCreator
{
    public sealed class Result
    {
        public ResultTitle resultTitle { get; internal set; } = null!;
    }

    public static async Flow Create(Result result, DungeonID dungeonID, int stageNo, bool isDungeonBoss)
    {
        var template = new Asset<Template>("prefabs_battle/Canvas_result_title");
        await template.Prepare();
        var title = SceneObject.Copy(template.Load()).Get<ResultTitle>();
        await title.Initialize(dungeonID, stageNo, isDungeonBoss);
        result.resultTitle = title;
    }
}
