namespace Kelvo.Input;

/// <summary>
/// The screens and windows that lie over each other, as far as they say where the hand of pad and keys begins, and what it was on when
/// each of them opened.
/// </summary>
internal sealed class OpenScreens
{
    private readonly List<(IButtonGround ground, int opening, PadTarget before)> m_all = [];

    /// <summary>The uppermost one that answers.</summary>
    public IButtonGround? top { get; private set; }

    /// <summary>To be called once a frame.</summary>
    /// <param name="goal">What the hand is on.</param>
    /// <param name="isNew">Another one has opened.</param>
    /// <returns>What the hand was on before the one opened that has closed now, if that is still there.</returns>
    public PadTarget? Refresh(PadTarget goal, out bool isNew)
    {
        PadTarget? before = null;
        for (; m_all is [.., var last] && last.ground.opening != last.opening; m_all.RemoveAt(m_all.Count - 1))
            before = last.before.isThere ? last.before : before;
        top = GeneralDialog.answering ?? UIAnimatorManagerAccessor.instance?.FindLeading();
        isNew = top != null && !Contains(top);
        if (isNew)
            m_all.Add((top!, top!.opening, before ?? goal));
        return before;
    }

    private bool Contains(IButtonGround ground)
    {
        foreach (var screen in m_all)
            if (screen.ground == ground && screen.opening == ground.opening)
                return true;
        return false;
    }

    /// <summary>They have gone with their scene.</summary>
    public void Forget() => m_all.Clear();
}
