namespace Kelvo.Achievement;

/// <summary>Where the rewards of achievements come from, and the save into which they go.</summary>
public sealed record RewardStore(SaveData save, PotentialDataManager stones, ItemDataSet items, CookVolumeDataSet pots);
