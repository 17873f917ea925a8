/*
 * Waits for the template to be prepared before loading and copying it, and returns the title only
 * after its Initialize has finished, so callers can start its animations at once.
 */
namespace Kelvo.Battle.Result.UI;

/// <summary>Makes the title over the results.</summary>
public static class ResultTitleCreator
{
    public static async Flow<ResultTitle> Create(DungeonID dungeonID, int stageNo, bool isDungeonBoss)
    {
        var template = new Asset<Template>("prefabs_battle/Canvas_result_title");
        await template.Prepare();
        var title = SceneObject.Copy(template.Load()).Get<ResultTitle>();
        await title.Initialize(dungeonID, stageNo, isDungeonBoss);
        return title;
    }
}
