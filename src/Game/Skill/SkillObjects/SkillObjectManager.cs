namespace Kelvo.Battle.Skill;

/// <summary>
/// The hit objects of a battle. It hands them out and takes them back when they have ended; a later use of the same skill gets
/// the same ones again.
/// </summary>
public sealed class SkillObjectManager : SingletonMonoBehaviourBase<SkillObjectManager>
{
    private const int CAPACITY = 256;

    private static readonly Predicate<SkillObjectBase> s_removeAllFunc = TakeBackIfFinished;
    private static readonly Predicate<SkillObjectBase> s_isGone = static skillObject => !skillObject.IsAlive();

    private readonly List<SkillObjectBase> m_skillObjects = new(CAPACITY);
    private readonly List<SkillObjectBase> m_updateSkillObjects = new(CAPACITY);
    private NWayDataSet m_nWayDataSet;

    /// <summary>All that are handed out at present.</summary>
    public IReadOnlyList<SkillObjectBase> running => m_updateSkillObjects;

    protected override void OnCreated()
    {
        base.OnCreated();
        LayerIndex.ConnectLayers();
        m_nWayDataSet = new Asset<NWayDataSet>("datas_skill/NwayDataSet").Load();
    }

    /// <summary>
    /// An object at its place, ready for the set-up of its kind; none when it should appear at another hit object and there is none.
    /// </summary>
    public SkillObjectBase? Create(SkillObjectID id, SkillObjectBase.CommonDescription desc, CreatePoint createPoint, Quaternion rot)
    {
        var (place, carrier) = CreatePoint.GetNodes(createPoint.type, desc.attackable);
        if (createPoint.type == SkillObjectBase.CreatePointType.SkillObject)
        {
            if (createPoint.parent == null)
                return null;
            place = carrier = createPoint.parent.transform;
        }

        var skillObject = FindUnuse(id, desc.ownerID, desc.rootID, desc.linkID, desc.skillIndex);
        if (skillObject == null)
        {
            skillObject = SkillObjectFactory.Create(id);
            m_skillObjects.Add(skillObject);
        }
        var transform = skillObject.transform;
        transform.localScale = new(desc.size);
        transform.rotation = rot;
        transform.position = place.position + desc.size * (new Vector3(0, createPoint.offsetY, 0) + CreatePoint.GetOffset(
            transform.forward, createPoint.offsetDistance, createPoint.offsetAngle, createPoint.randomRangeMin, createPoint.randomRangeMax));
        skillObject.sceneObject.SetActive(true);
        skillObject.Initialize(desc);
        m_updateSkillObjects.Add(skillObject);
        if (desc.isAttach)
            transform.SetParent(carrier);
        return skillObject;
    }

    /// <summary>
    /// An object that rests: of an earlier use, or of a user that is gone. The kind counts too, since commands without a link
    /// share their number.
    /// </summary>
    public SkillObjectBase? FindUnuse(SkillObjectID id, int ownerID, int rootID, int linkID, int skillID)
    {
        foreach (var skillObject in m_skillObjects)
            if (skillObject.IsAlive() && !skillObject.sceneObject.isActive && SkillObjectFactory.IsKind(skillObject, id)
                && (IsNamed(skillObject, ownerID, rootID, linkID, skillID) || !skillObject.description.owner.IsAlive()))
                return skillObject;
        return null;
    }

    /// <summary>All objects that one pass of a skill has created with a link, also those that rest again; null if there are none.</summary>
    /// <param name="isCheckInvalid">The number that means "no link" finds none.</param>
    public List<SkillObjectBase>? FindAll(int ownerID, int rootID, int linkID, int skillID, int startTime, bool isCheckInvalid)
    {
        if (isCheckInvalid && linkID == SkillCommandDataHeader.LINK_NONE)
            return null;
        List<SkillObjectBase>? found = null;
        foreach (var skillObject in m_skillObjects)
            if (IsNamed(skillObject, ownerID, rootID, linkID, skillID) && skillObject.description.startTime == startTime)
                (found ??= []).Add(skillObject);
        return found;
    }

    /// <summary>Takes an object back, whatever it is doing.</summary>
    public static void Clear(SkillObjectBase? skillObject)
    {
        if (!skillObject.IsAlive())
            return;
        skillObject.OnScaleDownComplete();
        skillObject.Terminate();
        skillObject.transform.SetParent(null);
        skillObject.sceneObject.SetActive(false);
    }

    /// <summary>Ends all objects at once. They come back with the next frame.</summary>
    public void DeleteAll()
    {
        foreach (var skillObject in m_updateSkillObjects)
            if (skillObject.IsAlive())
                skillObject.OnFinish(immediately: true);
    }

    public void DeleteAndClearAll()
    {
        DeleteAll();
        foreach (var skillObject in m_skillObjects)
            if (skillObject.IsAlive())
                Destroy(skillObject.sceneObject);
        m_skillObjects.Clear();
        m_updateSkillObjects.Clear();
    }

    /// <summary>The whole width of a fan in degrees.</summary>
    public int GetNwayRot(NWayType nwayID, int potentialValue) => m_nWayDataSet.datas[(int)nwayID].GetNWayRot(potentialValue);

    protected override void OnUpdate()
    {
        if (m_updateSkillObjects.RemoveAll(s_removeAllFunc) > 0)
            // One that hung on a body may have gone with it.
            m_skillObjects.RemoveAll(s_isGone);
    }

    private static bool TakeBackIfFinished(SkillObjectBase skillObject)
    {
        if (!skillObject.IsAlive())
            return true;
        if (!skillObject.IsFinished())
            return false;
        Clear(skillObject);
        return true;
    }

    private static bool IsNamed(SkillObjectBase skillObject, int ownerID, int rootID, int linkID, int skillID) =>
        skillObject.IsAlive() && skillObject.description is { } desc && desc.ownerID == ownerID && desc.rootID == rootID && desc.linkID == linkID && desc.skillIndex == skillID;
}
