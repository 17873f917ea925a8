namespace Kelvo.Network;

/// <summary>How a call has ended. The server sends the lower ones; those from 98000 up are the game's own.</summary>
public enum ResponseCode
{
    SUCCESS = 0,

    /// <summary>The player has taken the game along to another device.</summary>
    DEVICE_CHANGED = 1,
    MIGRATION_RUNNING = 3,
    MIGRATION_TIMEOUT = 4,

    /// <summary>The game is too old for the server.</summary>
    VERSION_ERROR = 5,

    /// <summary>From here on the same message is sent again before anybody hears of it.</summary>
    __BORDER_KNOWN_ERROR = 50000,
    INVALID_ARGUMENT = 50000,
    NOT_FOUND = 50001,
    INVALID_SERVER_LOGIC = 50002,

    __BORDER_UNKNOWN_ERROR = 90000,
    UNCACHED_EXCEPTION = 90000,
    FATAL_ERROR = 90001,

    __BORDER_HTTP_ERROR = 98000,
    HTTP_ERROR = 98000,

    __BORDER_CLIENT_ERROR = 99000,
    TIME_OUT = 99000,
    NETWORK_NOT_REACHABLE = 99001,
    CLIENT_EXCEPTION = 99002,

    /// <summary>The server has terms that this player has not agreed to. The game shows them when it starts.</summary>
    TERMS_UNREAD = 99003,

    /// <summary>The reply does not come from the server, or not whole.</summary>
    VERIFY_ERROR = 99004,
}
