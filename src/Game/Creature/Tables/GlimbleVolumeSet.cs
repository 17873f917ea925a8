namespace Kelvo.Glimble;

/// <summary>How much room each species takes, by its number.</summary>
public sealed class GlimbleVolumeSet : DataAsset
{
    public GlimbleVolume[] m_volume = [];

    public GlimbleVolume GetVolume(MonsterNo monsterNo) => m_volume[(int)monsterNo];
}

public sealed class GlimbleVolume
{
    public Vector3 m_colliderCenter = Vector3.One;
    public float m_colliderRadius = 1;
    public float m_navMeshAgentRadius = 1;
    public float m_navMeshAgentHeight = 1;
    public Vector3 m_shadowScale = Vector3.One;
    public Vector3 m_shadowCenter;
    public Vector2 m_walk;

    public Vector3 colliderCenter => m_colliderCenter;
    public float colliderRadius => m_colliderRadius;
    public float navMeshAgentRadius => m_navMeshAgentRadius;
    public float navMeshAgentHeight => m_navMeshAgentHeight;
    public Vector3 shadowScale => m_shadowScale;
    public Vector3 shadowCenter => m_shadowCenter;

    /// <summary>How far from its place, and how high, it comes with wings, tail and hops while it walks on the spot.</summary>
    public Vector2 walk => m_walk;
}
