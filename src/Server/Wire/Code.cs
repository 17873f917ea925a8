namespace Server.Wire;

/// <summary>What a reply says first.</summary>
internal enum Code
{
    Done = 0,

    /// <summary>The game has moved to another device.</summary>
    GameMoved = 1,
    TransferRunning = 3,
    TransferOver = 4,
    GameTooOld = 5,

    /// <summary>From here on games send the same again before they tell the player.</summary>
    Malformed = 50000,
    Failed = 90000,
}
