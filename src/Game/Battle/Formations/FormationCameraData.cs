namespace Kelvo.Battle.Formation;

/// <summary>How the camera follows the player's team, in units and seconds.</summary>
public sealed class FormationCameraData : DataAsset
{
    public float m_leaveDistance = 20; // a member this far from the team has left it
    public float m_moveOffsetDistanceZ = 10;
    public float m_distanceLimit = 15;
    public float m_limitInMoveTime = 0.5f;
    public float m_limitOutMoveTime = 0.1f;
    public float m_moveDistance = 60;
    public float m_battleNearDistance = 40; // while all who fight are together
    public float m_battleFarDistance = 50;
    public float m_battleFarDistanceLimit = 20; // a member this far runs back
    public float m_battleChangeTime = 1;
    public float m_moveChangeTime = 2;
    public float m_orderRotateSecond = 10;

    public float leaveDistance => m_leaveDistance;
    public float moveOffsetDistanceZ => m_moveOffsetDistanceZ;
    public float distanceLimit => m_distanceLimit;
    public float limitInMoveTime => m_limitInMoveTime;
    public float limitOutMoveTime => m_limitOutMoveTime;
    public float moveDistance => m_moveDistance;
    public float battleNearDistance => m_battleNearDistance;
    public float battleFarDistance => m_battleFarDistance;
    public float battleFarDistanceLimit => m_battleFarDistanceLimit;
    public float battleChangeTime => m_battleChangeTime;
    public float moveChangeTime => m_moveChangeTime;
    public float orderRotateSecond => m_orderRotateSecond;
}
