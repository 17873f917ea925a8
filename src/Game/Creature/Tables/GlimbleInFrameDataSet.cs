namespace Kelvo.Glimble;

/// <summary>From where each species looks best in a menu, by its number.</summary>
public sealed class GlimbleInFrameDataSet : DataAsset
{
    public GlimbleInFrameData[] m_datas = [];

    public GlimbleInFrameData GetData(MonsterNo monsterNo) =>
        m_datas[monsterNo is >= MonsterNo.Null and < MonsterNo.Max ? (int)monsterNo : 1];
}

/// <summary>The pose of the camera; the creature stands at the origin.</summary>
public sealed class GlimbleInFrameData
{
    public Vector3 m_cameraPosition;
    public Quaternion m_cameraRotation = Quaternion.Identity;

    public Vector3 cameraPosition => m_cameraPosition;
    public Quaternion cameraRotation => m_cameraRotation;
}
