namespace Kelvo.Battle;

/// <summary>An object's entry on the blackboard: it is there from the construction until <see cref="Destroy"/>.</summary>
public sealed class ObjectComponent
{
    public ObjectComponent(SceneObject owner, AIStatus status, float radius)
    {
        data = new(owner, status, radius);
        Blackboard.instance.RegistObjectData(owner.id, data);
    }

    public BlackboardObjectData data { get; }

    public static void Destroy(SceneObject owner)
    {
        // At the end of a battle the blackboard may go first.
        if (Blackboard.instance.IsAlive())
            Blackboard.instance.UnregistObjectData(owner.id);
    }
}
