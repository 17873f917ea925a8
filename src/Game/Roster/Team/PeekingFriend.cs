namespace Kelvo.UI;

/// <summary>The first of the team looks over the edge of a window that has good news or a friendly question.</summary>
public sealed class PeekingFriend : Component
{
    private static readonly int s_rise = Crc32.Of("friend_rise");

    [Authored] private Image m_picture;

    protected override void OnEnabled()
    {
        var first = save.battleData.selectFormationData.GetFirstData();
        m_picture.sprite = first != null && save.characterStorage.GetData(first.storageIndex) is { } friend ? GlimbleDataManager.LoadIconSprite((MonsterNo)friend.monsterNo) : null;
        Get<Animator>().Play(s_rise);
    }
}
