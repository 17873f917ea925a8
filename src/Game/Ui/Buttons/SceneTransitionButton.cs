namespace Kelvo.Common;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>One of several buttons that lead from scene to scene. That of the scene one is in stays pressed and answers nothing.</summary>
public sealed class SceneTransitionButton : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [Press] = 0x6F8105E1,
        [Return] = unchecked((int)0xC55167A9),
        [Release] = unchecked((int)0xA190CA98),
        [Select] = 0x293DB266,
    };

    [Authored] internal UIAnimator m_button;

    private readonly Subject<Unit> m_onPointerDown = new();
    private readonly Subject<Unit> m_onPointerUp = new();

    public Observable<Unit> OnPointerDownObservable => m_onPointerDown;
    public Observable<Unit> OnPointerUpObservable => m_onPointerUp;

    public void Setup(bool isCurrentScene)
    {
        m_button.Initialize(s_states);
        if (isCurrentScene)
            return;
        var pointer = PointerEvents.Of(m_button.sceneObject);
        pointer.pressed.Subscribe(_ =>
        {
            m_onPointerDown.OnNext(Unit.Default);
            m_button.PlayOnPressAnimation();
        }).AddTo(this);
        pointer.released.Subscribe(_ =>
        {
            m_onPointerUp.OnNext(Unit.Default);
            m_button.PlayOnReturnAnimation();
        }).AddTo(this);
    }

    public void SetCurrentSelect() => m_button.PlaySelectAnimation();
}
