namespace Kelvo.UI;

using Engine;

/// <summary>A button in a list that scrolls: a drag that begins on it moves the list and lets go of the button.</summary>
public sealed class UIAnimatorInScrollRect : UIAnimator, IPointerDrag
{
    [Authored] private ScrollRect? m_scrollRect;

    public ScrollRect? scrollRect { get => m_scrollRect; set => m_scrollRect = value; }

    public new void Initialize(IReadOnlyDictionary<AnimationType, int> animStateNameDic, bool isPlayIdle = false, ButtonType buttonType = ButtonType.None)
    {
        isDragCancel = true;
        base.Initialize(animStateNameDic, isPlayIdle, buttonType);
    }

    void IPointerDrag.OnInitializePotentialDrag(PointerEvent pointer) => (m_scrollRect as IPointerDrag)?.OnInitializePotentialDrag(pointer);
    void IPointerDrag.OnBeginDrag(PointerEvent pointer) => (m_scrollRect as IPointerDrag)?.OnBeginDrag(pointer);
    void IPointerDrag.OnDrag(PointerEvent pointer) => (m_scrollRect as IPointerDrag)?.OnDrag(pointer);
    void IPointerDrag.OnEndDrag(PointerEvent pointer) => (m_scrollRect as IPointerDrag)?.OnEndDrag(pointer);
}
