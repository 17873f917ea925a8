namespace Kelvo.SpecialTraining;

/// <summary>The manager of the training scene.</summary>
public sealed class SpecialTrainingManager
{
    public enum TabID { LevelUp, SkillFlash, Max }
}
