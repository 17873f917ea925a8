namespace Kelvo.Intro;

/// <summary>What the steps around the choice of the first friend work with.</summary>
public sealed class SelectGlimbleData : IUserData
{
    /// <summary>What the camera follows while nobody is looked at.</summary>
    public required SceneObject defaultTarget;
    public required BattleCamera camera;
    public required GeneralDialog selectGlimbleDialog;
    public required GeneralDialog nameInputDialog;
    public required Animator droneAnimator;
    public required SceneObject selectGlimbleMessageWindow;

    /// <summary>Hangs on the line in which the player types: higher up it would cover a tall hat.</summary>
    public required SceneObject nameQuestion;
    public required TouchScreenKeyboardController touchScreenKeyboardController;
    public required UIAnimator glimbleStatusParent;
    public required GlimbleStatus glimbleStatus;
    public IntroCharacter[] selectGlimbles = [];

    /// <summary>The first friend, once it is chosen.</summary>
    public IntroCharacter? selectedGlimble;

    /// <summary>Says what the player is to do.</summary>
    public void Prompt(Words words)
    {
        selectGlimbleMessageWindow.GetInChildren<Text>(includeInactive: true).text = words.text;
        selectGlimbleMessageWindow.SetActive(true);
    }
}
