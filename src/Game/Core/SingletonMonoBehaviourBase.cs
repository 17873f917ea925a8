namespace Kelvo;

/// <summary>
/// A component of which one is in charge: a resident service or the manager of a scene. Who overrides the created hook calls
/// this one first and goes on only if it <see cref="isInstance"/>.
/// </summary>
public abstract class SingletonMonoBehaviourBase<T> : Component where T : SingletonMonoBehaviourBase<T>
{
    private sealed class State
    {
        public T instance = null!;
        public bool keepsOld;
    }

    /// <summary>None before the first one is created and after the last one is destroyed: then <c>IsAlive()</c> says false.</summary>
    public static T instance { get => Session.Get<State>().instance; private set => Session.Get<State>().instance = value; }

    /// <summary>Later copies give way to the first instead of replacing it.</summary>
    protected static bool keepOldInstance { get => Session.Get<State>().keepsOld; set => Session.Get<State>().keepsOld = value; }

    protected bool isInstance => ReferenceEquals(instance, this);

    protected override void OnCreated()
    {
        if (isInstance)
            return;
        if (instance.IsAlive())
        {
            if (keepOldInstance)
            {
                Destroy(sceneObject);
                return;
            }
            Log.Error($"シングルトンが二重に生成されたため、古いほうを破棄します (GameObeject : {sceneObject.name} ): there are two {typeof(T).Name}, so the older one goes.");
            Destroy(instance);
        }
        instance = (T)this;
    }

    protected override void OnDestroyed()
    {
        if (isInstance)
            instance = null!;
    }
}
