namespace Kelvo.Stage;

/// <summary>How a stage favours the ingredients that enemies drop.</summary>
public sealed class StageItemDropWeightData
{
    public float m_redCommon;
    public float m_redUnCommon;
    public float m_blueCommon;
    public float m_blueUnCommon;
    public float m_yellowCommon;
    public float m_yellowUnCommon;
    public float m_greyCommon;
    public float m_greyUnCommon;
    public float m_rare;
    public float m_legend;

    public float GetWeightRatio(Ingredient item) => item switch
    {
        Ingredient.RedCommon => m_redCommon,
        Ingredient.RedUnCommon => m_redUnCommon,
        Ingredient.BlueCommon => m_blueCommon,
        Ingredient.BlueUnCommon => m_blueUnCommon,
        Ingredient.YellowCommon => m_yellowCommon,
        Ingredient.YellowUnCommon => m_yellowUnCommon,
        Ingredient.GreyCommon => m_greyCommon,
        Ingredient.GreyUnCommon => m_greyUnCommon,
        Ingredient.Rare => m_rare,
        Ingredient.Legend => m_legend,
        _ => 1,
    };
}
