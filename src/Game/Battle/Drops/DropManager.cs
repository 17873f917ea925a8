namespace Kelvo.Battle.Drop;

using System.Numerics;
using Item = Kelvo.Item.Item;

/// <summary>Brings what enemies leave behind into the bag.</summary>
public sealed class DropManager : SingletonMonoBehaviourBase<DropManager>
{
    /// <param name="fixItem">In place of drawn items, unless it is invalid.</param>
    public void StartDropCoroutine(List<Group> drops, Vector3 position, int seed, Item fixItem, bool isLastDrop) { }

    /// <summary>All that has dropped so far is in the store.</summary>
    public bool IsFinishedDropLottery() => true;

    /// <summary>All that has dropped so far is to be seen.</summary>
    public bool IsFinishedDropCoroutine() => true;
}
