namespace Desktop.Platform;

using Engine.Platform;
using Raylib_cs;

internal sealed class WindowClipboard : IClipboard
{
    public string text
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }
}
