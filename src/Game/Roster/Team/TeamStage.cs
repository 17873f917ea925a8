namespace Kelvo.CustomTeam;

/// <summary>The team in its formation on a little stage, which a camera goes round.</summary>
public sealed class TeamStage : Component
{
    private const int FIELD = 0;

    /// <summary>The models stand below it, and the camera looks at it.</summary>
    [Authored] private Transform m_teamCenterPoint;

    /// <summary>Degrees a second.</summary>
    [Authored] private float m_rotateSpeed = 20;

    /// <summary>Where the camera begins.</summary>
    [Authored] private Vector3 m_rotateObjPosition = new(0, 20, 20);

    [Authored] private RawImage m_renderTargetTexture_0;

    private Transform? m_rig;
    private Transform m_camera;

    public void Initialize()
    {
        pictures.Initialize(hub.glimbleDataManager);
        pictures.SetRenderTargetTexuture(FIELD, m_renderTargetTexture_0);
        pictures.SetActive(FIELD, true);
        m_rig = pictures.transform.Child(FIELD);
        m_rig.localPosition = m_rotateObjPosition;
        m_camera = m_rig.sceneObject.GetInChildren<EngineCamera>().transform;
        Look();
    }

    /// <summary>Puts the team there anew.</summary>
    public void Show(IReadOnlyList<TeamMember> members, TeamFormation formation)
    {
        foreach (var old in m_teamCenterPoint.children.ToArray())
            Destroy(old.sceneObject);
        var places = formation.CalculateFormationPositions(m_teamCenterPoint);
        for (var slot = 0; slot < members.Count; slot++)
        {
            if (members[slot].isEmpty)
                continue;
            var creature = StoredCreature.Read(members[slot].storageIndex);
            var model = pictures.CreateModel(FIELD, creature.monsterNo, creature.formNo, creature.isRare, addShadow: true, GlimbleObjectFactory.GetRingType(slot));
            model.transform.SetParent(m_teamCenterPoint);
            model.transform.localPosition = places[slot];
            model.transform.localRotation = Quaternion.Identity;
            model.transform.localScale = new(creature.GetPotential().passivePotentialParameter.bodyScale);
            model.Find<GlimbleAnimationComponent>()?.ChangeMove(1);
        }
    }

    protected override void OnUpdate()
    {
        if (m_rig == null)
            return;
        var centre = m_teamCenterPoint.position;
        m_rig.position = centre + Vector3.Transform(m_rig.position - centre, Rotations.About(Vector3.UnitY, m_rotateSpeed * Engine.Time.delta));
        Look();
    }

    private void Look()
    {
        m_camera.localPosition = Vector3.Zero;
        m_camera.rotation = Rotations.Look(m_teamCenterPoint.position - m_camera.position);
    }

    /// <summary>No other scene needs the picture.</summary>
    protected override void OnDestroyed()
    {
        if (pictures.IsAlive())
            pictures.SetActive(FIELD, false);
    }
}
