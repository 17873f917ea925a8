namespace Kelvo.Battle.Formation;

/// <summary>
/// A shape in which a team stands: a place for each member, made for one who fights up close or from afar. Teams come as the
/// range of each filled slot.
/// </summary>
public sealed class FormationData
{
    public int m_memberNum;
    public SkillRangeType[] m_rangeTypes = [];
    public Vector3[] m_relativePositions = []; // x to the right, z to the front

    private readonly Vector3?[] m_offsets = new Vector3?[FormationDefine.MAX_MEMBER];
    private readonly Vector3[] m_resultWork = new Vector3[FormationDefine.MAX_MEMBER];

    public int id { get; private set; }

    public bool IsMatch(SortedDictionary<int, SkillRangeType> dictionary) =>
        dictionary.Count == m_memberNum && AssignPlaces(dictionary).Count >= m_memberNum;

    public void Initialize(int id, SortedDictionary<int, SkillRangeType> dictionary)
    {
        this.id = id;
        if (dictionary.Count != m_memberNum)
            return;
        Array.Clear(m_offsets);
        Array.Clear(m_resultWork);
        foreach (var (slot, place) in AssignPlaces(dictionary))
            m_offsets[slot] = m_relativePositions[place];
    }

    /// <summary>The places in the world by slot. The array is used again by the next call.</summary>
    public Vector3[] CalculateFormationPositions(Transform origin)
    {
        for (var slot = 0; slot < m_offsets.Length; slot++)
            if (m_offsets[slot] != null)
                m_resultWork[slot] = CalculateFormationPosition(origin, slot);
        return m_resultWork;
    }

    public Vector3 CalculateFormationPosition(Transform origin, int key)
    {
        var offset = m_offsets[key]!.Value;
        return origin.position + offset.X * origin.right + offset.Z * origin.forward;
    }

    /// <summary>Each slot in turn takes the first free place for its range.</summary>
    private Dictionary<int, int> AssignPlaces(SortedDictionary<int, SkillRangeType> dictionary)
    {
        var places = new Dictionary<int, int>(FormationDefine.MAX_MEMBER);
        foreach (var (slot, rangeType) in dictionary)
            for (var place = 0; place < m_rangeTypes.Length; place++)
                if (m_rangeTypes[place] == rangeType && !places.ContainsValue(place))
                {
                    places[slot] = place;
                    break;
                }
        return places;
    }
}
