namespace Kelvo.Effect;

/// <summary>
/// The pool of all visible effects. It builds them when they are first needed, lends them out again and again, and is emptied
/// when a scene goes.
/// </summary>
public sealed class EffectManager : SingletonMonoBehaviourBase<EffectManager>
{
    /// <summary>Room at the start, not a limit.</summary>
    public const int EFFECT_MAX = 128;

    private static readonly Predicate<EffectBase> s_isOver = IsOver;

    private readonly List<EffectBase> m_effects = new(EFFECT_MAX);
    private readonly List<EffectBase> m_updateList = new(EFFECT_MAX);
    private readonly EffectFactory m_factory = new();
    private bool m_isInitialized;

    public void Initialize()
    {
        if (m_isInitialized)
            return;
        m_isInitialized = true;
        Scenes.Keep(sceneObject);
    }

    /// <summary>
    /// Plays an effect in the world. One that deletes itself goes back when its animation or its life is over, any other when
    /// its user calls <see cref="Delete"/>. None if content lacks the effect.
    /// </summary>
    public EffectBase? Create(Types type, Vector3 pos, Quaternion rot, Transform? parent = null, bool isAutoDelete = true, float life = -1)
    {
        var effect = m_effects.Find(candidate => candidate.effectType == type && !candidate.isUse && candidate.IsAlive());
        if (effect == null)
        {
            effect = m_factory.Create(type);
            if (effect == null)
                return null;
            m_effects.Add(effect);
        }
        // An animation only starts on an active object.
        effect.sceneObject.SetActive(true);
        effect.Initialize(pos, rot, parent);
        effect.isAutoDelete = isAutoDelete;
        effect.isUse = true;
        effect.life = life;
        if (isAutoDelete && !m_updateList.Contains(effect))
            m_updateList.Add(effect);
        effect.transform.SetParent(parent);
        if (effect.data!.soundEventID != EventID.None)
            effect.data.soundEventID.Post();
        return effect;
    }

    public void Delete(EffectBase? effect)
    {
        if (!effect.IsAlive())
            return;
        effect.isUse = false;
        effect.isAutoDelete = false;
        effect.Terminate();
        effect.sceneObject.SetActive(false);
        effect.transform.SetParent(null);
    }

    /// <summary>Builds an effect before it is needed.</summary>
    public void PreCreate(Types type) => Store(m_factory.Create(type));

    public async Flow PreCreateAsync(Types type)
    {
        if (await m_factory.CreateAsync(type) is { } effect)
            Store(effect);
    }

    /// <summary>One after another.</summary>
    public async Flow PreCreateAsyncConcat(Types[] types)
    {
        foreach (var type in types)
            await PreCreateAsync(type);
    }

    /// <summary>All at once, when their bundles are open.</summary>
    public async Flow PreCreateAsyncWhenAll(Types[] types)
    {
        foreach (var bundle in EffectFactory.GetDependAssetBundlePath())
            await resources.LoadBundleAsyncWithCache(bundle, AssetBundleLoadType.Normal);
        await Step.All([.. types.Select(PreCreateAsync)]);
    }

    private void Store(EffectBase? effect)
    {
        if (effect == null)
            return;
        effect.sceneObject.SetActive(false);
        m_effects.Add(effect);
    }

    protected override void OnUpdate() => m_updateList.RemoveAll(s_isOver);

    private static bool IsOver(EffectBase effect)
    {
        // Taken back by its user meanwhile.
        if (!effect.IsAlive() || !effect.isAutoDelete)
            return true;
        if (effect.life > 0)
            effect.life = MathF.Max(effect.life - Time.delta, 0);
        if (effect.life != 0 && !effect.IsFinished())
            return false;
        instance.Delete(effect);
        return true;
    }

    /// <summary>Forgets all effects; those of the scene that has gone are dead already.</summary>
    public void Destroy()
    {
        foreach (var effect in m_effects)
            if (effect.IsAlive())
            {
                effect.Terminate();
                effect.Destroy();
                Destroy(effect.sceneObject);
            }
        m_effects.Clear();
        m_updateList.Clear();
    }
}
