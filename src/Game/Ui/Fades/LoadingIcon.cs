namespace Kelvo.UI;

/// <summary>Somebody walks in the corner as long as the player has to wait.</summary>
public sealed class LoadingIcon : SingletonMonoBehaviourBase<LoadingIcon>
{
    private static readonly int s_idle = Crc32.Of("loading_icon_idle");

    [Authored] private Animator m_animator;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!isInstance)
            return;
        keepOldInstance = true;
        Scenes.Keep(sceneObject);
        sceneObject.SetActive(false);
    }

    public void Play()
    {
        if (sceneObject.isActive)
            return;
        sceneObject.SetActive(true);
        m_animator.Play(s_idle, 0, 0);
    }

    public void Stop() => sceneObject.SetActive(false);
}
