namespace Kelvo.UI;

/// <summary>A button in a list that scrolls: a drag that begins on it moves the list, and lets go of the button if it is long.</summary>
public sealed class UIAnimatorInScrollRect : UIAnimator, IPointerDrag
{
    private ScrollRect? m_scrollRect;

    public new void Initialize(IReadOnlyDictionary<UIAnimation, int> animStateNameDic, bool isPlayIdle = false, ButtonType buttonType = ButtonType.None)
    {
        isDragCancel = true;
        base.Initialize(animStateNameDic, isPlayIdle, buttonType);
    }

    void IPointerDrag.OnInitializePotentialDrag(PointerEvent pointer)
    {
        m_scrollRect = sceneObject.FindInParents<ScrollRect>();
        m_scrollRect?.OnInitializePotentialDrag(pointer);
    }

    void IPointerDrag.OnBeginDrag(PointerEvent pointer) => m_scrollRect?.OnBeginDrag(pointer);
    void IPointerDrag.OnDrag(PointerEvent pointer) => m_scrollRect?.OnDrag(pointer);
    void IPointerDrag.OnEndDrag(PointerEvent pointer) => m_scrollRect?.OnEndDrag(pointer);
}
