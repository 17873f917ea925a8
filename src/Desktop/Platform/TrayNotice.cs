namespace Desktop.Platform;

using System.Runtime.InteropServices;
using System.Runtime.Versioning;

/// <summary>A notice beside the clock of Windows. It has a sign there, which goes when the next one comes or the game ends.</summary>
[SupportedOSPlatform("windows")]
internal static unsafe partial class TrayNotice
{
    private const int ADD = 0, DELETE = 2;
    private const uint HAS_SIGN = 2, HAS_TEXT = 0x10;
    private const nint PROGRAM_SIGN = 32512;

    [StructLayout(LayoutKind.Sequential)]
    private struct Notice
    {
        public uint size;
        public nint window;
        public uint id, parts, message;
        public nint sign;
        public fixed char tip[128];
        public uint state, stateMask;
        public fixed char text[256];
        public uint version;
        public fixed char title[64];
        public uint style;
        public Guid guid;
        public nint largeSign;
    }

    public static void Show(nint window, string title, string text)
    {
        var notice = new Notice { size = (uint)sizeof(Notice), window = window, id = 1, parts = HAS_SIGN | HAS_TEXT, sign = LoadIcon(0, PROGRAM_SIGN) };
        Copy(title, new(notice.title, 63));
        Copy(text, new(notice.text, 255));
        _ = Change(DELETE, &notice);
        _ = Change(ADD, &notice);
    }

    public static void Remove(nint window)
    {
        var notice = new Notice { size = (uint)sizeof(Notice), window = window, id = 1 };
        _ = Change(DELETE, &notice);
    }

    private static void Copy(string from, Span<char> to) => from.AsSpan(0, Math.Min(from.Length, to.Length)).CopyTo(to);

    [LibraryImport("shell32.dll", EntryPoint = "Shell_NotifyIconW")]
    private static partial int Change(int what, Notice* notice);

    [LibraryImport("user32.dll", EntryPoint = "LoadIconW")]
    private static partial nint LoadIcon(nint module, nint name);
}
