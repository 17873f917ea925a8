namespace Kelvo.UI;

using Engine;
using Kelvo.Effect;
using Kelvo.GameSystem;
using Kelvo.Glimble;

/// <summary>Makes the growth overlay. Ask <see cref="CanCreate"/> first: it borrows a status and a board for each creature.</summary>
public static class GlimbleTeamStatusCreator
{
    public sealed class Result
    {
        public GlimbleTeamStatus glimbleTeamStatus { get => field ?? throw new InvalidOperationException("Run Create to its end first."); internal set; }
    }

    /// <summary>Whether that many creatures can be shown now.</summary>
    public static bool CanCreate(int num) =>
        GlimbleStatusManager.instance.GetCanUseCount() >= num && CharmBoardManager.instance.GetCanUseCount() >= num;

    public static IEnumerator<Step?> Create(Result result, GlimbleTeamStatus.Description desc, bool isActive)
    {
        var template = new Asset<Template>("prefabs_commonui/Canvas_glimble_team_status");
        yield return Step.Run(template.Prepare());
        var status = SceneObject.Copy(template.Load()).Get<GlimbleTeamStatus>();
        yield return Step.Run(status.Initialize(desc));
        status.sceneObject.SetActive(isActive);
        result.glimbleTeamStatus = status;
    }

    /// <summary>The same with the game's own tables and stones.</summary>
    public static IEnumerator<Step?> Create(
        Result result, Parameter?[] parameters, EffectManager? effectManager, GlimbleRenderTexture? glimbleRenderTexture, SceneObject?[]? evolveOtherModels = null,
        bool isAutoIn = false, bool isAutoOutByTap = false, bool isActive = true, int sortingOrder = 10, bool isEnableBackBlack = true)
    {
        var game = GameData.instance;
        var factory = new GlimbleObjectFactory();
        factory.Initialize(game.glimbleDataManager);
        return Create(result, new()
        {
            parameters = parameters,
            glimbleDataManager = game.glimbleDataManager,
            potentialDataManager = game.potentialDataManager,
            potentialStorage = game.savedata.potentialStorage,
            effectManager = effectManager ?? EffectManager.instance,
            glimbleRenderTexture = glimbleRenderTexture,
            glimbleObjectFactory = factory,
            evolveOtherModels = evolveOtherModels,
            isAutoIn = isAutoIn,
            isAutoOutByTap = isAutoOutByTap,
            sortingOrder = sortingOrder,
            isEnableBackBlack = isEnableBackBlack,
        }, isActive);
    }
}
