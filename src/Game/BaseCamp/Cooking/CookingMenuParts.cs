namespace Kelvo.BaseCamp;

using Engine;
using Kelvo.UI;

// What the cooking menu consists of, as its template fills it in.

public sealed class LeftCookingPotParam
{
    public UIAnimator window = null!;
    public UIAnimator backGround = null!;

    // One for each volume.
    public BasePotParam[] basePot = [];
    public PotCoverParam[] potCover = [];
    public SceneObject[] potCoverFix = [];

    public UIAnimator changePotButton = null!;
    public Image changePotImage = null!;
    public CookingButtonParam cookingButtonParam = new();
    public UIAnimator resetButton = null!;
    public UIAnimator autoSetButton = null!;
    public Text autoSetText = null!;
}

public sealed class BasePotParam
{
    public SceneObject basePotObj = null!;

    /// <summary>The places, from the upper left to the lower right.</summary>
    public BaseCampPotItem[] basePotItemParams = [];
}

public sealed class PotCoverParam
{
    public SceneObject potCoverObj = null!;
    public Text potCoverTitleText = null!;
    public Image? potCoverItemImage;

    /// <summary>How many of an ingredient go into each place.</summary>
    public Text potCoverItemCount = null!;
}

public sealed class CookingButtonParam
{
    public UIAnimator button = null!;

    /// <summary>Seen while places are empty.</summary>
    public SceneObject offImage = null!;
    public Text titleText = null!;
    public Text? shadowText;
}

public sealed class RightItemButtonParam
{
    public UIAnimator window = null!;
    public BaseCampPotItem[] itemButtons = [];
}

public sealed class RightItemDescriptionParam
{
    public UIAnimator window = null!;
    public Text titleText = null!;
    public Text descText = null!;
}

public sealed class RightRecipeParam
{
    public UIAnimator window = null!;
    public BaseRecipeCell baseRecipeCell = new();
    public UIAnimator leftArrowButton = null!;
    public UIAnimator rightArrowButton = null!;
}

public sealed class BaseRecipeCell
{
    public SceneObject obj = null!;
    public Image recipeIcon = null!;
    public Text recipeNoText = null!;
    public Text recipeTitleText = null!;
    public Text itenTitleText = null!;
    public Text itenDescText = null!;
    public Text glimbleTitleText = null!;
    public Text glimbleDescText = null!;

    /// <summary>Seen instead for a dish that was never cooked.</summary>
    public SceneObject noOpenRecipeObj = null!;
    public Text noOpenRrecipeNoText = null!;
}

/// <summary>Where the markers of the first lessons point.</summary>
public sealed class TutorialParam
{
    public Transform cookingItemGuideMarker_Red = null!;
    public Transform cookingItemGuideMarker_Blue = null!;
    public Transform cookingItemGuideMarker_Yellow = null!;
    public Transform cookingItemGuideMarker_1 = null!;
    public Transform cookingItemGuideMarker_2 = null!;
    public Transform cookingItemGuideMarker_3 = null!;
    public Transform cookingItemGuideMarker_4 = null!;
    public Transform cookingItemGuideMarker_5 = null!;
    public Transform startCookingGuideMarker = null!;
    public Transform visitGlimbleGuideMarker = null!;
    public Transform autoSetGuideMarker = null!;

    public Transform[] slots => [cookingItemGuideMarker_1, cookingItemGuideMarker_2, cookingItemGuideMarker_3, cookingItemGuideMarker_4, cookingItemGuideMarker_5];
}
