namespace Kelvo.CustomTeam;

/// <summary>The team in its formation on a little stage, which a camera goes round.</summary>
public sealed class TeamStage : Component
{
    private const int FIELD = 0;

    /// <summary>How far from the middle of the stage there is room for friends, as the camera sees it from where it begins: to the labels beside it, and up to the title.</summary>
    private const float ASIDE = 8.4f, UP = 8.6f;

    /// <summary>Down to the cards, which hide the edge of the stage.</summary>
    private const float DOWN = 4.9f;

    /// <summary>The models stand below it, and the camera looks at it.</summary>
    [Authored] private Transform m_teamCenterPoint;

    /// <summary>Degrees a second.</summary>
    [Authored] private float m_rotateSpeed = 20;

    /// <summary>Where the camera begins.</summary>
    [Authored] private Vector3 m_rotateObjPosition = new(0, 20, 20);

    [Authored] private RawImage m_renderTargetTexture_0;

    private Transform? m_rig;
    private Transform m_camera;

    /// <summary>What the camera looks at.</summary>
    private Vector3 m_middle;

    public void Initialize()
    {
        pictures.Initialize(hub.glimbleDataManager);
        pictures.SetRenderTargetTexuture(FIELD, m_renderTargetTexture_0);
        pictures.SetActive(FIELD, true);
        m_rig = pictures.transform.Child(FIELD);
        m_rig.localPosition = m_rotateObjPosition;
        m_camera = m_rig.sceneObject.GetInChildren<EngineCamera>().transform;
        m_middle = m_teamCenterPoint.position;
        Look();
    }

    /// <summary>Puts the team there anew.</summary>
    public void Show(IReadOnlyList<TeamMember> members, TeamFormation formation)
    {
        foreach (var old in m_teamCenterPoint.children.ToArray())
            Destroy(old.sceneObject);
        var places = formation.CalculateFormationPositions(m_teamCenterPoint);
        var distance = 1f;
        for (var slot = 0; slot < members.Count; slot++)
        {
            if (members[slot].isEmpty)
                continue;
            var creature = StoredCreature.Read(members[slot].storageIndex);
            var model = pictures.CreateModel(FIELD, creature.monsterNo, creature.formNo, creature.isRare, addShadow: true, GlimbleObjectFactory.GetRingType(slot));
            model.transform.SetParent(m_teamCenterPoint);
            model.transform.localPosition = places[slot];
            model.transform.localRotation = Quaternion.Identity;
            var size = creature.GetPotential().passivePotentialParameter.bodyScale;
            model.transform.localScale = new(size);
            model.Find<GlimbleAnimationComponent>()?.ChangeMove(1);
            distance = MathF.Max(distance, FindDistance(places[slot], hub.glimbleDataManager.GetGlimbleVolume(creature.monsterNo).walk * size));
        }
        StepBack(distance);
    }

    /// <summary>From how far away somebody is seen whole while the camera goes round, against where it begins.</summary>
    private float FindDistance(Vector3 place, Vector2 walk)
    {
        var away = Vector3.Distance(place, m_teamCenterPoint.position);
        var height = walk.Y * m_camera.up.Y - away * m_camera.forward.Y;
        return MathF.Max((away + walk.X) / ASIDE, (height + DOWN) / (UP + DOWN));
    }

    /// <summary>The stage stays behind the cards.</summary>
    private void StepBack(float distance)
    {
        m_middle = m_teamCenterPoint.position + Vector3.UnitY * (DOWN / m_camera.up.Y * (distance - 1));
        m_rig!.position = m_middle - m_camera.forward * (m_rotateObjPosition.Length() * distance);
        Look();
    }

    protected override void OnUpdate()
    {
        if (m_rig == null)
            return;
        m_rig.position = m_middle + Vector3.Transform(m_rig.position - m_middle, Rotations.About(Vector3.UnitY, m_rotateSpeed * Engine.Time.delta));
        Look();
    }

    private void Look()
    {
        m_camera.localPosition = Vector3.Zero;
        m_camera.rotation = Rotations.Look(m_middle - m_camera.position);
    }

    /// <summary>No other scene needs the picture.</summary>
    protected override void OnDestroyed()
    {
        if (pictures.IsAlive())
            pictures.SetActive(FIELD, false);
    }
}
