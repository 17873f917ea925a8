namespace Kelvo.Worldmap;

using static Kelvo.Worldmap.MapStaff;

/// <summary>The player's team as small figures that walk about the isle.</summary>
public sealed class WorldMapCharacterManager : SingletonMonoBehaviourBase<WorldMapCharacterManager>
{
    private const float NAV_MESH_SPEED = 20;

    /// <summary>From the middle of a place to the sides of its pin.</summary>
    private const float PIN = 2.5f;

    /// <summary>Figures face the camera.</summary>
    private static readonly Quaternion s_toCamera = Rotations.Euler(0, 180, 0);

    [Authored] private Transform m_navMeshAgentParent;
    [Authored] private float m_figureScale = 1; // against their size in battle

    private readonly List<CharaParam> m_charaParamList = [];

    private sealed record CharaParam(NavigationAgent navMeshAgent, GlimbleAnimationComponent animationComponent);

    /// <summary>Puts the team around an object, in the order in which it fights.</summary>
    public void Setup(WorkObject workObject)
    {
        var factory = new GlimbleObjectFactory();
        factory.Initialize(map.GlimbleDataManager);
        var places = map.FormationDataSet.GetDataAndInitialize(map.MemberDatas, map.CharacterStorage).CalculateFormationPositions(workObject.transform);
        m_charaParamList.Clear();
        for (var slot = 0; slot < map.MemberDatas.Length; slot++)
            if (!map.MemberDatas[slot].isEmpty && CreateFigure(factory, map, map.MemberDatas[slot].storageIndex, BeforePin(places[slot], workObject.transform.position)) is { } figure)
            {
                figure.navMeshAgent.avoidancePriority = slot;
                m_charaParamList.Add(figure);
            }
    }

    /// <summary>Who would stand behind the pin comes round to the front of it.</summary>
    private static Vector3 BeforePin(Vector3 place, Vector3 pin) =>
        MathF.Abs(place.X - pin.X) < PIN && place.Z > pin.Z ? place with { Z = 2 * pin.Z - place.Z } : place;

    private CharaParam? CreateFigure(GlimbleObjectFactory factory, WorldMapManager map, int storageIndex, Vector3 place)
    {
        if (map.CharacterStorage.GetData(storageIndex) is not { } creature)
            return null;
        var parameter = new Parameter(new Parameter.Description { characterData = creature, glimbleDataManager = map.GlimbleDataManager });
        var stones = map.GlimbleDataManager.CreatePotentialResult(storageIndex);
        var model = factory.CreateWithNavMesh(parameter.monsterNo, parameter.formNo, parameter.isRare, place, s_toCamera,
            Side.Default, null, addShadow: true, GlimbleObjectFactory.RingType.None);

        model.transform.localScale = new(m_figureScale * stones.passivePotentialParameter.bodyScale);
        model.transform.SetParent(m_navMeshAgentParent);
        model.Get<SphereCollider>().isEnabled = false;
        var agent = model.Get<NavigationAgent>();
        agent.speed = NAV_MESH_SPEED * parameter.calc.moveSpeed;
        agent.angularSpeed *= parameter.calc.moveSpeed;
        agent.acceleration *= parameter.calc.moveSpeed;
        return new(agent, model.Get<GlimbleAnimationComponent>());
    }

    public void SetActive(bool isActive)
    {
        foreach (var figure in m_charaParamList)
            figure.navMeshAgent.sceneObject.SetActive(isActive);
    }

    public void MoveGlimble(Vector3 position)
    {
        foreach (var figure in m_charaParamList)
            figure.navMeshAgent.SetDestination(position);
    }

    protected override void OnLateUpdate()
    {
        foreach (var (agent, animation) in m_charaParamList)
            animation.ChangeMove(agent.velocity.LengthSquared());
    }
}
