/*
 * Keeps its sets of open ids as bit masks that are changed and queried through Bit, so an id out
 * of range yields an empty mask and alters nothing.
 */
namespace Kelvo.Save;

/// <summary>Which recipes, pot volumes and pots are open: a bit for each id from 0 to 31. Other ids are never open.</summary>
public sealed class Cook : ISaveDataCore
{
    [Key(0)] public int recipeOpen { get; set; }
    [Key(1)] public int volumeOpen { get; set; }
    [Key(2)] public int lastRecipeID { get; set; }
    [Key(3)] public int potOpen { get; set; }

    public void Format()
    {
        recipeOpen = 0;
        volumeOpen = 0;
        lastRecipeID = 0;
    }

    public void ChangeVersion(int version) { }

    public void OpenRecipe(int id)
    {
        // Leaving here keeps the achievement from counting a recipe twice, or an id that has no
        // bit.
        if (Bit(id) == 0 || IsOpenRecipe(id))
            return;
        Surroundings.countAchievement(AwardID.CookingRecipeGet);
        recipeOpen |= Bit(id);
    }

    public bool IsOpenRecipe(int id) => (recipeOpen & Bit(id)) != 0;

    public void OpenVolume(int id) => volumeOpen |= Bit(id);
    public bool IsOpenVolume(int id) => (volumeOpen & Bit(id)) != 0;

    public void OpenPot(int id) => potOpen |= Bit(id);
    /// <summary>
    /// Picks the lowest id still closed: with pots 0, 1 and 3 open it is 2. With all 32 open the
    /// count is 32, for which Bit gives 0.
    /// </summary>
    public void OpenNextPot() => OpenPot(BitOperations.TrailingZeroCount(~potOpen));
    public bool IsOpenPot(int id) => (potOpen & Bit(id)) != 0;
    public int GetOpenCount() => BitOperations.PopCount((uint)potOpen);

    /// <summary>What a new save can cook with.</summary>
    public void FirstOpen(MiscData miscData)
    {
        foreach (var id in miscData.openCooking.firstOpenPotID)
            OpenPot(id);
        foreach (var id in miscData.openCooking.firstOpenRecipeID)
            OpenRecipe(id);
        foreach (var id in miscData.openCooking.firstOpenVolumeID)
            OpenVolume(id);
    }

    /// <summary>
    /// The range check matters because C# shifts an int by the low five bits only: 1 &lt;&lt; 32
    /// would be 1 and open id 0.
    /// </summary>
    private static int Bit(int id) => id is >= 0 and <= 31 ? 1 << id : 0;
}
