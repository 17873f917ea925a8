namespace Kelvo.UI;

using Kelvo.Save.WorkSeq;

/// <summary>The buttons of a screen in layers, so that a whole group can be switched on and off at once.</summary>
public sealed class UIAnimatorManager
{
    private Layer[] m_layers = [];

    /// <summary>What each button's switch said before the pause; none while there is no pause.</summary>
    private List<(UIAnimator element, bool wasActive)>? m_beforePause;

    private sealed class Layer
    {
        public readonly List<UIAnimator> elements = [];

        /// <summary>Buttons of windows: they follow the lessons, but no switch and no pause touches them.</summary>
        public readonly List<UIAnimator> interruptOnly = [];
    }

    public UIAnimatorManager(int layerNum) => Initialize(layerNum);

    public void Initialize(int layerNum) => m_layers = [.. Enumerable.Range(0, layerNum).Select(static _ => new Layer())];

    /// <summary>Takes a button in; it answers from the next time its layer is switched on.</summary>
    public void Regist(int layer, UIAnimator? element)
    {
        if (Find(layer) is not { } found || element == null)
            return;
        found.elements.Add(element);
        element.IsActiveButtonBC = false;
    }

    public void RegistInterruptOnly(int layer, UIAnimator? element)
    {
        if (element != null)
            Find(layer)?.interruptOnly.Add(element);
    }

    public void UnRegist(int layer, UIAnimator element) => Find(layer)?.elements.Remove(element);
    public void UnRegistInterruptOnly(int layer, UIAnimator element) => Find(layer)?.interruptOnly.Remove(element);
    public void Clear(int layer) => Find(layer)?.elements.Clear();

    public void ClearAll()
    {
        foreach (var layer in m_layers)
            layer.elements.Clear();
    }

    /// <summary>Input and animations of a layer.</summary>
    public void Activate(int layer) => Switch(Find(layer), isActive: true, withAnimations: true);

    public void Deactivate(int layer) => Switch(Find(layer), isActive: false, withAnimations: true);

    /// <summary>Only the input of a layer.</summary>
    public void ActivateButton(int layer) => Switch(Find(layer), isActive: true, withAnimations: false);

    public void DeactivateButton(int layer) => Switch(Find(layer), isActive: false, withAnimations: false);

    /// <summary>Switches a layer on and all others off.</summary>
    public void ActivateWithBroadcast(int layer) => SwitchOnly(layer, withAnimations: true);

    public void ActivateButtonWithBroadcast(int layer) => SwitchOnly(layer, withAnimations: false);

    public void DeactivateAll()
    {
        foreach (var layer in m_layers)
            Switch(layer, isActive: false, withAnimations: true);
    }

    public void DeactivateButtonAll()
    {
        foreach (var layer in m_layers)
            Switch(layer, isActive: false, withAnimations: false);
    }

    /// <summary>Tells all buttons, those of windows too, that the lessons have come to another step.</summary>
    public void ChangeButtonInterruptBroadcast(TutorialSeq next)
    {
        foreach (var layer in m_layers)
        {
            foreach (var element in layer.elements)
                element.ChangeButtonInterruptState(next);
            foreach (var element in layer.interruptOnly)
                element.ChangeButtonInterruptState(next);
        }
    }

    /// <summary>Has no button answer until <see cref="ResumeButton"/> brings back what was. Pauses are not counted.</summary>
    public void PauseButton()
    {
        if (m_beforePause != null)
            return;
        m_beforePause = [];
        foreach (var layer in m_layers)
            foreach (var element in layer.elements)
                m_beforePause.Add((element, element.IsActiveButtonBC));
        DeactivateButtonAll();
    }

    public void ResumeButton()
    {
        foreach (var (element, wasActive) in m_beforePause ?? [])
            element.IsActiveButtonBC = wasActive;
        m_beforePause = null;
    }

    private Layer? Find(int layer) => layer >= 0 && layer < m_layers.Length ? m_layers[layer] : null;

    private void SwitchOnly(int wanted, bool withAnimations)
    {
        for (var layer = 0; layer < m_layers.Length; layer++)
            if (layer != wanted)
                Switch(m_layers[layer], isActive: false, withAnimations);
        Switch(Find(wanted), isActive: true, withAnimations);
    }

    private static void Switch(Layer? layer, bool isActive, bool withAnimations)
    {
        if (layer == null)
            return;
        foreach (var element in layer.elements)
        {
            element.IsActiveButtonBC = isActive;
            if (withAnimations)
                element.IsActive = isActive;
        }
    }
}
