namespace Kelvo.Debug;

/// <summary>The ingredients of a save that is made for tests, and for looking at screens.</summary>
public sealed class DebugItemStorage : DataAsset
{
    public Entry[] items = [new()];

    public sealed class Entry
    {
        public Ingredient itemType;
        public short haveCount;
    }
}
