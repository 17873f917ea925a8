namespace Kelvo.Worldmap;

using static Kelvo.Worldmap.MapStaff;

/// <summary>
/// The player's hand on the map: drags it, brings it closer, and takes camera and team to the place that is tapped. Enabled only while the player
/// looks around.
/// </summary>
public sealed class WorldMapFieldManager : SingletonMonoBehaviourBase<WorldMapFieldManager>
{
    private const float SIGHT = 1000;
    private const float PAD_SPEED = 30;
    private const float MOVE_SECONDS = 0.5f;

    /// <summary>The drag of one frame becomes a speed; at another frame rate it counts accordingly more or less.</summary>
    private const float USUAL_FRAME = 1f / 60;

    [Authored] private float m_moveRate = 1.5f;
    [Authored] private CameraParam m_startBattleCameraParam = new();
    [Authored] private CameraParam m_effectCameraParam = new();
    [Authored] private CameraParam m_findCameraParam = new() { zoomSpeed = 0.8f, moveSpeed = 0.8f };

    /// <summary>What the camera looks at. Bodies keep moving, so the map glides on a little.</summary>
    [Authored] private Body m_cameraTarget;
    [Authored] private FieldCamera m_worldmapCamera;

    /// <summary>On the isle, and on its pins, which move along.</summary>
    [Authored] private TransformGesture[] m_dragging = [];
    [Authored] private TapGesture m_tapping;

    private Vector3 m_move;
    private float m_defaultDistance;
    private IDisposable? m_gestures;

    public enum FieldStateType
    {
        Free,

        /// <summary>The map neither moves nor answers.</summary>
        AllLock,

        Length,
    }

    public sealed class CameraParam
    {
        public float zoomSpeed = 0.3f; // seconds
        public float moveSpeed = 0.3f; // seconds
        public float zoomDistance = 50;
    }

    private FieldStateType m_fieldStateType;

    /// <summary>Locked while somebody holds the field.</summary>
    public FieldStateType fieldStateType
    {
        get => Controls.IsHeld(Held.Field) ? FieldStateType.AllLock : m_fieldStateType;
        set => m_fieldStateType = value;
    }
    public EngineCamera WorldmapCamera => m_worldmapCamera.MainCamera;

    public void ChangeEnabledManager(bool isEnabled) => this.isEnabled = isEnabled;

    protected override void OnEnabled()
    {
        m_defaultDistance = m_worldmapCamera.distance;
        m_gestures = Disposable.Combine([.. m_dragging.Select(dragging => dragging.transformed.Subscribe(OnScreenTransform)), m_tapping.tapped.Subscribe(OnTap)]);
    }

    protected override void OnDisabled()
    {
        m_gestures?.Dispose();
        m_gestures = null;
    }

    protected override void OnUpdate()
    {
        UpdatePadMove();
        UpdateCameraMove();
    }

    // ---- Looking around

    private void UpdatePadMove()
    {
        if (fieldStateType == FieldStateType.AllLock || !InputManager.isExistAndActive)
            return;
        var stick = InputManager.instance.inputModule.scrollDelta;
        m_move = new Vector3(stick.X, 0, stick.Y) * (m_moveRate * PAD_SPEED);
    }

    private void OnScreenTransform(TransformGesture sender)
    {
        if (fieldStateType == FieldStateType.AllLock || InputManager.instance is { isActiveSubject: true } || !IsOnMap(sender.screenPosition))
            return;
        var way = sender.deltaPosition * (m_moveRate * USUAL_FRAME / MathF.Max(Engine.Time.unscaledDelta, 1e-4f));
        m_move = new(-way.X, 0, -way.Y);
        m_worldmapCamera.distance /= sender.deltaScale;
    }

    private bool IsOnMap(Vector2 place) =>
        UIUtility.RaycastAll(place) is not [var nearest, ..] || Array.Exists(m_dragging, dragging => nearest.sceneObject.transform.IsWithin(dragging.transform));

    private void UpdateCameraMove()
    {
        if (m_move == Vector3.Zero)
            return;
        m_cameraTarget.velocity = Vector3.Transform(m_move, m_cameraTarget.transform.rotation);
        m_move = Vector3.Zero;
    }

    // ---- Choosing a place

    private void OnTap(TapGesture sender)
    {
        if (fieldStateType == FieldStateType.AllLock || !UIUtility.Can3DTap(sender.screenPosition))
            return;
        var (origin, direction) = WorldmapCamera.ScreenRay(sender.screenPosition);
        if (Physics.Raycast(origin, direction, SIGHT, Physics.ALL_LAYERS, out var hit) && hit.collider.sceneObject.Find<StageObject>() is { } place)
            Visit(place, hit.point);
    }

    /// <summary>Takes camera and team to a place and opens its stages, unless the place is still closed or left in peace.</summary>
    public void Visit(StageObject place, Vector3 point)
    {
        if (fieldStateType == FieldStateType.AllLock || !IsOpen(place))
            return;
        MoveCamera(point with { Y = m_cameraTarget.transform.position.Y }, MOVE_SECONDS);
        if (WorldMapCharacterManager.instance.IsAlive() && !WorldMapStageManager.IsLeftInPeace(place))
            WorldMapCharacterManager.instance.MoveGlimble(point);
        Run(WorldMapStageManager.instance.SetupStageUI(place));
    }

    private static bool IsOpen(StageObject place) =>
        map.FlagWork.GetWork(place.WorkObject.progress) > GameProgressDefine.UNOPEND_VALUE;

    // ---- Led by others

    /// <summary>Without time the camera is there at once.</summary>
    public void MoveCamera(Vector3 goal, float time, Action? callback = null) => Move(goal, time, EasingType.easeOutQuint, callback);

    private void Move(Vector3 goal, float seconds, EasingType easing, Action? callback = null)
    {
        m_cameraTarget.velocity = default; // what is left of a drag
        Tweens.Move(m_cameraTarget.transform, goal, seconds, easing, callback);
    }

    public void StartCameraZoom() => Zoom(m_startBattleCameraParam.zoomDistance, m_startBattleCameraParam.zoomSpeed);

    public void ZoomCamera(Vector3 position, Action callback)
    {
        Move(position, m_effectCameraParam.moveSpeed, EasingType.linear);
        Zoom(m_effectCameraParam.zoomDistance, m_effectCameraParam.zoomSpeed, callback);
    }

    public void UnZoomCamera(Action callback) => Zoom(m_defaultDistance, m_effectCameraParam.zoomSpeed, () =>
    {
        callback();
        isEnabled = true;
    });

    /// <summary>Takes the camera close to what has been found at a place.</summary>
    public void LookAtFind(Vector3 place)
    {
        Move(place, m_findCameraParam.moveSpeed, EasingType.easeOutQuad);
        Zoom(m_findCameraParam.zoomDistance, m_findCameraParam.zoomSpeed);
    }

    public void LeaveFind() => Zoom(m_defaultDistance, m_findCameraParam.zoomSpeed);

    private void Zoom(float goal, float seconds, Action? callback = null) =>
        Tweens.Value(this, m_worldmapCamera.distance, goal, seconds, size => m_worldmapCamera.distance = size, EasingType.easeInQuad, callback);
}
