namespace Kelvo.Battle.AI;

/// <summary>
/// Everything in a battle that can be a target or be hit, under the instance ids of its scene objects. It lives as long as
/// the battle's scene; objects come and go.
/// </summary>
public sealed class Blackboard : SingletonMonoBehaviourBase<Blackboard>
{
    private const int CAPACITY = 50;

    private readonly Dictionary<int, BlackboardObjectData> m_objectDatas = new(CAPACITY);

    public Dictionary<int, BlackboardObjectData>.ValueCollection objectDataCollection => m_objectDatas.Values;

    /// <summary>Whether the object is new here. The first entry of an id stays.</summary>
    public bool RegistObjectData(int instanceID, BlackboardObjectData data) => m_objectDatas.TryAdd(instanceID, data);

    public bool UnregistObjectData(int instanceID) => m_objectDatas.Remove(instanceID);

    public BlackboardObjectData? GetObjectData(int instanceID) => m_objectDatas.GetValueOrDefault(instanceID);

    /// <summary>Unknown objects are not alive.</summary>
    public bool IsAliveObject(int instanceID) => m_objectDatas.TryGetValue(instanceID, out var data) && data.IsAlive();

    /// <summary>Forgets all objects.</summary>
    public void Destroy() => m_objectDatas.Clear();
}
