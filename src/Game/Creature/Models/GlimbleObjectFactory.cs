namespace Kelvo.Glimble;

/// <summary>Makes every creature that is to be seen: its model, and what it needs at the place where it stands.</summary>
public sealed class GlimbleObjectFactory
{
    private const int SELF_LAYER = 9;
    private const int ENEMY_LAYER = 10;

    // Against the creature's own width, so that the ring is seen around it.
    private const float RING_WIDTH = 1.2f;

    private GlimbleDataManager m_glimbleDataManager = null!;

    /// <summary>Whose side the creature is on.</summary>
    public enum Type { Default, Self, Enemy }

    /// <summary>The ring on the ground that shows a team member's place in the team.</summary>
    public enum RingType { None, A, B, C }

    public void Initialize(GlimbleDataManager glimbleDataManager) => m_glimbleDataManager = glimbleDataManager;

    public static RingType GetRingType(int formationIndex) => (RingType)(formationIndex + 1);

    /// <summary>A model without a body. The form changes nothing.</summary>
    public SceneObject Create(
        MonsterNo monsterNo, byte formNo, bool isRare, Vector3 position, Quaternion rotation, Type type, bool addShadow, RingType ringType)
    {
        var template = LoadModel(monsterNo, isRare) ?? throw new InvalidDataException($"The species {monsterNo} has no model. Build the content again.");
        var model = SceneObject.Copy(template.prototype, position, rotation);
        (model.tag, model.layer) = type switch
        {
            Type.Self => ("Self", SELF_LAYER),
            Type.Enemy => ("Enemy", ENEMY_LAYER),
            _ => (model.tag, model.layer),
        };
        model.Add<GlimbleAnimationComponent>().Initialize(model.Find<Animator>());

        var volume = m_glimbleDataManager.GetGlimbleVolume(monsterNo);
        if (addShadow && LoadResident<Template>("shadow_monster") is { } shadowTemplate)
        {
            var shadow = SceneObject.Copy(shadowTemplate, model.transform);
            shadow.transform.localScale = volume.shadowScale;
            shadow.Add<GlimbleShadow>().Initialize();
        }
        if (ringType != RingType.None && LoadResident<Template>($"Glimring{ringType}") is { } ringTemplate)
            AddRing(model, SceneObject.Copy(ringTemplate), ringType, volume);
        return model;
    }

    /// <summary>A creature for a battle: it can be hit and finds its way.</summary>
    public SceneObject CreateWithNavMesh(
        MonsterNo monsterNo, byte formNo, bool isRare, Vector3 position, Quaternion rotation, Type type,
        CharacterSettingParameter.NavMeshAgent? navMeshAgentData, bool addShadow, RingType ringType)
    {
        var model = Create(monsterNo, formNo, isRare, position, rotation, type, addShadow, ringType);
        var volume = m_glimbleDataManager.GetGlimbleVolume(monsterNo);
        AddCollider(model, volume);
        AddNavMesh(model, volume, navMeshAgentData, 1);
        return model;
    }

    /// <summary>A creature for the camp: it can be touched and finds its way. Stones may make it larger.</summary>
    public SceneObject CreateBasecamp(
        MonsterNo monsterNo, byte formNo, bool isRare, Vector3 position, Quaternion rotation, Type type,
        CharacterSettingParameter.NavMeshAgent? navMeshAgentData, PotentialCalculator.Result? potentialResult, bool addShadow)
    {
        var model = Create(monsterNo, formNo, isRare, position, rotation, type, addShadow, RingType.None);
        var volume = m_glimbleDataManager.GetGlimbleVolume(monsterNo);
        var scale = potentialResult?.passivePotentialParameter.bodyScale ?? 1;
        model.transform.localScale = new(scale);
        var collider = model.Add<SphereCollider>();
        collider.radius = scale * volume.navMeshAgentHeight / 2;
        collider.center = new(0, collider.radius, 0);
        AddNavMesh(model, volume, navMeshAgentData, scale);
        return model;
    }

    public void AddCollider(SceneObject model, GlimbleVolume volume)
    {
        var collider = model.Add<SphereCollider>();
        collider.center = volume.colliderCenter;
        collider.radius = volume.colliderRadius;
    }

    public void AddNavMesh(SceneObject model, GlimbleVolume volume, CharacterSettingParameter.NavMeshAgent? navMeshAgentData, float scale)
    {
        var agent = model.Add<NavigationAgent>();
        agent.radius = volume.navMeshAgentRadius;
        agent.height = volume.navMeshAgentHeight * scale;
        if (navMeshAgentData == null)
            return;
        agent.speed = navMeshAgentData.speed;
        agent.angularSpeed = navMeshAgentData.angularSpeed;
        agent.acceleration = navMeshAgentData.acceleration;
    }

    /// <summary>A species without a model in its rare colours shows the usual ones.</summary>
    private static Template? LoadModel(MonsterNo monsterNo, bool isRare)
    {
        var template = resources.LoadAssetBundle<Template>("fbx_monsters", GlimbleDataManager.GetMonsterModelAssetName(monsterNo, isRare));
        return template == null && isRare ? LoadModel(monsterNo, isRare: false) : template;
    }

    private static T? LoadResident<T>(string name) where T : Asset => resources.LoadAssetBundle<T>("resident", name);

    private static void AddRing(SceneObject model, SceneObject ring, RingType type, GlimbleVolume volume)
    {
        ring.transform.SetParentClean(model.transform);
        ring.transform.localScale = new(volume.navMeshAgentRadius * RING_WIDTH, 1, volume.navMeshAgentRadius * RING_WIDTH);
        ring.Add<GlimbleRing>();
        if (ring.Find<Animator>() is { } animator && LoadResident<AnimatorController>($"Glimring{type}_AnimatorController") is { } controller)
            animator.controller = controller;
    }
}
