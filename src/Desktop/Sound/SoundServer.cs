namespace Desktop.Sound;

using System.Runtime.InteropServices;

/// <summary>
/// On Linux a server lies between program and device. When it ends, the thread with which the sound library waits for it does not
/// notice, and whoever closes the device would wait for that thread for ever. A signal wakes it.
/// </summary>
internal static partial class SoundServer
{
    private const string THREAD = "Sound device";
    private const int SIGCONT = 18;
    private static readonly nint s_signalThread = RuntimeInformation.ProcessArchitecture == Architecture.Arm64 ? 131 : 234;
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(1);

    public static Task<SpeakerOutput?> Join() => Task.Factory.StartNew(static () =>
    {
        Thread.CurrentThread.Name = THREAD; // the library's thread inherits it
        return SpeakerOutput.TryOpen();
    }, TaskCreationOptions.LongRunning);

    public static async Task Leave(SpeakerOutput speaker)
    {
        var leaving = Task.Factory.StartNew(speaker.Dispose, TaskCreationOptions.LongRunning);
        while (await Task.WhenAny(leaving, Task.Delay(s_patience)) != leaving && OperatingSystem.IsLinux())
            foreach (var thread in Directory.GetDirectories("/proc/self/task"))
                if (NameOf(thread) == THREAD)
                    _ = Call(s_signalThread, Environment.ProcessId, int.Parse(Path.GetFileName(thread)), SIGCONT);
        await leaving;
    }

    private static string NameOf(string thread)
    {
        try
        {
            return File.ReadAllText(Path.Combine(thread, "comm")).Trim();
        }
        catch (IOException)
        {
            return ""; // it has just ended
        }
    }

    [LibraryImport("libc", EntryPoint = "syscall")]
    private static partial nint Call(nint number, nint process, nint thread, nint signal);
}
