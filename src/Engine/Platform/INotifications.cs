namespace Engine.Platform;

/// <summary>Messages that the system shows to the player at a later time. At most one waits for each id.</summary>
public interface INotifications
{
    /// <summary>Whether the system lets the game show messages.</summary>
    bool isAllowed { get; }

    /// <summary>Takes the place of the message that waits under the same id.</summary>
    void Register(int id, string title, string text, TimeSpan delay);

    void Unregister(int id);
}

public sealed class MemoryNotifications : INotifications
{
    public readonly record struct Message(string title, string text, TimeSpan delay);

    public Dictionary<int, Message> waiting { get; } = [];
    public bool isAllowed { get; set; } = true;

    public void Register(int id, string title, string text, TimeSpan delay) => waiting[id] = new(title, text, delay);
    public void Unregister(int id) => waiting.Remove(id);
}
