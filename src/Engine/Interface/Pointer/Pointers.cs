using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>
/// Turns the touches of a frame into events for widgets and for objects in a world, which is what a <see cref="Camera"/> shows: castle, map or battlefield.
/// </summary>
public static class Pointers
{
    /// <summary>A press that moves by less than this is not a drag.</summary>
    const float DragDistance = 8;
    const double DoubleClickSeconds = 0.3;

    static readonly Dictionary<int, PointerEvent> s_Pointers = [];

    /// <summary>Called for each pointer after the hit test and before any event is dispatched. If it returns false, the pointer hits nothing.</summary>
    public static Func<PointerEvent, SceneObject, bool>? Gate { get; set; }

    /// <summary>
    /// Raised for every press before it is dispatched, with the object that it hits, or
    /// null. If a listener hides that object, the press goes to what lies below it.
    /// </summary>
    public static event Action<SceneObject?>? PressBegan;

    /// <summary>
    /// For how many seconds the player has been clicking in quick succession, at any place. Nobody can have read what has appeared since the first click, so
    /// the clicks aren't meant for it.
    /// </summary>
    public static double SecondsOfSeries => StrayPresses.SecondsOfSeries;

    /// <summary>Raised when an object is clicked, before the object itself is told.</summary>
    public static event Action<SceneObject>? Clicked;

    /// <summary>The object at this place of the interface, regardless of the <see cref="Gate"/>.</summary>
    public static SceneObject? At(Vector2 position) => HitTest.Find(position) ?? InWorlds(position * Interface.Scale);

    /// <summary>The object that the mouse points at, or null.</summary>
    public static SceneObject? UnderMouse => s_Pointers.GetValueOrDefault(InputState.Mouse)?.Hit;

    /// <summary>Whether the object reacts to presses.</summary>
    public static bool Takes(SceneObject item) =>
        item is Widget { HasClick: true } || Listens<IPointerDownHandler>(item) || Listens<IPointerClickHandler>(item) || Listens<IDragHandler>(item);

    /// <summary>Whether the interface lies under this place of the screen; worlds ignore such presses.</summary>
    public static bool IsOverInterface(Vector2 pixels) => HitTest.Find(Interface.ToUnits(pixels)) is not null;

    /// <summary>Clicks an object without a pointer, for presses with a key.</summary>
    public static void Click(SceneObject item)
    {
        PressBegan?.Invoke(item);
        if (!item.ActiveInTree) return;
        PointerEvent pointer = Get(InputState.Keys);
        pointer.Hit = item;
        if (item is Widget { WorldBox: var box }) pointer.Position = pointer.PressPosition = new Vector2(box.MidX, box.MidY);
        SceneObject? pressed = Tell<IPointerDownHandler>(item, pointer, static (target, e) => target.OnPointerDown(e));
        TellOnly<IPointerUpHandler>(pressed, pointer, static (target, e) => target.OnPointerUp(e));
        if (FindClickable(item) is { } target) Click(target, pointer);
    }

    static void Click(SceneObject target, PointerEvent pointer)
    {
        Clicked.RaiseSafely(target);
        (target as Widget)?.OnClick();
        TellOnly<IPointerClickHandler>(target, pointer, static (listener, e) => listener.OnPointerClick(e));
    }

    internal static void Dispatch()
    {
        StrayPresses.CountFrame();
        bool isMousePressed = false;
        foreach (Touch touch in InputState.Touches)
        {
            isMousePressed |= touch.FingerId == InputState.Mouse;
            Follow(touch);
        }
        if (!isMousePressed) Hover();
    }

    internal static void Reset()
    {
        s_Pointers.Clear();
        StrayPresses.Reset();
        Gate = null;
    }

    static PointerEvent Get(int id) => s_Pointers.TryGetValue(id, out PointerEvent? pointer) ? pointer : s_Pointers[id] = new PointerEvent(id);

    static void MoveTo(PointerEvent pointer, Vector2 pixels)
    {
        Vector2 position = Interface.ToUnits(pixels);
        pointer.Movement = position - pointer.Position;
        pointer.Position = position;
        SceneObject? hit = HitTest.Find(position) ?? InWorlds(pixels);
        pointer.Hit = hit is not null && IsLetThrough(pointer, hit) ? hit : null;
    }

    static bool IsLetThrough(PointerEvent pointer, SceneObject hit)
    {
        try { return Gate?.Invoke(pointer, hit) ?? true; }
        catch (Exception exception)
        {
            // If the gate fails, it lets everything through: otherwise the player could press nothing any more.
            Log.Error("The gate of the pointers", exception);
            return true;
        }
    }

    /// <summary>The object at this place. If several worlds have one there, that of the uppermost world.</summary>
    static SceneObject? InWorlds(Vector2 pixels)
    {
        (SceneObject? found, int depth) = (null, int.MinValue);
        for (int i = 0; i < Camera.Active.Count; i++)
        {
            Camera camera = Camera.Active[i];
            if (camera.Depth >= depth && camera.HitAt(pixels) is { } hit) (found, depth) = (hit, camera.Depth);
        }
        return found;
    }

    static void Hover()
    {
        PointerEvent pointer = Get(InputState.Mouse);
        if (InputState.HasHover) MoveTo(pointer, InputState.PointerPosition);
        else pointer.Hit = null;
        Enter(pointer, pointer.Hit);
        pointer.Wheel = InputState.Wheel;
        if (pointer.Wheel != default) Tell<IScrollHandler>(pointer.Hit, pointer, static (target, e) => target.OnScroll(e));
    }

    static void Follow(Touch touch)
    {
        PointerEvent pointer = Get(touch.FingerId);
        MoveTo(pointer, touch.Position);
        if (touch.Phase == TouchPhase.Began) Press(pointer);
        else if (pointer.Movement != default) Drag(pointer);
        if (touch.IsOver) Release(pointer, touch.Phase == TouchPhase.Canceled);
        else Enter(pointer, pointer.Hit);
    }

    static void Press(PointerEvent pointer)
    {
        if (StrayPresses.Catch(pointer))
        {
            (pointer.Pressed, pointer.Dragged, pointer.DragTarget) = (null, null, null);
            return;
        }
        pointer.PressPosition = pointer.Position;
        pointer.Movement = default;
        pointer.Dragged = null;
        PressBegan?.Invoke(pointer.Hit);
        if (pointer.Hit is { ActiveInTree: false }) MoveTo(pointer, pointer.Position * Interface.Scale);
        Enter(pointer, pointer.Hit);
        SceneObject? before = pointer.ClickTarget;
        pointer.Pressed = Tell<IPointerDownHandler>(pointer.Hit, pointer, static (target, e) => target.OnPointerDown(e));
        pointer.ClickTarget = MeantBy(pointer.Hit);
        StrayPresses.Remember(pointer);
        pointer.DragTarget = Find<IDragHandler>(pointer.Hit);
        pointer.Pressed ??= pointer.ClickTarget;
        bool isQuick = before is not null && before == pointer.ClickTarget && GameTime.RealtimeSinceStartup - pointer.PressTime < DoubleClickSeconds;
        pointer.ClickCount = isQuick ? pointer.ClickCount + 1 : 1;
        pointer.PressTime = GameTime.RealtimeSinceStartup;
    }

    static void Drag(PointerEvent pointer)
    {
        if (pointer.DragTarget is null) return;
        if (pointer.Dragged is null)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < DragDistance) return;
            // If the player pressed a button and now drags the list around it, the button is released without a click.
            if (pointer.Pressed != pointer.DragTarget) LetGo(pointer);
            pointer.Dragged = pointer.DragTarget;
            TellOnly<IDragHandler>(pointer.Dragged, pointer, static (target, e) => target.OnBeginDrag(e));
        }
        TellOnly<IDragHandler>(pointer.Dragged, pointer, static (target, e) => target.OnDrag(e));
    }

    static void Release(PointerEvent pointer, bool isCanceled)
    {
        bool isClick = pointer.Pressed is not null && pointer.Dragged is null && !isCanceled;
        LetGo(pointer);
        if (pointer.Dragged is not null)
        {
            if (!isCanceled) Tell<IDropHandler>(pointer.Hit, pointer, static (target, e) => target.OnDrop(e));
            TellOnly<IDragHandler>(pointer.Dragged, pointer, static (target, e) => target.OnEndDrag(e));
        }
        if (isClick && pointer.ClickTarget is { IsDestroyed: false } target && FindClickable(pointer.Hit) == target) Click(target, pointer);
        pointer.Dragged = pointer.DragTarget = null;
        if (pointer.Id != InputState.Mouse) Enter(pointer, null);
    }

    static void LetGo(PointerEvent pointer)
    {
        SceneObject? pressed = pointer.Pressed;
        pointer.Pressed = null;
        TellOnly<IPointerUpHandler>(pressed, pointer, static (target, e) => target.OnPointerUp(e), isEnd: true);
    }

    static void Enter(PointerEvent pointer, SceneObject? hit)
    {
        SceneObject? now = Find<IPointerEnterHandler>(hit) ?? Find<IPointerExitHandler>(hit);
        if (now == pointer.Hovered) return;
        SceneObject? before = pointer.Hovered;
        pointer.Hovered = now;
        TellOnly<IPointerExitHandler>(before, pointer, static (target, e) => target.OnPointerExit(e), isEnd: true);
        TellOnly<IPointerEnterHandler>(now, pointer, static (target, e) => target.OnPointerEnter(e));
    }

    /// <summary>Calls the nearest listener from the object upwards. Returns the object on which it was found, or null.</summary>
    static SceneObject? Tell<T>(SceneObject? from, PointerEvent pointer, Action<T, PointerEvent> call) where T : class
    {
        SceneObject? target = Find<T>(from);
        TellOnly(target, pointer, call);
        return target;
    }

    /// <param name="isEnd">
    /// whether the event ends something that the target was told of. The target is then called even if
    /// it is hidden or destroyed: otherwise what it has opened meanwhile would stay for ever.
    /// </param>
    static void TellOnly<T>(SceneObject? target, PointerEvent pointer, Action<T, PointerEvent> call, bool isEnd = false) where T : class
    {
        if (target is null || (target.IsDestroyed && !isEnd)) return;
        try
        {
            if (target is T own) call(own, pointer);
            for (int i = 0; i < target.Behaviours.Count; i++)
                if (target.Behaviours[i] is T { } listener && (isEnd || target.Behaviours[i].IsActiveAndEnabled)) call(listener, pointer);
        }
        catch (Exception exception)
        {
            Log.Error($"{typeof(T).Name} of '{target}'", exception);
        }
    }

    static SceneObject? Find<T>(SceneObject? from) where T : class
    {
        for (SceneObject? at = from; at is not null; at = at.Parent)
            if (Listens<T>(at)) return at;
        return null;
    }

    internal static SceneObject? FindClickable(SceneObject? from)
    {
        for (SceneObject? at = from; at is not null; at = at.Parent)
            if (IsClicked(at)) return at;
        return null;
    }

    /// <summary>Whether the object reacts to clicks: a list that is only dragged doesn't.</summary>
    public static bool IsClicked(SceneObject item) => item is Widget { HasClick: true } || Listens<IPointerClickHandler>(item);

    /// <summary>
    /// The object that a press on this one is meant for. Objects of a world react without a click: they distinguish a tap from a pan themselves.
    /// </summary>
    internal static SceneObject? MeantBy(SceneObject? hit) => FindClickable(hit) ?? (hit is Widget ? null : Find<IPointerDownHandler>(hit));

    /// <summary>The same, but it also finds widgets that react to the press itself and not to a click.</summary>
    internal static SceneObject? PressedBy(SceneObject? hit) => MeantBy(hit) ?? Find<IPointerDownHandler>(hit);

    static bool Listens<T>(SceneObject item)
    {
        if (item is T) return true;
        // By index, without an enumerator, because this runs in every frame.
        for (int i = 0; i < item.Behaviours.Count; i++)
            if (item.Behaviours[i] is T && item.Behaviours[i].IsActiveAndEnabled) return true;
        return false;
    }

    /// <summary>Whether the object itself implements one of the interfaces for pointer events.</summary>
    internal static bool IsListener(object item) =>
        item is IPointerDownHandler or IPointerClickHandler or IDragHandler or IPointerEnterHandler or IPointerExitHandler or IDropHandler or IScrollHandler;
}
