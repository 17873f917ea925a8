namespace Kelvo.UI;

using Engine;

public static class GlimbleTeamStatusCreator
{
    public sealed class Result
    {
        public GlimbleTeamStatus? glimbleTeamStatus { get; internal set; }
    }

    /// <summary>Whether that many creatures can be shown now.</summary>
    public static bool CanCreate(int num) => throw new NotImplementedException();

    public static IEnumerator<Step?> Create(Result result, GlimbleTeamStatus.Description desc, bool isActive) => throw new NotImplementedException();
}
