namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampFieldManager;
using static Kelvo.BaseCamp.CampStaff;

/// <summary>
/// The player's look at the camp: moves the camera by finger, wheel and pad, finds out what a tap means, and lets the HUD go when
/// nothing has been done for a while.
/// </summary>
internal sealed class FieldView
{
    private const float ZOOM_DISTANCE = 30;

    /// <summary>From that distance whoever is taller would stand behind its card.</summary>
    private const float TALLEST = 5;
    private const float SIGHT = 1000;

    /// <summary>So much farther out than its body a creature still feels a tap.</summary>
    private const float REACH = 1.5f;

    private const float GLIDE_SECONDS = 0.5f;
    private const float REST_SECONDS = 0.5f;
    private const float PAD_RATE = 30;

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
    private readonly float m_defaultDistance;
    private Vector3 m_move;
    private float m_noOperationTime;

    /// <summary>The player has done something in this frame.</summary>
    private bool m_isOperation;

    /// <summary>Where the mouse was last, or the hand that the keys move.</summary>
    private Vector2 m_hand;

    public FieldView(BaseCampFieldManager field, Settings settings)
    {
        (m_field, m_settings) = (field, settings);
        m_defaultDistance = field.FieldCamera.distance;
        field.Get<TransformGesture>().transformed.Subscribe(OnScreenTransform).AddTo(field);
        field.Get<TapGesture>().tapped.Subscribe(OnTap).AddTo(field);
    }

    public BaseCampCharacter? focusGlimble { get; private set; }

    private Transform target => m_settings.cameraTarget.transform;
    private bool canMove => m_field.fieldStateType is not (FieldStateType.AllLock or FieldStateType.GoodsRotate or FieldStateType.Visit);

    public void Reset()
    {
        m_isOperation = false;
        m_noOperationTime = 0;
    }

    public void Update()
    {
        UpdatePadMove();
        UpdateCameraMove();
    }

    public void LateUpdate()
    {
        // Whoever moves the mouse is on the way to a button; a finger has no way there.
        var hand = InputManager.isExistAndActive ? InputManager.instance.screenPosition : EngineInput.pointerPosition;
        m_isOperation |= hand != m_hand && EngineInput.touchCount == 0;
        m_hand = hand;
        if (TutorialProgress.IsFinished())
            UpdateCommonUI();
        m_isOperation = false;
    }

    // ---- Moving about

    private void OnScreenTransform(TransformGesture gesture)
    {
        if (!canMove)
            return;
        m_isOperation = true;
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
        m_isOperation = true;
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

    // ---- Taps

    private void OnTap(TapGesture gesture)
    {
        if (m_field.fieldStateType is FieldStateType.AllLock or FieldStateType.Visit || m_field.fieldStateType == FieldStateType.Free && Controls.hasJustUncovered)
            return;
        m_isOperation = true;
        // The first tap only brings the HUD back.
        if (isHudAway || !UIUtility.Can3DTap(gesture.screenPosition) || EngineCamera.main is not { } camera)
            return;
        if (m_field.fieldStateType == FieldStateType.Free && FindSigned(gesture.screenPosition) is { } signed)
        {
            if (TryCheckOnTap(signed.sceneObject))
                LookAt(signed.worldCenter);
            return;
        }
        var (origin, direction) = camera.ScreenRay(gesture.screenPosition);
        var touched = m_field.fieldStateType == FieldStateType.Goods ? FindMarked(origin, direction)
            : Physics.Raycast(origin, direction, SIGHT, Physics.ALL_LAYERS, out var hit) ? hit.collider : null;
        if (m_field.fieldStateType == FieldStateType.Free && touched?.Find<BaseCampCharacter>() == null && !IsAnswering(touched?.Find<BaseCampCookingPot>()))
            touched = FindBeside(origin, direction) ?? touched;
        if (touched != null && TryCheckOnTap(FindMeant(touched, origin, direction)))
            LookAt(touched.worldCenter);
    }

    /// <summary>The nearest place for the chosen goods. Others and whoever stands before it have no mark there.</summary>
    private static Collider? FindMarked(Vector3 origin, Vector3 direction)
    {
        return goods.BaseCampGoodsList.Where(place => place.Category == goods.SelectGoodsData?.category).Select(static place => place.Find<Collider>())
            .Where(place => place is { isActiveAndEnabled: true } && place.TryHit(origin, direction, out _))
            .MinBy(place => Vector3.DistanceSquared(place!.worldCenter, origin));
    }

    /// <summary>The guest, pot or bench whose sign is there: the sign asks for a tap, too.</summary>
    private Collider? FindSigned(Vector2 point)
    {
        var guests = m_field.creatures.Where(HasSign).Select(static guest => guest.Find<Collider>());
        var pots = BaseCampPotManager.instance.BaseCampCookingPots.Where(pot => IsAnswering(pot) && HasSign(pot)).Select(static pot => pot.Find<Collider>());
        var benches = goods.BaseCampGoodsList.Where(bench => bench.isAnswering && HasSign(bench)).Select(static bench => bench.Find<Collider>());
        return guests.Concat(pots).Concat(benches).FirstOrDefault(static thing => thing is { isActiveAndEnabled: true });

        bool HasSign(ITappable thing) => thing.sign is { sceneObject.isActiveInHierarchy: true } sign && sign.Contains(point);
    }

    /// <summary>Ears, hats and tails stick out of the place that a creature takes up.</summary>
    private SphereCollider? FindBeside(Vector3 origin, Vector3 direction) => m_field.creatures.Select(static creature => creature.Find<SphereCollider>())
        .Where(body => body is { isActiveAndEnabled: true } && DistanceTo(body, origin, direction) < body.worldRadius * REACH)
        .MinBy(body => DistanceTo(body!, origin, direction));

    private static float DistanceTo(Collider collider, Vector3 origin, Vector3 direction) => Vector3.Cross(collider.worldCenter - origin, direction).Length();

    /// <summary>
    /// A creature takes up more room than one sees. A guest behind a friend is meant: it waits for an answer. Between a creature and
    /// a pot behind it, it is the one whose middle is nearer to the tap.
    /// </summary>
    private SceneObject FindMeant(Collider hit, Vector3 origin, Vector3 direction)
    {
        if (hit.Find<BaseCampCharacter>() is not { } creature)
            return hit.sceneObject;
        if (creature.IsMember)
            hit = m_field.creatures.Where(static one => !one.IsMember).Select(static guest => guest.Find<Collider>())
                .FirstOrDefault(guest => guest is { isActiveAndEnabled: true } && guest.TryHit(origin, direction, out _)) ?? hit;
        var (meant, nearest) = (hit.sceneObject, DistanceTo(hit, origin, direction));
        foreach (var pot in pots.BaseCampCookingPots)
            if (IsAnswering(pot) && pot.Find<BoxCollider>() is { isActiveAndEnabled: true } place && DistanceTo(place, origin, direction) < nearest)
                (meant, nearest) = (pot.sceneObject, DistanceTo(place, origin, direction));
        return meant;
    }

    /// <returns>Whether the camera should glide there.</returns>
    private bool TryCheckOnTap(SceneObject hit)
    {
        switch (m_field.fieldStateType)
        {
            case FieldStateType.Free when hit.Find<BaseCampCharacter>() is { } creature:
                return Greet(creature);
            case FieldStateType.Free when hit.Find<BaseCampCookingPot>() is { } pot && IsAnswering(pot):
                return kitchen.OnTapPot(pot);
            case FieldStateType.Free when hit.Find<BaseCampGoods>() is { isAnswering: true } bench:
                bench.GoToBench();
                break;
            case FieldStateType.Goods or FieldStateType.GoodsRotate when hit.Find<BaseCampGoods>() is { } place:
                goods.SetupGoodsMenu(place, m_field.fieldStateType);
                break;
        }
        return false;
    }

    /// <summary>One that is served, and any in most lessons, has nothing to say.</summary>
    internal static bool IsAnswering(BaseCampCookingPot? pot) => CanCook() && pot?.CurrentStateType is
        BaseCampCookingPot.StateType.Blank or BaseCampCookingPot.StateType.Cooking or BaseCampCookingPot.StateType.FinishCooking;

    private static bool CanCook() => TutorialProgress.GetNow() is
        TutorialSeq.Seq_2100_Guide_BaseCamp or TutorialSeq.Seq_2700_Guide_BaseCamp or TutorialSeq.Seq_3000_Guide_BaseCamp or
        TutorialSeq.Seq_3620_Guide_BaseCamp or TutorialSeq.Finish;

    private bool Greet(BaseCampCharacter creature)
    {
        SoundManager.instance.PlayGlimbleVoice(creature.sceneObject, creature.SaveCharacterData.monsterNo, creature.SaveCharacterData.formNo, SoundManager.VoiceType.Normal);
        if (creature.IsMember)
        {
            m_field.Run(PlayZoomTapGlimble(creature));
            return true;
        }
        m_field.Run(BaseCampCookingManager.Welcome(creature));
        return false;
    }

    private async Flow PlayZoomTapGlimble(BaseCampCharacter creature)
    {
        using var hold = Controls.Hold(m_field);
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

    /// <summary>Back to the usual distance; what the camera looks at stays.</summary>
    public void ResetCamera(Action? callback) => Zoom(m_defaultDistance, m_settings.zoomSpeed, EasingType.easeInQuad, () =>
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

    // ---- The HUD gives way to the camp

    private void UpdateCommonUI()
    {
        if (m_field.fieldStateType != FieldStateType.Free)
        {
            m_noOperationTime = 0; // the player is busy elsewhere
            return;
        }
        if (m_isOperation)
        {
            if (isHudAway)
                ShowCommonUI(true);
            m_noOperationTime = 0;
            return;
        }
        if (m_noOperationTime < m_settings.hideCommonUiTime)
            m_noOperationTime += Time.delta;
        else if (!isHudAway)
        {
            m_noOperationTime = 0;
            ShowCommonUI(false);
        }
    }

    /// <summary>It has left the player alone with the camp. Windows that have closed since may have brought it back.</summary>
    private bool isHudAway => m_field.fieldStateType == FieldStateType.Free && !hud.isShown && TutorialProgress.IsFinished();

    /// <summary>The camp's own button goes with the HUD.</summary>
    private static void ShowCommonUI(bool isShown) => hud.SetupAllCommonUI(isShown ? CommonUIManager.AnimationType.In : CommonUIManager.AnimationType.Out);
}
