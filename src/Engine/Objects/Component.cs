namespace Engine;

using System.Collections.Concurrent;
using System.Reflection;

/// <summary>
/// A part of an object's behaviour. Hooks in order: created (inside the call that makes it, if the object is active, else at
/// its first activation), enabled, start (before anything else reaches it), update and late update, disabled, destroyed.
/// </summary>
public abstract class Component : EngineObject
{
    private List<IDisposable>? m_owned;
    private SceneObject? m_sceneObject;
    private bool m_isEnabled = true;

    private List<StepSequence>? m_sequences;

    internal ComponentStage stage;

    /// <summary>Whether the hooks of the frame reach it now.</summary>
    internal bool isListed;

    internal readonly ComponentHooks hooks;

    protected Component() => hooks = ComponentHooks.Of(GetType());

    public SceneObject sceneObject => m_sceneObject!;
    public Transform transform => m_sceneObject!.transform;

    public override string name
    {
        get => m_sceneObject?.name ?? GetType().Name;
        set => m_sceneObject!.name = value;
    }

    public bool isEnabled
    {
        get => m_isEnabled;
        set
        {
            if (m_isEnabled == value)
                return;
            m_isEnabled = value;
            if (m_sceneObject is { isActiveInHierarchy: true } && !isDestroyed)
                Activity.Refresh(this);
        }
    }

    /// <summary>Enabled and on an object that lives.</summary>
    public bool isActiveAndEnabled => m_isEnabled && !isDestroyed && m_sceneObject is { isActiveInHierarchy: true };

    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }
    protected internal virtual void OnStart() { }
    protected internal virtual void OnUpdate() { }
    protected internal virtual void OnLateUpdate() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }
    protected internal virtual void OnApplicationPaused(bool isPaused) { }
    protected internal virtual void OnApplicationQuitting() { }

    /// <summary>Disposes the thing when this component is destroyed.</summary>
    public T Own<T>(T disposable) where T : IDisposable
    {
        if (isDestroyed)
            disposable.Dispose();
        else
            (m_owned ??= []).Add(disposable);
        return disposable;
    }

    /// <summary>Starts a flow that ends with this component. It goes on while the object is switched off.</summary>
    public StepSequence Run(Flow flow) => StepRunner.Start(flow, this, endsWhenInactive: false);

    /// <summary>Starts a flow that ends for good when the object is destroyed or switched off.</summary>
    public StepSequence RunWhileActive(Flow flow) => StepRunner.Start(flow, this, endsWhenInactive: true);

    public T? Find<T>() where T : class => sceneObject.Find<T>();
    public T Get<T>() where T : class => sceneObject.Get<T>();

    internal void Attach(SceneObject owner) => m_sceneObject = owner;

    internal void Adopt(StepSequence sequence)
    {
        m_sequences ??= [];
        m_sequences.RemoveAll(static old => old.isDone);
        m_sequences.Add(sequence);
    }

    internal void EndSequences(bool onlyWhileActive)
    {
        for (var i = 0; m_sequences != null && i < m_sequences.Count; i++)
            if (!onlyWhileActive || m_sequences[i].endsWhenInactive)
                m_sequences[i].Dispose();
    }

    /// <summary>Forgets a thing that has ended before its owner.</summary>
    public void Disown(IDisposable disposable) => m_owned?.Remove(disposable);

    internal void DisposeOwned()
    {
        // Not the list itself: what is disposed may be disowned.
        foreach (var owned in m_owned?.ToArray() ?? [])
            Activity.Guard(owned, static owned => owned.Dispose(), this);
        m_owned = null;
    }
}

internal enum ComponentStage : byte { New, Created, Started, Destroyed }

/// <summary>Which of the frequent hooks a class really has, so that the others cost nothing.</summary>
internal sealed record ComponentHooks(bool update, bool lateUpdate)
{
    private static readonly ConcurrentDictionary<Type, ComponentHooks> s_byType = new();

    public static ComponentHooks Of(Type type) => s_byType.GetOrAdd(type, static t => new(Has(t, "OnUpdate"), Has(t, "OnLateUpdate")));

    private static bool Has(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
