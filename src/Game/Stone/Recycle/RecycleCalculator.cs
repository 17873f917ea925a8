namespace Kelvo.Recycle;

/// <summary>Draws what one stone is turned into.</summary>
/// <param name="numFactor">What the goods of the camp make of each number; 1 without any.</param>
public sealed class RecycleCalculator(RecycleParameter recycleParam, float numFactor)
{
    private readonly float m_allWeight = recycleParam.recycleData.Sum(static data => data.weight);

    /// <param name="calcCount">How many to draw, before the goods have their say.</param>
    public Dictionary<Ingredient, int> CalculateMaterial(int calcCount)
    {
        var materials = new Dictionary<Ingredient, int>();
        for (int drawn = 0, row = 0; drawn < calcCount; row = (row + 1) % recycleParam.recycleData.Length)
        {
            var data = recycleParam.recycleData[row];
            if (!LotteryMaterial(data.weight))
                continue;
            materials[data.item] = materials.GetValueOrDefault(data.item) + 1;
            drawn++;
        }
        return materials.ToDictionary(static material => material.Key, material => GoodsEffectParameter.Multiply(material.Value, numFactor));
    }

    private bool LotteryMaterial(int weight) => Rng.Range(0f, 100f) <= weight / m_allWeight * 100;
}
