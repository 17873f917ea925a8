namespace Kelvo.UI;

/// <summary>The buttons of a screen in layers, so that a whole group can be switched on and off at once.</summary>
public sealed class UIAnimatorManager
{
    /// <summary>So long may somebody be at work before the buttons change: they must not flicker whenever a stone is put down or a menu opens.</summary>
    private const float SHORT_SECONDS = 0.75f;

    /// <summary>Between the curtain and the player's turn, if nothing else is shown before that.</summary>
    private const float HANDOVER_SECONDS = 0.04f;

    private const float FADE_SECONDS = 0.1f;

    private Layer[] m_layers = [];

    private readonly UIAnimatorManagerAccessor.RegistType m_life;
    private bool m_isListed;
    private bool m_isPaused;

    /// <summary>Where a layer lies among the holds, and whether it is switched on.</summary>
    internal readonly record struct Place(int height, Component? opener, bool isOn);

    private sealed class Layer(UIAnimatorManager owner) : IButtonGround
    {
        public readonly List<UIAnimator> elements = [];

        public Place place = new(Controls.height, null, false);

        public bool isCovered => owner.m_isPaused || Controls.Covers(place.height, place.opener);
        public bool isAnswering => place.isOn && !isCovered;
        public Component? opener => place.opener;

        /// <summary>Where all layers are off the screen only pauses.</summary>
        public int opening => place.isOn || !Array.Exists(owner.m_layers, static layer => layer.place.isOn) ? place.height + 1 : 0;

        public SceneObject? first => findFirst?.Invoke();
        public Func<SceneObject?>? findFirst;

        /// <summary>Buttons of windows: they follow the lessons, but no switch and no pause touches them.</summary>
        public readonly List<UIAnimator> interruptOnly = [];

        /// <summary>For how long somebody has been at work on the buttons.</summary>
        private float m_waited;

        private float m_paleness;

        private bool isSeen => elements.Exists(static element => element.IsAlive() && element.sceneObject.isActiveInHierarchy);

        public void ShowWaiting(bool isArriving, bool isVeiled)
        {
            var work = Controls.FindWork(place.height, opener);
            if (work != null && !isArriving && (isVeiled || Controls.FindCover(place.height) != null))
                return;
            m_waited = work == null || !isSeen ? 0
                : work.isLong ? SHORT_SECONDS
                : isArriving ? SHORT_SECONDS - HANDOVER_SECONDS
                : m_waited + Time.unscaledDelta;
            var goal = m_waited >= SHORT_SECONDS ? 1 : 0;
            if (goal == 0 && m_paleness == 0)
                return;
            var step = isArriving ? 1 : Time.unscaledDelta / FADE_SECONDS;
            m_paleness = Math.Clamp(goal, m_paleness - step, m_paleness + step);
            foreach (var element in elements)
                if (element.ground == this && element.IsAlive())
                    element.ShowWaiting(m_paleness);
        }
    }

    /// <param name="life">Whether it goes with its scene.</param>
    public UIAnimatorManager(int layerNum, UIAnimatorManagerAccessor.RegistType life = UIAnimatorManagerAccessor.RegistType.Dynamic)
    {
        m_life = life;
        Initialize(layerNum);
    }

    public void Initialize(int layerNum) => m_layers = [.. Enumerable.Range(0, layerNum).Select(_ => new Layer(this))];

    /// <summary>Makes an element a button of this screen: it shows what is done to it, calls when it is tapped, and answers with its layer.</summary>
    /// <param name="key">What on pad and keyboard presses it, too.</param>
    /// <param name="states">For one that also does something else, such as coming and going by itself.</param>
    public void Add(UIAnimator button, Action submitted, UIAnimator.ButtonType key = UIAnimator.ButtonType.None, int layer = 0, IReadOnlyDictionary<UIAnimation, int>? states = null)
    {
        button.Initialize(states ?? ButtonStates.general, buttonType: key);
        button.RegistButtonAnimation();
        button.OnSubmit.Subscribe(_ => submitted()).AddTo(button);
        Regist(layer, button);
    }

    /// <summary>The button that leads back: the key for it presses it, too, and it sounds like it.</summary>
    public void AddExit(UIAnimator button, Action exit, int layer = 0, IReadOnlyDictionary<UIAnimation, int>? states = null)
    {
        button.SetSoundEventID(EventID.Play_SE_SYS_MENU_BACK);
        Add(button, exit, UIAnimator.ButtonType.Cancel, layer, states);
    }

    /// <summary>Says where the hand of pad and keys begins when a layer opens, and goes on when what it lies on has gone.</summary>
    /// <param name="parts">Buttons, or parts of the screen that have some: the first button of the first part that has one now.</param>
    public void BeginAt(int layer, params Component[] parts) => BeginAt(layer, () => parts.Select(Pressables.FindFirst).FirstOrDefault(static button => button != null));

    public void BeginAt(int layer, Func<SceneObject?> find) => Find(layer)?.findFirst = find;

    /// <summary>The uppermost layer that answers and says where to begin.</summary>
    internal IButtonGround? FindLeading()
    {
        Layer? top = null;
        foreach (var layer in m_layers)
            if (layer is { findFirst: not null, isAnswering: true } && !(layer.opening <= top?.opening))
                top = layer;
        return top;
    }

    /// <summary>
    /// Once a frame: buttons that wait for somebody at work look pale until they answer. Those under a window stay as they are.
    /// </summary>
    /// <param name="isArriving">The curtain is about to open: most screens answer as soon as it has.</param>
    /// <param name="isVeiled">Something catches all taps.</param>
    internal void ShowWaiting(bool isArriving, bool isVeiled)
    {
        foreach (var layer in m_layers)
            layer.ShowWaiting(isArriving, isVeiled);
    }

    /// <summary>Takes a button in that is set up already; it answers from the next time its layer is switched on.</summary>
    public void Regist(int layer, UIAnimator? element)
    {
        if (Find(layer) is not { } found || element == null)
            return;
        if (!m_isListed && UIAnimatorManagerAccessor.instance is { } all)
        {
            m_isListed = true;
            all.Regist(this, m_life);
        }
        found.elements.Add(element);
        element.ground = found;
        element.IsActiveButtonBC = false;
    }

    /// <summary>What icons stand on that answer together with the buttons of a layer.</summary>
    internal IButtonGround? GetGround(int layer) => Find(layer);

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

    /// <summary>Has no button answer until <see cref="ResumeButton"/>. What is switched meanwhile holds from then on. Not counted: use <see cref="Controls"/>.</summary>
    public void PauseButton() => m_isPaused = true;

    public void ResumeButton() => m_isPaused = false;

    /// <summary>A layer comes to lie above all holds but younger ones, and answers.</summary>
    /// <returns>What <see cref="Lower"/> needs to know.</returns>
    internal Place Raise(int layer, int height, Component opener)
    {
        var before = Find(layer)?.place ?? default;
        Find(layer)?.place = new(height, opener, true);
        Activate(layer);
        return before;
    }

    internal void Lower(int layer, Place before)
    {
        if (!before.isOn)
            DeactivateButton(layer);
        Find(layer)?.place = before;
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
        layer.place = layer.place with { isOn = isActive };
        foreach (var element in layer.elements)
        {
            element.IsActiveButtonBC = isActive;
            if (withAnimations)
                element.IsActive = isActive;
        }
    }
}
