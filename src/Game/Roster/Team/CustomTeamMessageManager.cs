namespace Kelvo.CustomTeam;

/// <summary>The texts of the team's screen, by what they are for.</summary>
public sealed class CustomTeamMessageManager : SingletonMonoBehaviourBase<CustomTeamMessageManager>
{
    private static readonly DataPath[] s_files = [DataPath.GLIM_STATUS, DataPath.TEAM_CUSTOM];

    public string TeamPowerTitleText => Words.GlimStatus_TeamPowerTitle.text;
    public string SceneTitleText => Words.TeamCustom_EditTeam.text;
    public string CustomMonsterTitleText => Words.TeamCustom_WhoComesAlong.text;
    public string CustomMonsterDescText => Words.TeamCustom_MoveToSeats.text;
    public string TrainingButtonText => Words.Training_Title.text;

    public void Initialize() => Array.ForEach(s_files, messages.PreLoad);

    public void RegisterNumber(int buf_id, int number, uint keta, NumberDispType dispType, NumberCodeType codeType) =>
        messages.RegisterNumber(buf_id, number, keta, dispType, codeType);

    public string GetMessage(DataPath dataPath, Label label) => messages.GetMessage(dataPath, label);
}
