/*
 * Content checks that compare the rows in use with the rules that AchievementData and
 * AchievementReward count on, and report each breach to ContentFaults. One looks at goals, unlock
 * conditions and save counters, the other at rewards and pot sizes.
 */
namespace Kelvo.Achievement;

/// <summary>What counting and rewarding rely on in the table of achievements.</summary>
internal static class AchievementChecks
{
    [ContentCheck]
    private static void EveryGoalCanBeReached(AchievementDataSet achievements, ContentFaults faults)
    {
        var rows = achievements.m_datas.Where(row => row.isUse).ToList();
        foreach (var row in rows)
        {
            // The goals before the first zero. 10, 50, 100, 0, 0 passes; 10, 0, 50, 0, 0 does not,
            // since a goal follows the zero.
            var goals = row.m_levelNums.TakeWhile(goal => goal != AchievementData.InvalidLevelValue).ToList();
            if (row.m_levelNums.Length != AchievementData.LevelMax || goals.Count == 0 || row.m_levelNums[goals.Count..].Any(goal => goal != 0) ||
                goals.Zip(goals.Skip(1)).Any(pair => pair.First >= pair.Second))
                faults.Add(row, $"{row.id} has {AchievementData.LevelMax} goals that rise; zeros at the end stand for none.");
            // The counter is clamped to m_max, so a higher goal could not be reached.
            if (goals.Count > 0 && goals[^1] > row.m_max)
                faults.Add(row, $"{row.id} counts to {row.m_max}, but its last goal is {goals[^1]}.");
            if (row.m_unlockID == AwardID.UnOpened)
                continue;
            // Rows out of use are found too, so only an id without a row is reported here.
            if (achievements.GetData(row.m_unlockID, isIgnoreUnUse: false) is not { } earlier)
                faults.Add(row, $"{row.id} waits for {row.m_unlockID}, which has no row.");
            else if (earlier.m_levelNums.Max() > 1)
                faults.Add(row, $"{row.id} stays hidden until {earlier.id} has reached {earlier.m_levelNums.Max()}, but rewards may wait before that. " +
                    "Without one to wait for it shows with its first reward.");
        }
        // A row brings two counters, its total and its level. Sharing one would let progress in
        // one place overwrite the other.
        foreach (var same in rows.SelectMany(row => new[] { (row, work: row.m_totalWork), (row, work: row.m_levelWork) }).GroupBy(use => use.work)
            .Where(same => same.Key == Work.Invalid || same.Count() > 1))
            faults.Add(same.Last().row, $"{same.Last().row.id} counts in {same.Key}, which is none or used by another.");
    }

    [ContentCheck]
    private static void EveryRewardExists(
        AchievementDataSet achievements, SkillPropertyGroupSet stones, CookVolumeDataSet volumes, MiscData misc, ContentFaults faults)
    {
        foreach (var row in achievements.m_datas.Where(row => row.isUse))
            if (row.rewardType == AwardGift.SkillStone && stones.GetData(row.rewardID) == null ||
                row.rewardType == AwardGift.Item && row.rewardID is < 1 or >= (int)Ingredient.Max)
                faults.Add(row, $"{row.id} rewards with {row.rewardType} {row.rewardID}, which does not exist.");

        // Each goal of a CookRate row opens one size when its reward is taken, so the goals must
        // match the sizes that are closed at first.
        var opened = achievements.m_datas.Where(row => row.isUse && row.rewardType == AwardGift.CookRate).Sum(row => row.m_levelNums.Count(goal => goal != 0));
        var closed = volumes.GetDataCount() - misc.openCooking.firstOpenVolumeID.Length;
        if (opened != closed)
            faults.Add(achievements, $"Achievements open {opened} sizes of pot, but {closed} are closed at first.");
    }
}
