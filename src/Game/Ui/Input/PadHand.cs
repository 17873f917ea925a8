namespace Kelvo.Input;

/// <summary>
/// Decides where the hand of pad and keys lies: arrows lead it from button to button, screens say where it begins, and lessons where
/// it helps.
/// </summary>
public sealed class PadHand(InputManager pad)
{
    private const float FIRST_REPEAT = 0.4f, REPEAT = 0.1f;

    private static readonly (Button button, Vector2 direction)[] s_cross =
        [(Button.Up, Vector2.UnitY), (Button.Down, -Vector2.UnitY), (Button.Left, -Vector2.UnitX), (Button.Right, Vector2.UnitX)];

    private readonly OpenScreens m_screens = new();

    /// <summary>What it was led to last, and where a lesson wants what is carried.</summary>
    private PadTarget m_goal, m_wanted;

    /// <summary>What was under it when it tapped, and what of that a lesson wants carried.</summary>
    private PadTarget? m_tapped;
    private PadTarget m_chosen;

    /// <summary>Where the mouse was when the last screen opened.</summary>
    private Vector2 m_handBefore;

    /// <summary>The first button of that screen has not come yet.</summary>
    private bool m_isComing;

    /// <summary>Seconds until an arrow that is held leads on.</summary>
    private float m_untilRepeat;

    /// <summary>What the hand was led to, unless it has left.</summary>
    private PadTarget? goal
    {
        get => pad.screenPosition == m_goal.place ? m_goal : null;
        set => pad.screenPosition = (m_goal = value ?? default).place;
    }

    /// <summary>Where it is shown: beside the words of the button to which it was led.</summary>
    public Vector2 position => pad.screenPosition - new Vector2(0, goal?.low ?? 0);

    public bool isFromAbove => goal is { isFromAbove: true };

    /// <summary>What it was led to has gone, and nothing else has led it on.</summary>
    public bool isLeftBehind => goal is { } now &&
        (now.isAbandoned || !now.isThere || now.guide != null && !IsShown(now.guide) || now.button != null && !UIUtility.IsGUIHit(now.place, now.button));

    /// <summary>The hand of a lesson lies there, too.</summary>
    public bool isGuided => IsShown(goal?.guide);

    /// <summary>A tap means the same everywhere, buttons apart.</summary>
    public static bool isTapAnywhere => Device.textEntry.current != null || GeneralDialog.windowInCount == 0 && TapBackgroundTransparent.instance is { isCatching: true };

    /// <summary>On the screen. Nothing lies on its outermost edge.</summary>
    public static Vector2 Keep(Vector2 place) => Vector2.Clamp(place, Vector2.One, Screen.size - Vector2.One);

    /// <summary>To be called once a frame.</summary>
    /// <returns>Whether it now shows where a screen begins: what is pressed then does nothing else.</returns>
    internal bool Move()
    {
        var isLed = FollowScreens();
        if (!isLed)
            Steer();
        GoOn();
        FollowGoal();
        return isLed;
    }

    /// <summary>The screens have gone with their scene.</summary>
    internal void Forget() => m_screens.Forget();

    /// <summary>Lays it on a button. Screens say where it begins with <see cref="UIAnimatorManager.BeginAt(int, Component[])"/>.</summary>
    public void PointAt(SceneObject button) => goal = Uncover(PadTarget.Of(button));

    /// <summary>Lays it on a thing of the scene, for whoever plays with pad or keys.</summary>
    public void PointAt(ITappable thing)
    {
        if (!pad.isMouseUsed && ((Component)thing).Find<Collider>() is { } body && Pressables.FindPlace(body) is { } place)
            goal = PadTarget.Of(body, place);
    }

    /// <summary>Leaves it in its place, though the button that was pressed there goes.</summary>
    public void Stay() => m_goal = m_goal with { button = null };

    // ---- Screens

    /// <summary>
    /// The hand begins on the first button of whatever opens, returns when that has closed, and goes on when its button has gone. Who
    /// takes up pad or keys after the mouse sees it first, unless the mouse lies on a button.
    /// </summary>
    private bool FollowScreens()
    {
        var before = m_screens.Refresh(goal ?? new(pad.screenPosition), out var isNew);
        if (isNew)
            (m_handBefore, m_isComing) = (pad.screenPosition, !pad.isMouseUsed);
        if (pad.inputModule.carried != null)
            return false;
        if (pad.isMouseUsed)
        {
            if (!pad.GetAnyButton())
                return false;
            var isMeant = pad.screenPosition != m_handBefore && !Pressables.IsAstray(pad.screenPosition);
            return !isMeant && Lead();
        }
        if (before != null)
            goal = before;
        if (!m_isComing && (m_screens.top == null || goal is not { isThere: false, isAbandoned: false }))
            return false;
        if (Lead())
            return true;
        if (!m_isComing)
            m_goal = m_goal with { isAbandoned = true };
        return false;
    }

    /// <summary>A tap that would reach nothing leads to the first button instead.</summary>
    internal bool LeadAstray() => m_screens.top != null && Pressables.IsAstray(pad.screenPosition) && Lead();

    private bool Lead()
    {
        // Lessons lead the hand themselves, and where a tap means the same everywhere there is nowhere to go.
        var isAlone = GeneralDialog.windowInCount == 0;
        m_isComing &= !isAlone || !IsShown(m_wanted.guide);
        if (isAlone && IsShown(m_wanted.guide) || isTapAnywhere || m_screens.top?.first is not { isActiveInHierarchy: true } first)
            return false;
        m_isComing = false;
        m_untilRepeat = FIRST_REPEAT; // the arrow that has shown the hand takes it no farther
        PointAt(first);
        pad.TakeUp();
        return true;
    }

    // ---- Arrows

    /// <summary>The cross takes the hand from button to button; held, on and on through a list, but not out of it.</summary>
    private void Steer()
    {
        foreach (var (button, direction) in s_cross)
        {
            var isPressed = pad.GetButtonDown(button);
            if (!isPressed && (!pad.GetButton(button) || (m_untilRepeat -= Time.unscaledDelta) > 0))
                continue;
            m_untilRepeat = isPressed ? FIRST_REPEAT : REPEAT;
            if (FindNext(direction) is not { } next)
            {
                if (isPressed && isTapAnywhere && Pressables.FindAt(pad.screenPosition) != null)
                    goal = new(Screen.size / 2); // off the only button, to where a tap means what it means elsewhere
                continue;
            }
            if (!isPressed && (ListOf(next) is not { } list || list != ListOf(m_goal)))
                continue;
            goal = Uncover(next);
            Sight.Aim();
        }

        static IPointerScroll? ListOf(PadTarget target) => target.button is { } button && button.IsAlive() ? button.FindInParents<IPointerScroll>() : null;
    }

    private PadTarget? FindNext(Vector2 direction)
    {
        var carried = pad.inputModule.carried;
        if (carried != null && IsShown(m_wanted.guide))
            return m_wanted;
        carried?.Lift();
        return ButtonSteering.FindNext(pad.screenPosition, direction, carried?.sceneObject);
    }

    /// <summary>What lies in a list is scrolled into view, and the player's look goes to what waits outside the picture or behind buttons.</summary>
    private static PadTarget Uncover(PadTarget target)
    {
        if (target.thing is { } thing && Pressables.FindPlace(thing) == null && thing.Find<ITappable>()?.show is { } show)
        {
            show();
            return target with { place = Keep(target.place) };
        }
        if (target.button is not { } button || button.FindInParents<ScrollRect>() is not { } list)
            return target;
        list.Show((RectTransform)button.transform);
        return PadTarget.Of(button);
    }

    /// <summary>Creatures walk on, buttons slide, and the window changes its shape: the hand stays on what it was led to, until something leads it elsewhere.</summary>
    private void FollowGoal()
    {
        if (pad.isMouseUsed || pad.GetTapButton() || goal == null)
            return;
        if (m_goal.thing is { } thing && thing.IsAlive() && Pressables.FindPlace(thing) is { } place)
            goal = m_goal with { place = place };
        if (m_goal.button is not { } button || !button.IsAlive())
            return;
        if (pad.inputModule.scrollDelta != default && button.FindInParents<IPointerScroll>() != null)
            goal = m_goal with { button = null }; // a list that scrolls moves on below the hand
        else if (button.Find<UIAnimator>() is not { isAnswering: false } && PadTarget.Of(button) is var now && now != m_goal && now.place == Keep(now.place) && UIUtility.IsGUIHit(now.place, button))
            goal = now;
    }

    // ---- Lessons

    /// <summary>Where a lesson shows what to tap, pad and keys tap, too, as long as the player doesn't lead them elsewhere.</summary>
    /// <param name="drop">Where to carry what is there.</param>
    /// <param name="before">Where they were led last; null at first.</param>
    /// <returns>Where they are led now.</returns>
    public Vector2? Follow(Component guide, Vector2 place, Vector2 drop, Vector2? before)
    {
        var isWanted = pad.screenPosition == m_wanted.place;
        m_wanted = new(drop, guide: guide);
        if (pad.GetTapButton())
        {
            // The lesson may know the place only once something is carried.
            if (isWanted && pad.inputModule.carried != null)
                goal = m_wanted;
            return before;
        }
        if (before == null ? !isGuided || m_goal.guide == guide : pad.screenPosition == before)
            goal = new(place, guide: guide);
        return place;
    }

    /// <summary>Who only taps what a lesson wants carried finds the hand where it belongs, and one more tap puts it there. If nothing does, the hand comes back.</summary>
    private void GoOn()
    {
        if (pad.GetTapButtonDown())
            m_tapped = goal;
        if (!pad.GetTapButtonUp() || goal is not { } now || now != m_tapped)
            return;
        if (isGuided && now.guide == m_wanted.guide && now.place != m_wanted.place)
            (goal, m_chosen) = (new(m_wanted.place), now);
        else if (now.place == m_wanted.place && IsShown(m_chosen.guide))
            (goal, m_chosen) = (m_chosen, default);
    }

    private static bool IsShown(Component? guide) => guide.IsAlive() && guide.isActiveAndEnabled;
}
