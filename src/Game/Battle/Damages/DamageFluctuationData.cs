namespace Kelvo.Battle.Damage;

/// <summary>How steadily each nature hits, and how an enemy of that nature behaves.</summary>
public sealed class DamageFluctuationData : DataAsset
{
    public Data[] m_datas = [];

    public Data? GetData(Seikaku seikaku) => Array.Find(m_datas, data => data.m_targets.Contains(seikaku));

    /// <summary>A factor on the damage, drawn anew for each hit.</summary>
    public float CalculateFluctuation(Seikaku seikaku) => GetData(seikaku) is { } data ? Rng.Range(data.m_min + 1, data.m_max + 1) : 1;

    public bool LotteryRunNormalSkill(Seikaku seikaku) => GetData(seikaku) is { } data && Rng.Range(0, 100) < data.m_normalSkillProb;
    public bool LotteryIkaku(Seikaku seikaku) => GetData(seikaku) is { } data && Rng.Range(0, 100) < data.m_ikakuProb;

    public sealed class Data
    {
        public float m_min; // offsets from 1
        public float m_max;
        public Seikaku[] m_targets = [];
        public int m_normalSkillProb; // percent: uses its ordinary attack
        public int m_ikakuProb; // percent: shows a threat first
    }
}
