namespace Engine.Platform;

public interface IClipboard
{
    /// <summary>Empty when the clipboard holds no text.</summary>
    string text { get; set; }
}

public sealed class MemoryClipboard : IClipboard
{
    public string text { get; set; } = "";
}
