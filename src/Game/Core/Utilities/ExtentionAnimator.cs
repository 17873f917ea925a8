using System.Diagnostics.CodeAnalysis;

/// <summary>Ways to ask whether an animation is over. One that is missing or switched off is: nobody waits for it in vain.</summary>
public static class ExtentionAnimator
{
    /// <summary>The layer's state has run to its end; a loop never has.</summary>
    public static bool IsFinished(this Animator? animator, int layerIndex) =>
        !IsRunning(animator) || animator.GetState(layerIndex) is { loop: false, normalizedTime: >= 1 };

    /// <summary>The named state has run to its end, or loops, or another one has taken its place.</summary>
    public static bool IsFinished(this Animator? animator, int layerIndex, int shortNameHash) =>
        !IsRunning(animator) || animator.GetState(layerIndex) is var state && (state.shortNameHash != shortNameHash || state.loop || state.normalizedTime >= 1);

    /// <summary>Only when the named state itself is current and has run to its end.</summary>
    public static bool IsFinished_Legacy(this Animator? animator, int layerIndex, int shortNameHash) =>
        !IsRunning(animator) || animator.GetState(layerIndex) is { loop: false, normalizedTime: >= 1 } state && state.shortNameHash == shortNameHash;

    public static async Flow PlayCoroutine(this Animator animator, int layerIndex, int shortNameHash, Action? onFinish)
    {
        animator.Play(shortNameHash, layerIndex);
        await Step.UntilNextFrame(() => animator.IsFinished(layerIndex, shortNameHash));
        onFinish?.Invoke();
    }

    /// <summary>The rounds that the state has completed.</summary>
    public static int GetLoopCount(this Animator animator, int layerIndex) => (int)animator.GetState(layerIndex).normalizedTime;

    public static bool IsMatchState(this Animator animator, int layerIndex, int shortNameHash) => animator.GetState(layerIndex).shortNameHash == shortNameHash;

    public static void SetTime(this Animator? animator, int layerIndex, int shortNameHash, float normalizedTime)
    {
        if (IsRunning(animator))
            animator.Play(shortNameHash, layerIndex, normalizedTime);
    }

    private static bool IsRunning([NotNullWhen(true)] Animator? animator) => animator is { isActiveAndEnabled: true };
}
