namespace Kelvo.Debug;

using Engine;
using Item = Kelvo.Item.Item;

/// <summary>The ingredients of a save that is made for tests, and for looking at screens.</summary>
public sealed class DebugItemStorage : DataAsset
{
    public Entry[] items = [new()];

    public sealed class Entry
    {
        public Item itemType;
        public short haveCount;
    }
}
