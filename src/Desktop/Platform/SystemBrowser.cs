namespace Desktop.Platform;

using System.ComponentModel;
using System.Diagnostics;
using Engine;
using Engine.Platform;

internal sealed class SystemBrowser : IBrowser
{
    public bool Open(string address)
    {
        if (!WebAddress.IsPage(address))
            return false;
        try
        {
            Process.Start(new ProcessStartInfo(address) { UseShellExecute = true })?.Dispose();
            return true;
        }
        catch (Exception error) when (error is Win32Exception or FileNotFoundException)
        {
            Log.Warning($"No browser opens {address}: {error.Message}");
            return false;
        }
    }
}
