namespace Engine;

using R3;

/// <summary>Event streams that follow the frames: <c>Observable.EveryUpdate(Frames.lateUpdate)</c>.</summary>
public static class Frames
{
    /// <summary>After the update hooks of the components. The default of all streams.</summary>
    public static FrameProvider update => s_update;

    /// <summary>After the late update hooks.</summary>
    public static FrameProvider lateUpdate => s_lateUpdate;

    private static readonly Phase s_update = new();
    private static readonly Phase s_lateUpdate = new();

    internal static void Update() => s_update.Call();
    internal static void LateUpdate() => s_lateUpdate.Call();

    internal static void Reset()
    {
        s_update.Clear();
        s_lateUpdate.Clear();
    }

    /// <summary>Calls its items in the order in which they came; what comes during a call waits for the next one.</summary>
    private sealed class Phase : FrameProvider
    {
        private readonly List<IFrameRunnerWorkItem?> m_items = [];

        public override long GetFrameCount() => Time.frame;
        public override void Register(IFrameRunnerWorkItem callback) => m_items.Add(callback);

        public void Call()
        {
            var count = m_items.Count;
            var hasEnded = false;
            for (var i = 0; i < count; i++)
            {
                var goesOn = false;
                try
                {
                    goesOn = m_items[i]!.MoveNext(Time.frame);
                }
                catch (Exception error)
                {
                    Log.Error(error, "An event stream of the frame");
                }
                if (goesOn)
                    continue;
                m_items[i] = null;
                hasEnded = true;
            }
            if (hasEnded)
                m_items.RemoveAll(static item => item == null);
        }

        public void Clear() => m_items.Clear();
    }
}
