namespace Kelvo.Glimble;

/// <summary>Creatures as words in texts.</summary>
public static class FriendNames
{
    /// <summary>By the name that the player has given it.</summary>
    public static void RegisterNickName(this MessageManager messages, int buf_id, Parameter friend) => messages.RegisterNickName(buf_id, friend.name);

    public static void RegisterMonsterName(this MessageManager messages, int buf_id, Parameter friend) => messages.RegisterMonsterName(buf_id, friend.monsterNo);

    /// <summary>The text with a friend in its first place, by the name that the player has given it.</summary>
    public static string With(this Words words, Parameter friend)
    {
        messages.RegisterNickName(0, friend);
        return words.text;
    }
}
