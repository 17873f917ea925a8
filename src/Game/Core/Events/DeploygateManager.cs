namespace Kelvo;

/// <summary>Writes what testers want to know into the game's log, and nowhere else. Silent until the host asks for it.</summary>
public static class DeploygateManager
{
    private sealed class State
    {
        public bool isInitialized;
    }

    public enum ELogLevel { Info, Debug, Warn, Error }

    public static void Initialize()
    {
        Log.Info("DeploygateManager::Initialize()");
        Session.Get<State>().isInitialized = true;
    }

    public static void SendLog(string message) => SendLog(ELogLevel.Info, message);

    public static void SendLog(ELogLevel level, string message)
    {
        if (!Session.Get<State>().isInitialized)
            return;
        switch (level)
        {
            case ELogLevel.Info or ELogLevel.Debug:
                Log.Info(message);
                break;
            case ELogLevel.Warn:
                Log.Warning(message);
                break;
            case ELogLevel.Error:
                Log.Error(message);
                break;
        }
    }
}
