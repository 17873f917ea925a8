namespace Engine;

// A component that has one of these interfaces is told what pointers do to its element. Each event climbs from the element
// under the pointer to the first one that handles it. Entering, leaving, lifting and dropping are told by PointerEvents.

public interface IPointerDown { void OnPointerDown(PointerEvent pointer); }

/// <summary>Pressed and lifted on the same element.</summary>
public interface IPointerClick { void OnPointerClick(PointerEvent pointer); }

public interface IPointerDrag
{
    /// <summary>Pressed; it may become a drag.</summary>
    void OnInitializePotentialDrag(PointerEvent pointer) { }
    void OnBeginDrag(PointerEvent pointer);
    void OnDrag(PointerEvent pointer);
    void OnEndDrag(PointerEvent pointer);
}

public interface IPointerScroll { void OnScroll(PointerEvent pointer); }

/// <summary>The chosen element takes the keys. There is one at a time; see <see cref="EventSystem.selected"/>.</summary>
public interface ISelectable
{
    void OnSelected();
    void OnDeselected();

    /// <summary>Confirmed by the Enter key.</summary>
    void OnSubmit() { }
}
