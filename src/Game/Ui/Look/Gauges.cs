namespace Kelvo.UI;

/// <summary>Gauges that grow while the player has to wait for them.</summary>
internal static class Gauges
{
    /// <summary>Any press brings it to its end: the player wants to go on.</summary>
    public static async Flow Grow(Component owner, float from, float to, float seconds, Action<float> step)
    {
        using var growing = Tweens.Value(owner, from, to, seconds, step);
        var began = Time.seenNow;
        await Step.UntilNextFrame(() => !growing.isRunning || Sight.idleSeconds < Time.seenNow - began);
        if (growing.isRunning)
            Sight.Spend();
        growing.Complete();
    }
}
