namespace Kelvo.UI;

using Engine;

// What the standing HUD consists of, as its template fills it in.

/// <summary>The three groups along the lower edge.</summary>
public sealed class UnderButton
{
    public LeftButtonParam leftButtonParam = new();
    public CenterButtonParam centerButtonParam = new();
    public RightButtonParam rightButtonParam = new();
}

public sealed class ButtonParam
{
    public UIAnimator button = null!;
    public Image? buttonImage;
    public Text? buttonText;
}

public sealed class LeftButtonParam
{
    public UIAnimator mainWindow = null!;
    public ButtonParam optionButton = new();
    public ButtonParam libraryButton = new();
    public ButtonParam achievementButton = new();
    public UIAnimator unlockAchieveBadge = null!;
}

public sealed class CenterButtonParam
{
    public UIAnimator mainWindow = null!;
    public TeamPowerParam teamPowerParam = new();
    public ButtonParam customTeamButton = new();
    public ButtonParam teamMemberButton_1 = new();
    public ButtonParam teamMemberButton_2 = new();
    public ButtonParam teamMemberButton_3 = new();

    // Where guide markers point.
    public Transform? tutorialGuideMarker_Team;
    public Transform? tutorialGuideMarker_2;
}

public sealed class TeamPowerParam
{
    public Text titleText = null!;
    public Text valueText = null!;

    /// <summary>What the open place adds to the team's power.</summary>
    public SceneObject typeBonusObj = null!;
    public Text typeBonusTitleText = null!;
    public Text typeBonusValueText = null!;
}

public sealed class RightButtonParam
{
    public UIAnimator mainWindow = null!;
    public ButtonParam mainSceneButton = new();

    /// <summary>Seen on the button at the camp: where it leads from there.</summary>
    public Image basecampImage = null!;
    public Image worldmapImage = null!;
    public CookingProgressParam[] cookingProgressParams = [];

    /// <summary>Lies under the pots; seen while there are any.</summary>
    public SceneObject? potPlate;
    public Transform? tutorialGuideMarker;
}

public sealed class CookingProgressParam
{
    public SceneObject potObj = null!;
    public Image potIconImage = null!;
    public SceneObject potEffectObj = null!;
    public Image potEffectFinishObj = null!;
    public Image potEffectProgressObj = null!;
}

public sealed class BatteryGiftTicket
{
    public BatteryGiftTicketParam batteryGiftTicketParam = new();
}

public sealed class BatteryGiftTicketParam
{
    public UIAnimator mainWindow = null!;
    public BatteryParam batteryParam = new();
    public GiftTicketParam giftTicketParam = new();
}

public sealed class BatteryParam
{
    public UIAnimator batteryButton = null!;

    /// <summary>Seen while the battery is full, the clock otherwise.</summary>
    public SceneObject batteryMaxObj = null!;
    public Text batteryMaxTitleText = null!;
    public Text batteryMaxCountText = null!;
    public Text batteryCurrentCountText = null!;
    public Slider batterySlider = null!;
    public SceneObject batteryTimeObj = null!;
    public Text batteryTimeTitleText = null!;
    public Text batteryTimeCountText = null!;
}

public sealed class GiftTicketParam
{
    public UIAnimator giftTicketButton = null!;
    public Text? giftTicketTitleText;
    public Text giftTicketCountText = null!;
    public Image? giftTicketImage;
    public UIAnimator giftTicketBadge = null!;
    public Transform? tutorialGuideMarker;
}

public sealed class SceneTitle
{
    public SceneTitleParam sceneTitleParam = new();
}

public sealed class SceneTitleParam
{
    public UIAnimator mainWindow = null!;
    public Image basecampIcon = null!;
    public Image worldmapIcon = null!;
    public Image cookingIcon = null!;
    public Image goodsMenuIcon = null!;
    public Image libraryIcon = null!;
    public Text sceneName = null!;
}

public sealed class ChallengeStage
{
    public ChallengeStageParam challengeStageParam = new();
}

public sealed class ChallengeStageParam
{
    public UIAnimator mainWindow = null!;
    public UIAnimator gaugeAnim = null!;
    public Slider slider = null!;
    public Text titleText = null!;
}
