namespace Kelvo.Save;

/// <summary>One of the camp's cooking pots.</summary>
public sealed class SaveCookingPot
{
    [Key(0)] public CookingPotState state { get; set; }
    [Key(1)] public int cookingProgress { get; set; } // battles so far, up to cookTime
    [Key(2)] public int cookingOldProgress { get; set; } // as the camp's gauge showed it last
    [Key(3)] public int recipeID { get; set; }
    [Key(4)] public int rarityID { get; set; }
    [Key(5)] public int rankID { get; set; } // row of the volume table
    [Key(6)] public int cookTime { get; set; } // battles until the dish is done

    public enum CookingPotState { None, Cooking, Finish, Idle }

    public void Format() => Initialize();

    public void Initialize()
    {
        state = CookingPotState.None;
        cookingProgress = 0;
        cookingOldProgress = 0;
        SetVisitData(0, 0, 0, 0);
    }

    public void SetVisitData(int recipeID, int rarityID, int rankID, int cookTime)
    {
        this.recipeID = recipeID;
        this.rarityID = rarityID;
        this.rankID = rankID;
        this.cookTime = cookTime;
    }

    /// <summary>A pot that starts cooking again after its dish was served is emptied first: set the new dish afterwards.</summary>
    public void ChangeState(CookingPotState state)
    {
        if (state == CookingPotState.Cooking && this.state == CookingPotState.Idle)
            Initialize();
        this.state = state;
    }

    public int GetProgressMax() => cookTime;

    /// <summary>The progress. With true the gauge has now shown it, and a dish that is done starts over.</summary>
    public int GetProgress(bool isSaveProgress)
    {
        var progress = cookingProgress;
        if (isSaveProgress)
        {
            if (cookingProgress == cookTime)
                cookingProgress = 0;
            cookingOldProgress = cookingProgress;
        }
        return progress;
    }

    public void PlusProgress()
    {
        if (cookingProgress < cookTime)
            cookingProgress++;
    }
}
