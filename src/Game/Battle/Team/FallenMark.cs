namespace Kelvo.Battle.Character;

/// <summary>What a defeated member leaves on the ground until it comes back: it hops out of it and stays where it comes to rest.</summary>
internal sealed class FallenMark : Component
{
    private const float FORCE = 1000;
    private const float RANGE = 3;
    private const float UPWARD = 0.22f;
    private const float SIDE = 0.65f;

    /// <summary>It stays near enough that its owner comes back among the others.</summary>
    private const float DRAG = 3;

    private Body m_body;
    private Vector3 m_place;

    public static FallenMark Create()
    {
        var mark = SceneObject.Copy(new Asset<Template>("fbx_battle/E_EF_deadball").Load());
        mark.layer = LayerIndex.Ball;
        var component = mark.Add<FallenMark>();
        component.m_body = mark.Find<Body>() ?? mark.Add<Body>();
        component.m_body.useGravity = true;
        component.m_body.drag = DRAG;
        component.m_body.groundMask = 1 << LayerIndex.Terrain;
        mark.SetActive(false);
        return component;
    }

    public void Throw(Vector3 from)
    {
        sceneObject.SetActive(true);
        m_body.velocity = Vector3.Zero;
        m_place = transform.position;
        var side = Vector3.Transform(Vector3.UnitZ, Rotations.About(Vector3.UnitY, Rng.Range(0f, 360f)));
        m_body.AddExplosion(FORCE, from + Vector3.UnitY + SIDE * side, RANGE, UPWARD);
    }

    /// <summary>Rocks and cliffs hold it: behind them its owner would come back cut off from the others.</summary>
    protected override void OnUpdate()
    {
        var place = transform.position;
        transform.position = m_place = Navigation.Carry(m_place, place) with { Y = place.Y };
    }
}
