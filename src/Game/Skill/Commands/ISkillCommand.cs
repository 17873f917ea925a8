namespace Kelvo.Battle.Skill.Command;

/// <summary>Carries out one command for one body. Its record is shared with all other bodies.</summary>
public interface ISkillCommand
{
    void Initialize(SkillCommandDataHeader header, ISkillCommandData? data);

    /// <summary>True when it is done; otherwise it is called again in the next frame.</summary>
    bool Execute(ExecuteArgs args);

    /// <summary>Whether the objects that the command creates carry the additional effects of its link.</summary>
    bool isLinkAdditionalEffectCommand { get; }
}
