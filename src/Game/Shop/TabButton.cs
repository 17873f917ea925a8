/*
 * Reports a press by sending the tab's index and leaves the choice of page to the subscriber, who
 * has to call Select on one tab and UnSelect on the others. The animator and the page's visibility
 * change together in these two methods.
 */
namespace Kelvo.FriendlyShop;

/// <summary>A tab of the shop with the page that it shows.</summary>
public sealed class TabButton : Component
{
    [Authored] private UIAnimator m_animator;
    [Authored] private SceneObject m_content;

    private readonly Subject<int> m_pointerDown = new();
    private int m_index;

    /// <summary>Tells its own index.</summary>
    public Observable<int> OnPointerDownObservable => m_pointerDown;

    public void Initialize(int index, UIAnimatorManager buttons)
    {
        m_index = index;
        m_animator.Initialize(ButtonStates.tab);
        m_animator.SetupTouchType(UIAnimator.TouchType.Press);
        m_animator.OnPress.Subscribe(_ =>
        {
            m_animator.ResetDown();
            m_pointerDown.OnNext(m_index);
        }).AddTo(this);
        // During the lesson the tabs after the first get an entry only for the finished tutorial;
        // tab 0 gets no interrupt here.
        if (ShopGuide.IsTutorialEnable() && index > 0)
            m_animator.SetupButtonInterrupt(new() { seqDataDictionary = { [TutorialSeq.Finish] = new(isForce: false) }, touchType = UIAnimator.TouchType.Press });
        buttons.Regist((int)FriendlyShopManager.UILayer.Main, m_animator);
        // Starts with its page hidden, so nothing shows until Select is called.
        UnSelect();
    }

    public void Select(float normalizedTime)
    {
        m_animator.SetTime(UIAnimation.Select, normalizedTime);
        m_content.SetActive(true);
    }

    public void UnSelect()
    {
        m_animator.PlayUnSelectAnimation();
        m_content.SetActive(false);
    }
}
