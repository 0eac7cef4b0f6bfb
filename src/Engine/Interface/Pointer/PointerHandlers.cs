namespace Tyrmoria.Engine;

// A widget or a behaviour implements these interfaces to get pointer events. An event
// goes to the object that was hit or to the nearest one above it that listens.

public interface IPointerDownHandler { void OnPointerDown(PointerEvent pointer); }

/// <summary>Called for the object that took the press, wherever the finger is lifted.</summary>
public interface IPointerUpHandler { void OnPointerUp(PointerEvent pointer); }

/// <summary>Pressed and released on the same object, without dragging.</summary>
public interface IPointerClickHandler { void OnPointerClick(PointerEvent pointer); }

public interface IPointerEnterHandler { void OnPointerEnter(PointerEvent pointer); }
public interface IPointerExitHandler { void OnPointerExit(PointerEvent pointer); }

public interface IDragHandler
{
    void OnBeginDrag(PointerEvent pointer) { }
    void OnDrag(PointerEvent pointer);
    void OnEndDrag(PointerEvent pointer) { }
}

/// <summary>Something was dragged from elsewhere and let go here.</summary>
public interface IDropHandler { void OnDrop(PointerEvent pointer); }

/// <summary>The wheel was turned over it.</summary>
public interface IScrollHandler { void OnScroll(PointerEvent pointer); }
