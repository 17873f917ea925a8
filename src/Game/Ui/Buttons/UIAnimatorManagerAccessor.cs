namespace Kelvo.UI;

/// <summary>All registries of buttons that live, so that a window can have every other button keep quiet.</summary>
public sealed class UIAnimatorManagerAccessor : SingletonMonoBehaviourBase<UIAnimatorManagerAccessor>
{
    public enum RegistType
    {
        /// <summary>Goes with its scene.</summary>
        Dynamic,

        /// <summary>Stays for the whole run.</summary>
        Static,
    }

    private readonly List<UIAnimatorManager> m_listDynamic = new(4);
    private readonly List<UIAnimatorManager> m_listStatic = new(4);
    private bool m_isInitialized;

    public void Initialize()
    {
        if (m_isInitialized)
            return;
        m_isInitialized = true;
        Scenes.Keep(sceneObject);
        SceneChanger.leaving.Subscribe(_ => ClearDynamic()).AddTo(this);
    }

    protected override void OnUpdate()
    {
        Controls.Watch();
        if (FadeManager.instance is { isClosing: true })
            return;
        var isArriving = FadeManager.instance is { isOpen: false };
        var isVeiled = TapBackgroundManager.instance?.IsRunning() == true || TapBackgroundTransparent.instance is { isCatching: true };
        foreach (var manager in m_listDynamic)
            manager.ShowWaiting(isArriving, isVeiled);
        foreach (var manager in m_listStatic)
            manager.ShowWaiting(isArriving, isVeiled);
    }

    public void Regist(UIAnimatorManager manager, RegistType type) => GetList(type).Add(manager);
    public List<UIAnimatorManager> GetList(RegistType type) => type == RegistType.Static ? m_listStatic : m_listDynamic;

    /// <summary>The uppermost of all layers that answer and say where the hand of pad and keys begins.</summary>
    internal IButtonGround? FindLeading()
    {
        IButtonGround? top = null;
        foreach (var manager in m_listDynamic)
            Compare(manager);
        foreach (var manager in m_listStatic)
            Compare(manager);
        return top;

        void Compare(UIAnimatorManager manager)
        {
            if (manager.FindLeading() is { } found && !(found.opening <= top?.opening))
                top = found;
        }
    }

    public void ClearDynamic() => m_listDynamic.Clear();

    /// <summary>Until <see cref="ResumeButtonAll"/>, whoever else pauses or resumes. A hold of <see cref="Controls"/> counts who is at work.</summary>
    public void PauseButtonAll()
    {
        foreach (var manager in m_listDynamic)
            manager.PauseButton();
        foreach (var manager in m_listStatic)
            manager.PauseButton();
    }

    public void ResumeButtonAll()
    {
        foreach (var manager in m_listDynamic)
            manager.ResumeButton();
        foreach (var manager in m_listStatic)
            manager.ResumeButton();
    }
}
