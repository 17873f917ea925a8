/*
 * Holds references to the parts of the standing HUD, grouped as they lie on the screen, for other
 * classes to write to. Nearly all of it is plain data: required fields have to be set when an
 * object is created, while nullable ones may be absent and need a check before use. Only
 * BatteryDisplay has behaviour of its own. It writes the charge and the remaining time as texts
 * and leaves its slider to HudBattery, which reaches it through the derived BatteryParam.
 */
namespace Kelvo.UI;

// What the standing HUD consists of, as its template fills it in.

/// <summary>The three groups along the lower edge.</summary>
public sealed class UnderButton
{
    public required LeftButtonParam leftButtonParam;
    public required CenterButtonParam centerButtonParam;
    public required RightButtonParam rightButtonParam;
}

public sealed class ButtonParam
{
    public required UIAnimator button;
    /// <summary>
    /// May be null, as a button can do with its text alone; check it before changing the picture.
    /// </summary>
    public Image? buttonImage;
    public required Text buttonText;
}

public sealed class LeftButtonParam
{
    public required UIAnimator mainWindow;
    public required ButtonParam optionButton;
    public required ButtonParam libraryButton;
    public required ButtonParam achievementButton;
    public required UIAnimator unlockAchieveBadge;
}

public sealed class CenterButtonParam
{
    public required UIAnimator mainWindow;
    public required TeamPowerParam teamPowerParam;
    public required ButtonParam customTeamButton;
    public required ButtonParam teamMemberButton_1;
    public required ButtonParam teamMemberButton_2;
    public required ButtonParam teamMemberButton_3;

    // Where guide markers point.
    public Transform? tutorialGuideMarker_Team;
    public Transform? tutorialGuideMarker_2;
}

public sealed class TeamPowerParam
{
    public required Text titleText;
    public required Text valueText;

    /// <summary>What the open place adds to the team's power.</summary>
    public required SceneObject typeBonusObj;
    public required Text typeBonusTitleText;
    public required Text typeBonusValueText;
}

public sealed class RightButtonParam
{
    public required UIAnimator mainWindow;
    public required ButtonParam mainSceneButton;

    /// <summary>Seen on the button at the camp: where it leads from there.</summary>
    public required Image basecampImage;
    public required Image worldmapImage;
    /// <summary>
    /// Empty instead of null when the template sets no pots, so a loop over it needs no check.
    /// </summary>
    public CookingProgressParam[] cookingProgressParams = [];

    /// <summary>Lies under the pots; seen while there are any.</summary>
    public SceneObject? potPlate;
    public Transform? tutorialGuideMarker;
}

public sealed class CookingProgressParam
{
    public required SceneObject potObj;
    public required Image potIconImage;
    public required SceneObject potEffectObj;
    public required Image potEffectFinishObj;
    public required Image potEffectProgressObj;
}

public sealed class BatteryGiftTicket
{
    public required BatteryGiftTicketParam batteryGiftTicketParam;
}

public sealed class BatteryGiftTicketParam
{
    public required UIAnimator mainWindow;
    public required BatteryParam batteryParam;
    public required GiftTicketParam giftTicketParam;
}

/// <summary>
/// Adds the button that can be pressed to the plain display, so the display can also be used where
/// nothing is to be pressed.
/// </summary>
public sealed class BatteryParam : BatteryDisplay
{
    public required UIAnimator batteryButton;
}

/// <summary>How far the battery is charged, and the time until it grows.</summary>
public class BatteryDisplay
{
    /// <summary>Seen while the battery is full, the clock otherwise.</summary>
    public required SceneObject batteryMaxObj;
    public required Text batteryMaxTitleText;
    public required Text batteryMaxCountText;
    public required Text batteryCurrentCountText;
    /// <summary>
    /// Not written by WriteCharge: HudBattery sets it as a share of the maximum, such as 0.5 for 15
    /// of 30, and may let it slide there or run ahead of the number.
    /// </summary>
    public required Slider batterySlider;
    public required SceneObject batteryTimeObj;
    public required Text batteryTimeTitleText;
    public required Text batteryTimeCountText;

    /// <summary>With how much it holds: a treasure that is found on the map may have enlarged it.</summary>
    internal void WriteCharge(SavedMisc misc)
    {
        // The titles are written along with the numbers at each call, so nothing else has to fill
        // them in first.
        batteryMaxTitleText.text = Words.MiscSystem_BatteryMaxTitle.text;
        batteryTimeTitleText.text = Words.MiscSystem_BatteryTimeTitle.text;
        batteryMaxCountText.text = Words.MiscSystem_BatteryMaxNum.With(misc.batteryMax, 2);
        // Both objects follow the same flag with opposite signs, so one of them is active and the
        // other is not. Change them together, or the full sign and the clock could be seen at
        // once.
        batteryMaxObj.SetActive(misc.isBatteryFull);
        batteryTimeObj.SetActive(!misc.isBatteryFull);
        batteryCurrentCountText.text = Words.MiscSystem_BatteryNum.With(misc.battery, 2);
    }

    /// <summary>
    /// Kept apart from WriteCharge, so the clock can move on without the charge being written
    /// again. It takes the minute and second parts of the span, cut to whole numbers: 4 minutes and
    /// 30.9 seconds give 4 and 30.
    /// </summary>
    internal void WriteTime(TimeSpan left) => batteryTimeCountText.text = Words.MiscSystem_BatteryTimeNum.WithTime(left.Minutes, left.Seconds);
}

public sealed class GiftTicketParam
{
    public required UIAnimator giftTicketButton;
    public Text? giftTicketTitleText;
    public required Text giftTicketCountText;
    public Image? giftTicketImage;
    public required UIAnimator giftTicketBadge;
    public Transform? tutorialGuideMarker;
}

public sealed class SceneTitle
{
    public required SceneTitleParam sceneTitleParam;
}

public sealed class SceneTitleParam
{
    public required UIAnimator mainWindow;
    public required Image basecampIcon;
    public required Image worldmapIcon;
    public required Image cookingIcon;
    public required Image goodsMenuIcon;
    public required Image libraryIcon;
    public required Text sceneName;
}

public sealed class ChallengeStage
{
    public required ChallengeStageParam challengeStageParam;
}

public sealed class ChallengeStageParam
{
    public required UIAnimator mainWindow;
    /// <summary>
    /// HudChallengeGauge gives it its full and filling states in its constructor, before either of
    /// them is played.
    /// </summary>
    public required UIAnimator gaugeAnim;
    /// <summary>
    /// Takes the count divided by the rounds needed, not the count itself.
    /// </summary>
    public required Slider slider;
    public required Text titleText;
}
