namespace Engine;

public enum AnimatorUpdateMode { Normal, AnimatePhysics, UnscaledTime }

/// <summary>What a layer is doing. The normalized time runs on past 1 and counts the rounds of a loop.</summary>
public readonly record struct AnimatorStateInfo(int shortNameHash, float normalizedTime, bool loop, float length);

/// <summary>
/// Runs the states of a controller on an object. <see cref="Play"/> switches at once; the pose follows in the animator pass of
/// the frame. Switching the object off and on returns it to its default state.
/// </summary>
public sealed class Animator : Component
{
    /// <summary>How long a state lasts that content lacks, so that whoever waits for it goes on.</summary>
    public const float MISSING_STATE_SECONDS = 0.2f;

    [Authored] private AnimatorController? m_controller;
    [Authored] private AnimatorUpdateMode m_updateMode;
    [Authored] private float m_speed = 1;

    private Layer[] m_layers = [new()];
    private float[] m_values = [];
    private object[] m_memory = [];

    private sealed class Layer
    {
        public AnimatorLayer? data;
        public AnimatorState? state;
        public int stateId;
        public float seconds;
        public float length;
        public bool isLooping;

        /// <summary>What was broken off since the last pass.</summary>
        public UiClip? left;

        /// <summary>Set anew since the last pass: its first pass shows the beginning.</summary>
        public bool isFresh;

        // Sums of frame times miss a round number by a hair.
        public float normalizedTime => length <= 0 ? 1 : MathF.Abs(seconds - length) < 1e-4f ? 1 : seconds / length;
    }

    public AnimatorController? controller
    {
        get => m_controller;
        set
        {
            m_controller = value;
            Rebind();
        }
    }

    public AnimatorUpdateMode updateMode { get => m_updateMode; set => m_updateMode = value; }
    public float speed { get => m_speed; set => m_speed = value; }

    protected internal override void OnEnabled()
    {
        Session.Get<Animators>().Add(this);
        Rebind();
    }

    protected internal override void OnDisabled() => Session.Get<Animators>().Remove(this);

    /// <summary>Back to the default states and parameters.</summary>
    public void Rebind()
    {
        var layers = m_controller?.layers;
        if (m_layers.Length != (layers?.Length ?? 1))
            m_layers = [.. Enumerable.Range(0, layers?.Length ?? 1).Select(static _ => new Layer())];
        for (var i = 0; i < m_layers.Length; i++)
        {
            // Switched off before it was seen, the last motion would leave everything as the one before had it.
            if (m_layers[i].isFresh)
                m_layers[i].left = m_layers[i].state?.motion as UiClip;
            m_layers[i].data = layers?[i];
            Enter(m_layers[i], layers?[i].states is [var first, ..] ? first : null, 0, 0);
        }
        var parameters = m_controller?.parameters ?? [];
        if (m_values.Length != parameters.Length)
            m_values = new float[parameters.Length];
        for (var i = 0; i < parameters.Length; i++)
            m_values[i] = parameters[i].value;
        if (isActiveAndEnabled)
            Pose();
    }

    /// <summary>
    /// Switches a layer to a state. Without a time, a state that is current already goes on. Ignored while the animator is
    /// inactive, and for state 0.
    /// </summary>
    public void Play(int stateId, int layer = 0, float? normalizedTime = null)
    {
        if (stateId == 0 || !isActiveAndEnabled || layer < 0 || layer >= m_layers.Length)
            return;
        var target = m_layers[layer];
        if (normalizedTime == null && target.stateId == stateId)
            return;
        var state = target.data?.Find(stateId);
        if (state == null)
            m_controller?.Report(stateId, "state");
        Enter(target, state, stateId, normalizedTime ?? 0);
    }

    public AnimatorStateInfo GetState(int layer = 0)
    {
        if (layer < 0 || layer >= m_layers.Length)
            return default;
        var current = m_layers[layer];
        return new(current.stateId, current.normalizedTime, current.isLooping, current.length);
    }

    /// <summary>Stays set until a transition uses it or it is reset.</summary>
    public void SetTrigger(int id) => Set(id, 1);

    public void ResetTrigger(int id) => Set(id, 0);
    public void SetBool(int id, bool value) => Set(id, value ? 1 : 0);
    public void SetFloat(int id, float value) => Set(id, value);
    public float GetFloat(int id) => IndexOf(id) is >= 0 and var index ? m_values[index] : 0;

    /// <summary>What one motion keeps for this object.</summary>
    public T Remember<T>(Motion motion, Func<Animator, T> create) where T : class
    {
        var kept = Remember(static _ => new Dictionary<Motion, T>());
        if (!kept.TryGetValue(motion, out var found))
            kept[motion] = found = create(this);
        return found;
    }

    /// <summary>What motions keep for this object, such as the children they move: one of a kind, shared by all of them.</summary>
    public T Remember<T>(Func<Animator, T> create) where T : class
    {
        foreach (var kept in m_memory)
            if (kept is T found)
                return found;
        var created = create(this);
        m_memory = [.. m_memory, created];
        return created;
    }

    internal void Advance()
    {
        var delta = m_speed * (m_updateMode == AnimatorUpdateMode.UnscaledTime ? Time.unscaledDelta : Time.delta);
        foreach (var layer in m_layers)
        {
            Follow(layer);
            if (layer.isFresh)
                layer.isFresh = false;
            else
                layer.seconds += delta * SpeedOf(layer.state);
        }
        Pose();
    }

    /// <summary>Takes a transition whose conditions hold. An ended state has been current for one whole pass by then.</summary>
    private void Follow(Layer layer)
    {
        if (layer.data == null)
            return;
        var next = Find(layer.data.anyState, layer) ?? (layer.state == null ? null : Find(layer.state.transitions, layer));
        if (next == null)
            return;
        foreach (var condition in next.conditions)
            if (IndexOf(condition.hash) is >= 0 and var index && m_controller!.parameters[index].kind == AnimatorParameterKind.Trigger)
                m_values[index] = 0;
        Enter(layer, layer.data.Find(next.toHash), next.toHash, 0);
    }

    private AnimatorTransition? Find(AnimatorTransition[] transitions, Layer layer)
    {
        foreach (var transition in transitions)
            if ((!transition.atEnd || !layer.isLooping && layer.normalizedTime >= 1) && Holds(transition.conditions))
                return transition;
        return null;
    }

    private bool Holds(AnimatorCondition[] conditions)
    {
        foreach (var condition in conditions)
        {
            var value = GetFloat(condition.hash);
            var holds = condition.test switch
            {
                AnimatorTest.IsSet => value != 0,
                AnimatorTest.IsNotSet => value == 0,
                AnimatorTest.Above => value > condition.value,
                _ => value < condition.value,
            };
            if (!holds)
                return false;
        }
        return true;
    }

    private static void Enter(Layer layer, AnimatorState? state, int stateId, float normalizedTime)
    {
        if (!layer.isFresh && (layer.isLooping || layer.normalizedTime < 1 || layer.seconds < layer.state?.motion?.restsAt))
            layer.left = layer.state?.motion as UiClip;
        layer.state = state;
        layer.stateId = state?.hash ?? stateId;
        layer.length = state?.duration ?? MISSING_STATE_SECONDS;
        layer.isLooping = state?.repeats ?? false;
        layer.seconds = normalizedTime < 1 ? normalizedTime * layer.length : normalizedTime * (state?.motion?.restsAt ?? layer.length);
        layer.isFresh = true;
    }

    private void Pose()
    {
        foreach (var layer in m_layers)
        {
            layer.left?.Finish(this, layer.state?.motion);
            layer.left = null;
            if (layer.state?.motion is not { } motion)
                continue;
            var seconds = layer.isLooping && layer.length > 0 ? layer.seconds - MathF.Floor(layer.seconds / layer.length) * layer.length : Math.Clamp(layer.seconds, 0, motion.restsAt);
            motion.Apply(this, seconds);
        }
    }

    private float SpeedOf(AnimatorState? state) =>
        state == null ? 1 : state.speedParameter.Length == 0 ? state.speed : state.speed * GetFloat(state.speedParameterId);

    private void Set(int id, float value)
    {
        if (IndexOf(id) is >= 0 and var index)
            m_values[index] = value;
    }

    private int IndexOf(int id)
    {
        var parameters = m_controller?.parameters;
        for (var i = 0; i < m_values.Length; i++)
            if (parameters![i].hash == id)
                return i;
        if (id != 0)
            m_controller?.Report(id, "parameter");
        return -1;
    }
}

/// <summary>All animators that live, in the order in which they came.</summary>
internal sealed class Animators
{
    private readonly List<Animator?> m_active = [];

    public void Add(Animator animator) => m_active.Add(animator);

    public void Remove(Animator animator)
    {
        var index = m_active.IndexOf(animator);
        if (index >= 0)
            m_active[index] = null;
    }

    public void Advance()
    {
        var count = m_active.Count;
        var hasLeft = false;
        for (var i = 0; i < count; i++)
        {
            if (m_active[i] is { } animator)
                Activity.Guard(animator, static a => a.Advance(), animator);
            else
                hasLeft = true;
        }
        if (hasLeft)
            m_active.RemoveAll(static animator => animator == null);
    }
}
