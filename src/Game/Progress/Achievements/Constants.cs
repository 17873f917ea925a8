/*
 * Sets the starting capacity of the two lists in AchievementDataSet.
 */
namespace Kelvo.Achievement;

public static class Constants
{
    public const int KeyDataNum = 22;
    public const int ChallengeDataNum = 112;
}
