namespace Kelvo.Battle.UI;

/// <summary>The waves of a stage in a row. Each fills while its enemies fall, and is ticked off when it is won.</summary>
public sealed class WaveProgress : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.In] = Crc32.Of("in"),
        [UIAnimation.Out] = Crc32.Of("out"),
    };

    /// <summary>Its children are the places for waves. The last wave takes the first of them.</summary>
    [Authored] private UIAnimator m_rootUIAnimator;

    private List<WaveProgressWindow> m_windows = [];

    public UIAnimator rootUIAnimator => m_rootUIAnimator;

    /// <summary>Waves beyond the places of the row are not shown.</summary>
    public async Flow Initialize(int waveNum)
    {
        m_rootUIAnimator.Initialize(s_states);
        m_rootUIAnimator.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
        await Step.nextFrame;
        m_windows = [];
        var root = m_rootUIAnimator.transform;
        for (var i = Math.Min(waveNum, root.children.Count) - 1; i >= 0; i--)
        {
            var window = root.Child(i).sceneObject;
            window.SetActive(true);
            m_windows.Add(window.Get<WaveProgressWindow>());
        }
        GetWindow(0)?.isCurrent = true;
    }

    public void Progress(int index, float progress) => GetWindow(index)?.Progress(progress);

    public void Finish(int index)
    {
        GetWindow(index)?.Finish();
        GetWindow(index + 1)?.isCurrent = true;
    }

    public WaveProgressWindow? GetWindow(int index) => (uint)index < (uint)m_windows.Count ? m_windows[index] : null;
}
