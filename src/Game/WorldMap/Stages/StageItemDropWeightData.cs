namespace Kelvo.Stage;

using Kelvo.Item;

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

    public float GetWeightRatio(Item item) => item switch
    {
        Item.RedCommon => m_redCommon,
        Item.RedUnCommon => m_redUnCommon,
        Item.BlueCommon => m_blueCommon,
        Item.BlueUnCommon => m_blueUnCommon,
        Item.YellowCommon => m_yellowCommon,
        Item.YellowUnCommon => m_yellowUnCommon,
        Item.GreyCommon => m_greyCommon,
        Item.GreyUnCommon => m_greyUnCommon,
        Item.Rare => m_rare,
        Item.Legend => m_legend,
        _ => 1,
    };
}
