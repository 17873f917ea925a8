namespace Kelvo.Battle.UI;

/// <summary>Counts what has arrived in the bag. What still flies there is in the store already, but not here.</summary>
public sealed class BattleBag : Component
{
    private const int COUNT_MAX = 99999;

    private static readonly int s_itemState = Crc32.Of("bag_item");
    private static readonly int s_itemTrigger = Crc32.Of("ITEM");
    private static readonly int s_stoneState = Crc32.Of("bag_stone");
    private static readonly int s_stoneTrigger = Crc32.Of("STONE");

    [Authored] private Text m_itemCountText;
    [Authored] private Text m_stoneCountText;
    [Authored] private SceneObject m_itemRoot;
    [Authored] private SceneObject m_stoneRoot;

    private Animator m_animator;
    private int m_itemCount;
    private int m_StoneCount;

    /// <summary>Where ingredients fly to.</summary>
    public SceneObject itemRoot => m_itemRoot;

    /// <summary>Where stones fly to.</summary>
    public SceneObject stoneRoot => m_stoneRoot;

    public void Initialize()
    {
        m_animator = Get<Animator>();
        SetItemCount(0);
        SetStoneCount(0);
    }

    public void SetItemCount(int count) => Show(m_itemCountText, count);
    public void SetStoneCount(int count) => Show(m_stoneCountText, count);

    public void AddCountItem()
    {
        Bounce(s_itemState, s_itemTrigger);
        SetItemCount(m_itemCount = Math.Min(m_itemCount + 1, COUNT_MAX));
    }

    public void AddCountStone()
    {
        Bounce(s_stoneState, s_stoneTrigger);
        SetStoneCount(m_StoneCount = Math.Min(m_StoneCount + 1, COUNT_MAX));
    }

    public void SetCountByDropStore(DropStore dropStore)
    {
        SetItemCount(m_itemCount = Math.Clamp(dropStore.itemNum, 0, COUNT_MAX));
        SetStoneCount(m_StoneCount = Math.Clamp(dropStore.stoneNum, 0, COUNT_MAX));
    }

    private void Bounce(int state, int trigger)
    {
        if (!m_animator.IsMatchState(0, state))
            m_animator.SetTrigger(trigger);
    }

    private static void Show(Text text, int count)
    {
        text.text = Words.MiscSystem_ItemNum.With(count, 3);
    }
}
