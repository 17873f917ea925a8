namespace Kelvo.Stage;

using Engine;

/// <summary>Enemies of which one is drawn.</summary>
public sealed class EnemySet
{
    public RegistData[] m_registDatas = [];

    public RegistData[] registDatas => m_registDatas;

    /// <summary>One draw by weight; the first enemy if nothing has a weight.</summary>
    public EnemyData Lottery()
    {
        var draw = Rng.Range(0, m_registDatas.Sum(data => data.lotteryRate));
        foreach (var data in m_registDatas)
        {
            draw -= data.lotteryRate;
            if (draw < 0)
                return data.enemyData;
        }
        return m_registDatas[0].enemyData;
    }

    public sealed class RegistData
    {
        public EnemyData m_enemyData = null!;
        public int m_lotteryRate;

        public EnemyData enemyData => m_enemyData;
        public int lotteryRate => m_lotteryRate;
    }
}
