namespace Engine;

using R3;

/// <summary>Event streams that follow the frames: <c>Observable.EveryUpdate(Frames.lateUpdate)</c>.</summary>
public static class Frames
{
    /// <summary>After the update hooks of the components. The default of all streams.</summary>
    public static FrameProvider update => s_update;

    /// <summary>After the late update hooks.</summary>
    public static FrameProvider lateUpdate => s_lateUpdate;

    private static readonly Phase s_update = new(static state => state.update);
    private static readonly Phase s_lateUpdate = new(static state => state.lateUpdate);

    internal static void Update() => s_update.Call();
    internal static void LateUpdate() => s_lateUpdate.Call();

    private sealed class State
    {
        public readonly List<IFrameRunnerWorkItem?> update = [];
        public readonly List<IFrameRunnerWorkItem?> lateUpdate = [];
    }

    /// <summary>Calls its items in the order in which they came; what comes during a call waits for the next one.</summary>
    /// <remarks>The library keeps one for the whole process, so the items are the session's.</remarks>
    private sealed class Phase(Func<State, List<IFrameRunnerWorkItem?>> find) : FrameProvider
    {
        private List<IFrameRunnerWorkItem?> items => find(Session.Get<State>());

        public override long GetFrameCount() => Time.frame;
        public override void Register(IFrameRunnerWorkItem callback) => items.Add(callback);

        public void Call()
        {
            var items = this.items;
            var count = items.Count;
            var hasEnded = false;
            for (var i = 0; i < count; i++)
            {
                var goesOn = false;
                try
                {
                    goesOn = items[i]!.MoveNext(Time.frame);
                }
                catch (Exception error)
                {
                    Log.Error(error, "An event stream of the frame");
                }
                if (goesOn)
                    continue;
                items[i] = null;
                hasEnded = true;
            }
            if (hasEnded)
                items.RemoveAll(static item => item == null);
        }
    }
}
