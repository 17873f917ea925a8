/*
 * Holds scene objects in the order they were added and tells subscribers when the list changes.
 * The signals carry no object, so a listener reads targets again, and finds it already changed
 * because each signal follows the change.
 */
namespace Kelvo.Battle;

/// <summary>What the player's team walks toward: every enemy of the stage that is left.</summary>
public sealed class BattleProgressTarget
{
    private readonly List<SceneObject> m_targets = new(16);
    private readonly Subject<Unit> m_onAddTarget = new();
    private readonly Subject<Unit> m_onRemoveTarget = new();

    public IReadOnlyList<SceneObject> targets => m_targets;
    public Observable<Unit> onAddTarget => m_onAddTarget;
    public Observable<Unit> onRemoveTarget => m_onRemoveTarget;

    public void Add(SceneObject target, bool isSendEvent)
    {
        m_targets.Add(target);
        if (isSendEvent)
            m_onAddTarget.OnNext(Unit.Default);
    }

    /// <summary>
    /// Takes out the first match only; with isSendEvent the signal goes out even if nothing
    /// matched.
    /// </summary>
    public void Remove(SceneObject target, bool isSendEvent)
    {
        m_targets.Remove(target);
        if (isSendEvent)
            m_onRemoveTarget.OnNext(Unit.Default);
    }
}
