namespace Kelvo.Network;

/// <summary>What the server inside the game knows from the start.</summary>
public sealed class GameServerData : DataAsset
{
    public RejectedNames[] rejectedNames = [];

    /// <summary>For every player, once.</summary>
    public Gift[] gifts = [];

    /// <summary>"word" rejects a name that is the same, "*word*" all that contain it, whatever the case.</summary>
    public sealed class RejectedNames
    {
        public Language language;
        public string[] words = [];
    }

    public sealed class Gift
    {
        public long id;
        public int category; // 1 gift tickets, 2 ingredients, 3 cooking pots, 4 goods, 5 a visitor, 6 a skill stone
        public int item;
        public int count = 1;
    }
}
