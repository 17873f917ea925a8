namespace Kelvo.Battle.Camera;

/// <summary>
/// Follows an object, at a distance along its own view and a little ahead of where the object faces. Everything about that can be
/// changed over time. It follows once its first <see cref="Zoom"/> has ended.
/// </summary>
public sealed class BattleCamera : KvMonoBehaviour
{
    private const float SHAKE_SECOND = 0.1f;
    private const float SHAKE_DEGREE = 1;

    /// <summary>At the start of the scene.</summary>
    [Authored] private float m_distance = 60;

    private readonly Movement m_zoom = new();
    private readonly Movement m_targetChange = new();
    private readonly Movement m_sizeChange = new();
    private readonly Movement m_distanceChange = new();
    private readonly Movement m_positionOffsetChange = new();
    private readonly Movement m_FOVChange = new();
    private readonly Movement m_shake = new();
    private Description m_desc = new();
    private EngineCamera m_camera;
    private EngineCamera? m_frontCamera;
    private Quaternion m_defaultRotation;

    public enum UpdateMode
    {
        Normal,

        /// <summary>Goes on while game time stands still.</summary>
        UnScaledTime,
    }

    public SceneObject? target { get; private set; }

    /// <summary>While it is off, all that it is asked for is ignored.</summary>
    public bool isActive { get; set; } = true;

    public bool isInitialized { get; private set; }
    public UpdateMode updateMode { get; set; }
    public bool isIgnoreTimeScale => updateMode == UpdateMode.UnScaledTime;
    public float distance => m_distance;

    /// <summary>How far ahead of the target it looks.</summary>
    public float positionOffsetZ { get; set; }

    public float defaultSize { get; private set; }
    public float defaultDistance { get; private set; }
    public bool isChangeTargetRunning => m_targetChange.isRunning;
    public bool isChangeDistanceRunning => m_distanceChange.isRunning;
    public bool isChangePositionOffsetRunning => m_positionOffsetChange.isRunning;
    public bool isChangeFOVRunning => m_FOVChange.isRunning;

    protected override void OnCreated()
    {
        m_camera = Get<EngineCamera>();
        m_frontCamera = transform.FindChild("FrontCamera")?.sceneObject.Find<EngineCamera>();
        m_defaultRotation = transform.rotation;
        defaultSize = m_camera.orthographicSize;
        defaultDistance = m_distance;
    }

    public void Initialize(Description desc)
    {
        m_desc = desc;
        positionOffsetZ = desc.positionOffsetZ;
    }

    /// <summary>Flies from one distance to another. This first flight is not stopped by switching the camera off.</summary>
    public void Zoom(float from, float to, float time, EasingType easeType) => Change(m_zoom, from, to, time, easeType, value =>
    {
        m_distance = value;
        transform.position = CalculatePositionByTarget();
    }, () => isInitialized = true);

    /// <summary>Moves to another object. It does not follow meanwhile.</summary>
    public void ChangeTarget(SceneObject? target, float time, EasingType easeType, bool isIgnoreOffset)
    {
        if (!isActive || !target.IsAlive())
            return;
        this.target = target;
        var start = transform.position;
        var goal = CalculatePositionByTarget(target, isIgnoreOffset ? 0 : positionOffsetZ, m_distance);
        Change(m_targetChange, 0, 1, time, easeType, share => transform.position = Vector3.Lerp(start, goal, share));
    }

    public void ChangeSize(float size, float time, EasingType easeType) => Change(m_sizeChange, m_camera.orthographicSize, size, time, easeType, value =>
    {
        m_camera.orthographicSize = value;
        if (m_frontCamera != null)
            m_frontCamera.orthographicSize = value;
    });

    public void ChangeDistance(float distance, float time, EasingType easeType) =>
        Change(m_distanceChange, m_distance, distance, time, easeType, value => m_distance = value);

    public void ChangePositionOffset(float offset, float time, EasingType easeType) =>
        Change(m_positionOffsetChange, positionOffsetZ, offset, time, easeType, value => positionOffsetZ = value);

    public void ChangeFOV(float fov, float time, EasingType easeType) =>
        Change(m_FOVChange, m_camera.fieldOfView, fov, time, easeType, value => m_camera.fieldOfView = value);

    /// <summary>A short tremble about an axis across the view.</summary>
    public void Shake()
    {
        var axis = new Vector3(MathF.Cos(Rng.Range(0, MathF.PI)), MathF.Sin(Rng.Range(0, MathF.PI)), 0);
        Change(m_shake, 0, 1, SHAKE_SECOND, EasingType.linear, time =>
        {
            var degrees = SHAKE_DEGREE * (1 - EasingType.easeOutQuad.Evaluate(time)) * MathF.Sin(MathF.Tau * time);
            transform.rotation = m_defaultRotation * Rotations.About(axis, degrees);
        }, () => transform.rotation = m_defaultRotation);
    }

    public void CancelAnimationAll()
    {
        foreach (var movement in (Movement[])[m_zoom, m_targetChange, m_sizeChange, m_distanceChange, m_positionOffsetChange, m_FOVChange, m_shake])
            movement.Cancel();
    }

    public Vector3 CalculatePositionByTarget() => CalculatePositionByTarget(positionOffsetZ);
    public Vector3 CalculatePositionByTarget(float offsetZ) => CalculatePositionByTarget(target, offsetZ, m_distance);

    public Vector3 CalculatePositionByTarget(SceneObject? target, float offsetZ, float distance) =>
        target.IsAlive() ? target.transform.position + target.transform.forward * offsetZ - transform.forward * distance : Vector3.Zero;

    /// <summary>Trails its target: slowly while that is near, faster when it is far behind.</summary>
    protected override void OnLateUpdate()
    {
        if (!isInitialized || !isActive || isChangeTargetRunning)
            return;
        var way = CalculatePositionByTarget() - transform.position;
        var isFar = (way with { Y = 0 }).LengthSquared() >= m_desc.distanceLimit * m_desc.distanceLimit;
        var time = isFar ? m_desc.limitOutMoveUpdateTime : m_desc.limitInMoveUpdateTime;
        var delta = isIgnoreTimeScale ? Time.unscaledDelta : Time.delta;
        transform.position += way * (time > delta ? delta / time : 1);
    }

    private void Change(Movement movement, float from, float to, float time, EasingType easeType, Action<float> step, Action? completed = null)
    {
        if (isActive)
            movement.Start(Tweens.Value(this, from, to, time, step, easeType, completed, isIgnoreTimeScale));
    }

    /// <summary>One thing that changes over time; a new change takes the place of the old one.</summary>
    private sealed class Movement
    {
        private Tween? m_tween;

        public bool isRunning => m_tween is { isRunning: true };

        public void Start(Tween tween)
        {
            Cancel();
            m_tween = tween;
        }

        public void Cancel() => m_tween?.Cancel();
    }

    public sealed class Description
    {
        /// <summary>On the ground. From here on it hurries.</summary>
        public float distanceLimit;

        /// <summary>Seconds that it trails behind within the limit, and beyond it.</summary>
        public float limitInMoveUpdateTime;
        public float limitOutMoveUpdateTime;

        public float positionOffsetZ;
    }
}
