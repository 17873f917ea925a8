namespace Kelvo.Stage;

/// <summary>Enemies of which one is drawn.</summary>
public sealed class EnemySet
{
    public RegistData[] m_registDatas = [];

    public RegistData[] registDatas => m_registDatas;

    /// <summary>One draw by weight; the first enemy if nothing has a weight.</summary>
    public EnemyData Lottery()
    {
        int[] weights = [.. m_registDatas.Select(data => data.lotteryRate)];
        return m_registDatas[Math.Max(Lots.Draw(weights), 0)].enemyData;
    }

    public sealed class RegistData
    {
        public required EnemyData m_enemyData;
        public int m_lotteryRate;

        public EnemyData enemyData => m_enemyData;
        public int lotteryRate => m_lotteryRate;
    }
}
