namespace Kelvo.UI;

/// <summary>A panel that shows one web page at a time until the player closes it.</summary>
public sealed class WebviewManager : Component
{
    private enum State { Wait, Opening, Run, Closing }

    [Authored] private PreviousWebview m_WebviewFrame;
    [Authored] private UIAnimator m_CloseButton;
    [Authored] private Canvas m_Canvas;

    private readonly UIAnimatorManager m_buttons = new(1);
    private State m_State;

    public bool IsRunning => m_State != State.Wait;

    /// <summary>Opens a page. Ignored while another one is shown.</summary>
    /// <param name="i_SortingOrder">Of the panel while it is open; -1 keeps its own.</param>
    public void Setup(string i_URL, int i_SortingOrder = -1)
    {
        if (IsRunning)
            return;
        m_State = State.Opening;
        sceneObject.SetActive(true);
        m_CloseButton.sceneObject.GetInChildren<Text>().text = Words.CommonDialog_Ok.text;
        Run(UpdateCoroutine(i_URL, i_SortingOrder));
    }

    protected override void OnCreated()
    {
        m_buttons.Add(m_CloseButton, () =>
        {
            if (IsRunning)
                m_State = State.Closing;
        }, UIAnimator.ButtonType.Decide | UIAnimator.ButtonType.Cancel);
        m_buttons.BeginAt(0, m_CloseButton);
    }

    private async Flow UpdateCoroutine(string url, int sortingOrder)
    {
        using var cover = Controls.Cover(this, m_buttons, 0);
        var defaultOrder = m_Canvas.sortingOrder;
        if (sortingOrder != -1)
            m_Canvas.sortingOrder = sortingOrder;
        await m_WebviewFrame.OpenWebview(url);
        // The player may have closed the panel already.
        if (m_State == State.Opening)
            m_State = State.Run;
        await Step.While(() => m_State == State.Run);
        m_WebviewFrame.CloseWebview();
        sceneObject.SetActive(false);
        m_Canvas.sortingOrder = defaultOrder;
        m_State = State.Wait;
    }
}
