namespace Kelvo.Worldmap;

/// <summary>Between which levels a stage may lie for the player's team, and by how much ingredients raise it.</summary>
public sealed class StageLevelCalculator
{
    private const int STEPS = 4;

    private ItemDataSet m_itemDataSet = null!;
    private SavedTeam m_formationData = null!;
    private CharacterStorage m_characterStorage = null!;
    private MiscData.StageLevel m_stageLevelData = null!;

    /// <summary>The most that ingredients may add; known from <see cref="CreateParameter"/> on.</summary>
    private int m_stageLevelMax;

    /// <param name="recommend">What the team is a match for.</param>
    /// <param name="scaleValue">A step of the scale between the bounds.</param>
    public readonly record struct Parameter(int recommend, int min, int max, int scaleValue);

    public void Initialize(ItemDataSet itemDataSet, SavedTeam formationData, CharacterStorage characterStorage, MiscData.StageLevel tuning) =>
        (m_itemDataSet, m_formationData, m_characterStorage, m_stageLevelData) = (itemDataSet, formationData, characterStorage, tuning);

    public Parameter CreateParameter(int selectStageLevel, int highscoreStageLevel)
    {
        var levels = m_formationData.memberDatas.Where(static member => !member.isEmpty).Select(member => (int)m_characterStorage.GetCreature(member.storageIndex).level).ToList();
        var average = levels.Count == 0 ? 0 : levels.Sum() / levels.Count;
        m_stageLevelMax = (int)(m_stageLevelData.addMax + Math.Max(average, highscoreStageLevel));
        return new(average, selectStageLevel, selectStageLevel + m_stageLevelMax, m_stageLevelMax / STEPS);
    }

    public float CalculateAddStageLevel(IReadOnlyDictionary<Ingredient, int> items) =>
        Math.Clamp(items.Sum(entry => CalculateValue(entry.Key) * entry.Value) / m_stageLevelData.ratio, 0, m_stageLevelMax);

    public float CalculateValue(Ingredient item) => MathF.Pow(m_stageLevelData.rankAddValue + m_itemDataSet.GetItem(item).rank, m_stageLevelData.valuePow);
}
