namespace Kelvo.Battle.UI;

/// <summary>An ingredient and how many of it.</summary>
public sealed class DropItem : DropCard
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.In] = Crc32.Of("result_get_zairyou_in"),
        [UIAnimation.Out] = Crc32.Of("result_get_zairyou_out"),
    };

    [Authored] private Graphic m_graphic;
    [Authored] private Property m_property;

    private Ingredient m_item;

    protected override IReadOnlyDictionary<UIAnimation, int> states => s_states;
    protected override LotteryResultType resultType => IngredientLook.GetLotteryResultType(m_item, hub.itemDataSet);

    public async Flow Setup(Ingredient item, int num, bool isSecretMode)
    {
        (m_item, m_isSecretMode) = (item, isSecretMode);
        m_property.valueText.text = Words.MiscSystem_ItemNum.With(num, 3);
        if (await hub.itemDataSet.LoadIconCoroutine(item) is { } icon)
            m_graphic.image.sprite = icon;
    }

    public sealed class Graphic
    {
        public required Image image;
    }

    public sealed class Property
    {
        public required Text valueText;
    }
}
