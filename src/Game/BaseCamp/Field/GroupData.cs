namespace Kelvo.BaseCamp.Data;

/// <summary>What a nature is like in company.</summary>
public enum GroupType { Invalid, Genki, Sizuka, Yutousei, Max }

/// <summary>What a member of a group does again and again.</summary>
public enum GroupMotionType { Haikai, Taiki, Butukari, Tutuki, Yorokobi, Yokokaiten, Hurue, Kaiwa, Houkou, Tatekaiten, Max }

/// <summary>What a few creatures do together; the value is the row of the group table.</summary>
public enum GroupActionType
{
    jumpturn, tikarakurabe, helicopter, totempole, utage, ukenagasi, boketto, kamatte, buruburu, kataguruma, ikaku, taiki, kaiwa,
    iiai, kaigi, sonkei, toriai, sinpai, tower, omoii, osikura, cyuusai, wave, sekkyou, kiai, kyuudan, teikou, tokkun, hanasikake,
    keiko, kabau, itteyatte, balance, daiseesaa, seesaa, daiakurobatto, akurobatto, gattaikougeki, dubbblejump, jareai,
}

/// <summary>A thing that up to three creatures do together, told place by place.</summary>
public sealed class GroupData
{
    public const int MEMBER_COUNT = 3;

    public GroupType[] m_groupType = new GroupType[MEMBER_COUNT]; // who fits; the used places come first
    public GroupMotionType[] m_groupMotionType = new GroupMotionType[MEMBER_COUNT];
    public bool[] m_isLayer = new bool[MEMBER_COUNT]; // on top of those before
    public float[] m_posX = new float[MEMBER_COUNT];
    public float[] m_posZ = new float[MEMBER_COUNT];
    public float[] m_rotY = new float[MEMBER_COUNT]; // degrees, against the engine's sense
    public float[] m_delay = new float[MEMBER_COUNT]; // seconds after the others begin

    public GroupType[] GroupTypes => m_groupType;
    public GroupMotionType[] GroupMotionTypes => m_groupMotionType;
    public bool[] IsLayers => m_isLayer;
    public float[] PosX => m_posX;
    public float[] PosZ => m_posZ;
    public float[] RotY => m_rotY;
    public float[] Delay => m_delay;
}
