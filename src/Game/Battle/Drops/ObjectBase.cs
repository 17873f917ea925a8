namespace Kelvo.Battle.Drop;

/// <summary>A thing that has dropped, as the player sees it on the screen. It is used again after its way.</summary>
public abstract class ObjectBase : KvMonoBehaviour
{
    public Group group { get; private set; }
    public int hash { get; private set; }
    public bool isUse { get; set; }

    /// <summary>Seconds that it waits in the air.</summary>
    public float delayTimeCount { get; set; }

    protected SceneObject dropTarget { get; private set; }

    /// <summary>Sends it on its way.</summary>
    /// <param name="position">In the world.</param>
    public virtual void Initialize(Group group, int hash, Vector3 position, Quaternion rotation, SceneObject dropTarget, BattleBag bag) =>
        (this.group, this.hash, this.dropTarget) = (group, hash, dropTarget);

    public abstract void Terminate();
    public abstract bool IsFinished();
}
