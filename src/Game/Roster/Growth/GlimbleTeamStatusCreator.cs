namespace Kelvo.UI;

/// <summary>Makes the growth overlay. Ask <see cref="CanCreate"/> first: it borrows a status and a board for each creature.</summary>
public static class GlimbleTeamStatusCreator
{
    /// <summary>Whether that many creatures can be shown now.</summary>
    public static bool CanCreate(int num) =>
        GlimbleStatusManager.instance.GetCanUseCount() >= num && CharmBoardManager.instance.GetCanUseCount() >= num;

    public static async Flow<GlimbleTeamStatus> Create(GlimbleTeamStatus.Description desc, bool isActive = true)
    {
        var template = new Asset<Template>("prefabs_commonui/Canvas_glimble_team_status");
        await template.Prepare();
        var status = SceneObject.Copy(template.Load()).Get<GlimbleTeamStatus>();
        await status.Initialize(desc);
        status.sceneObject.SetActive(isActive);
        return status;
    }
}
