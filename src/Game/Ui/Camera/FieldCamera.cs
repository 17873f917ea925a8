namespace Kelvo.Camera;

/// <summary>
/// Looks at a point of the camp or the map from a distance. The point stays within the field, whose edge comes nearer as the
/// camera does; the rig never turns.
/// </summary>
public sealed class FieldCamera : Component
{
    /// <summary>Markers whose sizes are those of the field at distance 0 and at the greatest one.</summary>
    [Authored] private Transform m_cameraRangeFieldMin;
    [Authored] private Transform m_cameraRangeFieldMax;

    /// <summary>What the camera looks at; screens move it.</summary>
    [Authored] private SceneObject? m_target;
    [Authored] private EngineCamera m_mainCamera;
    [Authored] private float m_distance = 70;
    [Authored] private float m_distanceMin = 50;
    [Authored] private float m_distanceMax = 100;

    /// <summary>One out of bounds holds until the end of the frame.</summary>
    public float distance { get => m_distance; set => m_distance = value; }

    /// <summary>A panel covers so much of the screen at its right edge. The camera goes that much farther, so that nothing stays below it.</summary>
    public float covered { get; set; }

    public EngineCamera MainCamera => m_mainCamera;
    public SceneObject? target => m_target;

    protected override void OnLateUpdate() => UpdatePosition();

    public void UpdatePosition()
    {
        if (!m_target.IsAlive())
            return;
        var (near, far) = (m_cameraRangeFieldMin.localScale, m_cameraRangeFieldMax.localScale);
        // From beyond the greatest distance, a field that narrows would have no width left.
        var limit = Vector3.Max(Vector3.Lerp(near, far, m_distance / m_distanceMax), Vector3.Min(near, far)) / 2;
        var place = m_target.transform.localPosition;
        var beyond = covered == 0 ? 0 : covered / Screen.height * 2 * m_distance * MathF.Tan(m_mainCamera.fieldOfView * MathF.PI / 360);
        m_target.transform.localPosition = new(Math.Clamp(place.X, -limit.X, limit.X + beyond), place.Y, Math.Clamp(place.Z, -limit.Z, limit.Z));
        m_distance = Math.Clamp(m_distance, m_distanceMin, m_distanceMax);
        transform.position = m_target.transform.position - transform.forward * m_distance;
    }
}
