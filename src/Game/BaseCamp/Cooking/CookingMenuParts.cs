namespace Kelvo.BaseCamp;

// What the cooking menu consists of, as its template fills it in.

public sealed class LeftCookingPotParam
{
    public required UIAnimator window;
    public required UIAnimator backGround;

    // One for each volume.
    public BasePotParam[] basePot = [];
    public PotCoverParam[] potCover = [];
    public SceneObject[] potCoverFix = [];

    public required UIAnimator changePotButton;
    public required Image changePotImage;
    public required CookingButtonParam cookingButtonParam;
    public required UIAnimator resetButton;
    public required UIAnimator autoSetButton;
    public required Text autoSetText;
}

public sealed class BasePotParam
{
    public required SceneObject basePotObj;

    /// <summary>The places, from the upper left to the lower right.</summary>
    public BaseCampPotItem[] basePotItemParams = [];
}

public sealed class PotCoverParam
{
    public required SceneObject potCoverObj;
    public required Text potCoverTitleText;
    public Image? potCoverItemImage;

    /// <summary>How many of an ingredient go into each place.</summary>
    public required Text potCoverItemCount;
}

public sealed class CookingButtonParam
{
    public required UIAnimator button;
    public required Text titleText;
    public Text? shadowText;
}

public sealed class RightItemButtonParam
{
    public required UIAnimator window;
    public BaseCampPotItem[] itemButtons = [];
}

public sealed class RightItemDescriptionParam
{
    public required UIAnimator window;
    public required Text titleText;
    public required Text descText;
}

public sealed class RightRecipeParam
{
    public required UIAnimator window;
    public required BaseRecipeCell baseRecipeCell;
    public required UIAnimator leftArrowButton;
    public required UIAnimator rightArrowButton;
}

public sealed class BaseRecipeCell
{
    public required SceneObject obj;
    public required Image recipeIcon;
    public required Text recipeNoText;
    public required Text recipeTitleText;
    public required Text itenTitleText;
    public required Text itenDescText;
    public required Text glimbleTitleText;
    public required Text glimbleDescText;

    /// <summary>Seen instead for a dish that was never cooked.</summary>
    public required SceneObject noOpenRecipeObj;
    public required Text noOpenRrecipeNoText;
}

/// <summary>Where the markers of the first lessons point.</summary>
public sealed class TutorialParam
{
    public required Transform cookingItemGuideMarker_Red;
    public required Transform cookingItemGuideMarker_Blue;
    public required Transform cookingItemGuideMarker_Yellow;
    public required Transform cookingItemGuideMarker_1;
    public required Transform cookingItemGuideMarker_2;
    public required Transform cookingItemGuideMarker_3;
    public required Transform cookingItemGuideMarker_4;
    public required Transform cookingItemGuideMarker_5;
    public required Transform startCookingGuideMarker;
    public required Transform visitGlimbleGuideMarker;
    public required Transform autoSetGuideMarker;

    public Transform[] slots => [cookingItemGuideMarker_1, cookingItemGuideMarker_2, cookingItemGuideMarker_3, cookingItemGuideMarker_4, cookingItemGuideMarker_5];
}
