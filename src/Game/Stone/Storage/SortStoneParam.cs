namespace Kelvo.CustomMonster;

using Kelvo.Potential;

/// <summary>A stone of the storage, unpacked to be compared with others.</summary>
public sealed record SortStoneParam(short stoneStorageID, long timeTicks, PotentialCalculator.PotentialCommandsExecutor executor);
