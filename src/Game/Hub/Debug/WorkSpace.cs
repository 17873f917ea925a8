namespace Kelvo.Debug;

/// <summary>Remembers notes for as long as the game runs: what a test or a tool has found out in one scene and needs in another.</summary>
public sealed class WorkSpace : SingletonMonoBehaviourBase<WorkSpace>
{
    public List<Entry> values { get; } = new(1);

    public sealed class Entry
    {
        public string key = "";
        public string value = "";
    }
}
