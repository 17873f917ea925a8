namespace Kelvo.Achievement;

using Kelvo.Cook;
using Kelvo.Item;
using Kelvo.Potential;
using Kelvo.Save;

/// <summary>Where the rewards of achievements come from, and the save into which they go.</summary>
public sealed record RewardStore(SaveData save, PotentialDataManager stones, ItemDataSet items, CookVolumeDataSet pots);
