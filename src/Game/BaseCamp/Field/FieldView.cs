namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampFieldManager;
using static Kelvo.BaseCamp.CampStaff;

/// <summary>The player's look at the camp: fingers, pad and those who have something to show move the camera.</summary>
internal sealed class FieldView
{
    private const float ZOOM_DISTANCE = 30;

    /// <summary>From that distance whoever is taller would stand behind its card.</summary>
    private const float TALLEST = 5;

    private const float GLIDE_SECONDS = 0.5f;
    private const float REST_SECONDS = 0.5f;
    private const float PAD_RATE = 30;
    private const float SAME_DISTANCE = 0.01f;

    /// <summary>With this the ground stays under the finger, at the usual distance and 60 frames a second.</summary>
    private const float TOUCH_RATE = 6;
    private const float USUAL_FRAME = 1f / 60;

    public sealed class Settings
    {
        public float moveRate = 0.5f;

        /// <summary>What the camera follows.</summary>
        public required Body cameraTarget;
        public float zoomSpeed = 0.3f; // seconds, as all of these
        public float moveSpeed = 0.3f;
        public Vector3 glimbleFocusOffset = new(-2, 2, 0);
        public float hideCommonUiTime = 10;
        public float freeZoomDistance = 40;
        public float freeZoomInTime = 0.15f;
        public float freeZoomOutTime = 0.2f;
        public float freeZoomWait = 1;
    }

    private readonly BaseCampFieldManager m_field;
    private readonly Settings m_settings;
    private readonly ShyHud m_hud;
    private readonly float m_defaultDistance;
    private Vector3 m_move;

    public FieldView(BaseCampFieldManager field, Settings settings, ShyHud hud)
    {
        (m_field, m_settings, m_hud) = (field, settings, hud);
        m_defaultDistance = field.FieldCamera.distance;
        field.Get<TransformGesture>().transformed.Subscribe(OnScreenTransform).AddTo(field);
    }

    public BaseCampCharacter? focusGlimble { get; private set; }

    private Transform target => m_settings.cameraTarget.transform;
    private bool canMove => m_field.fieldStateType is not (FieldStateType.AllLock or FieldStateType.GoodsRotate or FieldStateType.Visit);

    public void Update()
    {
        UpdatePadMove();
        UpdateCameraMove();
    }

    // ---- Moving about

    private void OnScreenTransform(TransformGesture gesture)
    {
        if (!canMove)
            return;
        m_hud.Notice();
        if (InputManager.instance is { isActiveSubject: true } || !UIUtility.Can3DTap(gesture.screenPosition))
            return;
        if (gesture.touchCount >= 2)
            m_field.FieldCamera.distance /= gesture.deltaScale;
        else if (Time.delta > 0)
            m_move = new Vector3(-gesture.deltaPosition.X, 0, -gesture.deltaPosition.Y) *
                (m_settings.moveRate * TOUCH_RATE * USUAL_FRAME / Time.delta * m_field.FieldCamera.distance / m_defaultDistance);
    }

    private void UpdatePadMove()
    {
        if (!canMove || !InputManager.isExistAndActive)
            return;
        m_hud.Notice();
        var stick = InputManager.instance.inputModule.scrollDelta;
        m_move = new Vector3(stick.X, 0, stick.Y) * (m_settings.moveRate * PAD_RATE);
    }

    private void UpdateCameraMove()
    {
        if (m_move.LengthSquared() < 1e-9f)
            return;
        m_settings.cameraTarget.velocity = Vector3.Transform(m_move, target.rotation);
        m_move = Vector3.Zero;
    }

    /// <summary>Shows a friend who is greeted from near.</summary>
    public async Flow PlayZoomTapGlimble(BaseCampCharacter creature)
    {
        using var hold = Controls.Hold(m_field, isLong: true);
        using (var near = Zoom(m_settings.freeZoomDistance, m_settings.freeZoomInTime, EasingType.easeOutQuad))
            await Step.While(() => near.isRunning);
        if (!creature.IsPlayGroupMotion)
            creature.Run(creature.StartTapEffect());
        await Step.Seconds(m_settings.freeZoomWait);
        using (var back = Zoom(m_defaultDistance, m_settings.freeZoomOutTime, EasingType.easeOutQuad))
            await Step.While(() => back.isRunning);
    }

    // ---- Where the camera is sent

    public void LookAt(Vector3 place) => Glide(place with { Y = target.position.Y }, GLIDE_SECONDS, EasingType.easeOutQuint);

    /// <summary>Goes to a creature, which stops for it.</summary>
    public void ZoomCameraCharacter(BaseCampCharacter creature, Action? callback)
    {
        creature.Stop();
        var farther = MathF.Max(1, creature.pose.height / TALLEST);
        ZoomCamera(creature.transform.position + m_settings.glimbleFocusOffset * farther, () =>
        {
            focusGlimble = creature;
            callback?.Invoke();
        }, ZOOM_DISTANCE * farther);
    }

    public void ZoomCamera(Vector3 position, Action? callback, float distance)
    {
        Glide(position, m_settings.moveSpeed);
        Zoom(distance, m_settings.zoomSpeed, EasingType.easeInQuad, callback);
    }

    /// <summary>Back to the usual distance; what the camera looks at stays. Nobody waits for one that is there already.</summary>
    public void ResetCamera(Action? callback) => Zoom(m_defaultDistance, MathF.Abs(m_field.FieldCamera.distance - m_defaultDistance) < SAME_DISTANCE ? 0 : m_settings.zoomSpeed, EasingType.easeInQuad, () =>
    {
        focusGlimble = null;
        callback?.Invoke();
    });

    /// <summary>Like <see cref="ResetCamera"/>, but remembers who was in focus.</summary>
    public async Flow GoBack()
    {
        using (var back = Zoom(m_defaultDistance, m_settings.zoomSpeed, EasingType.easeInQuad))
            await Step.While(() => back.isRunning);
        await Step.Seconds(REST_SECONDS);
    }

    public async Flow MoveTo(Vector3 position)
    {
        using var glide = Glide(position, m_settings.moveSpeed);
        await Step.While(() => glide.isRunning);
    }

    private Tween Glide(Vector3 position, float seconds, EasingType easing = EasingType.linear)
    {
        m_settings.cameraTarget.velocity = Vector3.Zero;
        return Tweens.Move(target, position, seconds, easing);
    }

    private Tween Zoom(float distance, float seconds, EasingType easing, Action? completed = null) =>
        Tweens.Value(m_field, m_field.FieldCamera.distance, distance, seconds, value => m_field.FieldCamera.distance = value, easing, completed);
}
