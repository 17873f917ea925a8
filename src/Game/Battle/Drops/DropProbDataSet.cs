namespace Kelvo.Battle.Drop;

/// <summary>How much an enemy leaves behind, a row for each <see cref="Loot"/>.</summary>
public sealed class DropProbDataSet : DataAsset
{
    public Enemy[] m_enemys = [];
    public Breakable[] m_breakables = [];
    public Group[] m_groups = [];

    /// <summary>Fits the rows to the stage of a battle.</summary>
    /// <param name="threshold">The stage level from which on enemies leave the most.</param>
    public void Initialize(int stageRank, float threshold)
    {
        foreach (var enemy in m_enemys)
            enemy.Initialize(stageRank, threshold);
    }

    public Enemy GetData(Loot type) => m_enemys[(uint)type < (uint)m_enemys.Length ? (int)type : 0];

    public sealed class Enemy
    {
        public float m_prob; // percent, for each roll
        public int m_lotteryNumMin;
        public int m_lotteryNumMax;
        public int m_groupProb_Item; // percent, together with the stones 100
        public int m_groupProb_Stone;
        public int m_dropStoneMax; // from one enemy

        public float prob => m_prob;
        public int groupProb_Item => m_groupProb_Item;
        public int groupProb_Stone => m_groupProb_Stone;
        public int dropStoneMax => m_dropStoneMax;
        public int lotteryNum { get; private set; }

        public void Initialize(int stageRank, float threshold) => lotteryNum = CalculateLotteryNum(stageRank, threshold);

        public int CalculateLotteryNum(int stageRank, float threshold) =>
            (int)Math.Clamp(stageRank / threshold * m_lotteryNumMax, m_lotteryNumMin, m_lotteryNumMax);

        public Drop.Group LotteryGroup(int stoneHitNum)
        {
            if (stoneHitNum >= m_dropStoneMax)
                return Drop.Group.Item;
            var draw = Rng.Range(0, 100);
            return draw >= m_groupProb_Item && draw < m_groupProb_Item + m_groupProb_Stone ? Drop.Group.Stone : Drop.Group.Item;
        }
    }

    public sealed class Breakable
    {
        public float m_ratio;
        public float m_probMin;
        public float m_probMax;

        public float CalculateProb(int stageRank) => Math.Clamp(m_probMin + m_ratio * stageRank, m_probMin, m_probMax);
    }

    public sealed class Group
    {
        public int m_prob;

        public int prob => m_prob;
    }
}
