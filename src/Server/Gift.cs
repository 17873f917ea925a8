namespace Server;

using Server.Keys;

/// <param name="supportIds">Whom it is for; none: everybody.</param>
public sealed record Gift(long id, GiftItem item, IReadOnlyList<string>? supportIds = null)
{
    internal bool IsFor(string supportId) => supportIds is not { Count: > 0 } || supportIds.Any(id => Base32.Read(id) == supportId);
}

/// <summary>What the game understands as a gift.</summary>
/// <param name="category">1 gift tickets, 2 ingredients, 3 cooking pots, 4 goods, 5 a visitor, 6 a skill stone.</param>
/// <param name="item">Which one.</param>
public sealed record GiftItem(int category, int item = 0, int count = 1);
