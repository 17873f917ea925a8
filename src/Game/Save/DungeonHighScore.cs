namespace Kelvo.Save;

/// <summary>The best result of a stage.</summary>
public sealed class DungeonHighScore
{
    [Key(0, length = SavedTeam.MAX_MEMBER)] public SaveCharacterData?[] teamMembers { get; set; } = []; // copies, as they went into the battle
    [Key(1)] public int teamPower { get; set; }
    [Key(2)] public int stageLevel { get; set; }
    [Key(3)] public float clearSecond { get; set; }

    public void Format()
    {
        teamMembers = new SaveCharacterData?[SavedTeam.MAX_MEMBER];
        teamPower = 0;
        stageLevel = 0;
        clearSecond = 0;
    }

    /// <summary>Only a faster result at the same level is better.</summary>
    public bool ShouldUpdate(DungeonHighScore target) => target.stageLevel == stageLevel && target.clearSecond < clearSecond;

    public void Update(DungeonHighScore target)
    {
        target.teamMembers.CopyTo(teamMembers, 0);
        teamPower = target.teamPower;
        stageLevel = target.stageLevel;
        clearSecond = target.clearSecond;
    }
}
