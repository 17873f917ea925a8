namespace Benchmarks.Drawing;

using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using Raylib_cs;

/// <summary>
/// Counts every call of OpenGL. The library reaches each of its functions through a pointer that it exports; here all of them lead
/// through a few bytes of code that count first. Only on Linux with a processor of the x64 kind.
/// </summary>
internal static unsafe partial class GraphicsCalls
{
    private const int CODE_BYTES = 32, READ_WRITE_EXECUTE = 7, PRIVATE_ANONYMOUS = 0x22;

    private static readonly Dictionary<string, nint> s_counters = [];

    public static bool canCount => OperatingSystem.IsLinux() && RuntimeInformation.ProcessArchitecture == Architecture.X64;

    public static long count => s_counters.Values.Sum(static counter => *(long*)counter);

    /// <summary>So far, by function, the most frequent first.</summary>
    public static IEnumerable<(string name, long count)> byName =>
        s_counters.Select(static entry => (entry.Key, *(long*)entry.Value)).Where(static entry => entry.Item2 > 0).OrderByDescending(static entry => entry.Item2);

    /// <summary>To be called once there is a window.</summary>
    public static void Watch()
    {
        var file = Directory.GetFiles(AppContext.BaseDirectory, "libraylib.so", SearchOption.AllDirectories).First(static file => file.Contains("linux-x64") || !file.Contains("runtimes"));
        var library = NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null);
        var names = ExportedPointer().Matches(Encoding.Latin1.GetString(File.ReadAllBytes(file))).Select(static match => match.Value).Distinct().ToArray();
        var room = MapMemory(0, (nuint)(names.Length * (CODE_BYTES + sizeof(long))), READ_WRITE_EXECUTE, PRIVATE_ANONYMOUS, -1, 0);
        var counters = room + names.Length * CODE_BYTES;
        foreach (var name in names)
        {
            if (!NativeLibrary.TryGetExport(library, name, out var pointer) || *(nint*)pointer == 0)
                continue;
            Write((byte*)room, counters, *(nint*)pointer);
            *(nint*)pointer = room;
            s_counters[name["glad_".Length..]] = counters;
            room += CODE_BYTES;
            counters += sizeof(long);
        }
    }

    /// <summary>Adds one to a counter and jumps on; register 11 belongs to nobody between two functions.</summary>
    private static void Write(byte* code, nint counter, nint function)
    {
        ReadOnlySpan<byte> loadCounter = [0x49, 0xBB], increase = [0x49, 0xFF, 0x03], jump = [0x41, 0xFF, 0xE3];
        var at = new Span<byte>(code, CODE_BYTES);
        loadCounter.CopyTo(at);
        BitConverter.TryWriteBytes(at[2..], counter);
        increase.CopyTo(at[10..]);
        loadCounter.CopyTo(at[13..]);
        BitConverter.TryWriteBytes(at[15..], function);
        jump.CopyTo(at[23..]);
    }

    [GeneratedRegex("glad_gl[A-Z]\\w+")]
    private static partial Regex ExportedPointer();

    [LibraryImport("libc", EntryPoint = "mmap")]
    private static partial nint MapMemory(nint address, nuint length, int protection, int flags, int file, nint offset);
}
