namespace Kelvo.Battle.UI;

using Engine;
using Kelvo.Battle.Drop;
using Kelvo.GameSystem;
using Kelvo.Message;
using Item = Kelvo.Item.Item;
using AnimationType = Kelvo.UI.UIAnimator.AnimationType;

/// <summary>An ingredient and how many of it.</summary>
public sealed class DropItem : DropCard
{
    private static readonly Dictionary<AnimationType, int> s_states = new()
    {
        [AnimationType.In] = Crc32.Of("result_get_zairyou_in"),
        [AnimationType.Out] = Crc32.Of("result_get_zairyou_out"),
    };

    [Authored] private Graphic m_graphic;
    [Authored] private Property m_property;

    private Item m_item;

    protected override IReadOnlyDictionary<AnimationType, int> states => s_states;
    protected override LotteryResultType resultType => Kelvo.Item.Utility.GetLotteryResultType(m_item, GameData.instance.itemDataSet);

    public async Flow Setup(Item item, int num, bool isSecretMode)
    {
        (m_item, m_isSecretMode) = (item, isSecretMode);
        m_property.valueText.text = Words.MiscSystem_ItemNum.With(num, 3);
        await GameData.instance.itemDataSet.LoadIconCoroutine(icon =>
        {
            if (icon != null)
                m_graphic.image.sprite = icon;
        }, item);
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
