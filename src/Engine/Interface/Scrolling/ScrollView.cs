using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Engine;

/// <summary>
/// A window onto something longer than itself. It is dragged, thrown, turned with the wheel or set by code, and gives way
/// a little at its ends.
/// </summary>
public class ScrollView : Widget, IDragHandler, IScrollHandler, IPointerDownHandler
{
    const float WheelStep = 110, WheelSpeed = 14, BackSpeed = 12;
    const float Friction = 0.135f, Slowest = 12, Stiffness = 0.55f;
    const float BarWidth = 8, BarRoom = 20, SignSide = 26;

    readonly SceneObject m_Clock;
    float m_Position, m_Speed;
    float? m_Goal;
    bool m_IsDragged;

    /// <summary>What the player drags instead of this view: the view around it, or something taken out of its contents.</summary>
    IDragHandler? m_DraggedInstead;
    IDragHandler? m_Removable;
    Tween? m_Way;
    Action? m_WhenSeen;

    /// <summary>The size of the window, and the length of the view in it, for which the contents were arranged.</summary>
    (int Width, int Height, float View) m_Window;

    public ScrollView(string name = "", SceneObject? parent = null) : base(name, parent)
    {
        Hit = true;
        Content = new Box("content", this) { Gap = 8 };
        m_Clock = new SceneObject("clock", this);
        m_Clock.Add(new Clock(this));
        m_Clock.SetActive(false);
    }

    /// <summary>Holds what is scrolled.</summary>
    public Box Content { get; }

    public bool Horizontal { get; set => Change(ref field, value); }

    /// <summary>false: the player can't scroll it.</summary>
    public bool Scrollable { get; set; } = true;

    /// <summary>Whether there is a scroll bar; a vertical view keeps room for it.</summary>
    public bool Bar { get; set => Change(ref field, value); } = true;

    public virtual float Gap { get => Content.Gap; set => Content.Gap = value; }
    public Padding Pad { get => Content.Pad; set => Content.Pad = value; }

    /// <summary>
    /// Called for each drag. Returns what the player takes along if the drag goes
    /// across the view or out of its side; null if nothing there can be taken.
    /// </summary>
    [NoAttribute] public Func<PointerEvent, IDragHandler?>? TakeOut { get; set; }

    /// <summary>The position has changed, for whatever reason.</summary>
    public event Action? Scrolled;

    /// <summary>The player let go of it.</summary>
    public event Action? DragEnded;

    protected internal override Widget ParentOf(string tag) => Content;

    float Along(Vector2 v) => Horizontal ? v.X : v.Y;
    float Across(Vector2 v) => Horizontal ? v.Y : v.X;

    bool CanMove => Scrollable && Farthest > 0;

    /// <summary>The view in which this one lies, perhaps as a row of a list. It gets the input that this view has no use for.</summary>
    ScrollView? Around
    {
        get
        {
            SceneObject? above = Parent;
            while (above is not (null or ScrollView)) above = above.Parent;
            return (ScrollView?)above;
        }
    }

    /// <summary>Length of the window and of what is behind it.</summary>
    public float ViewLength => Along(Size);
    public float ContentLength => Along(Content.Size);
    public float Farthest => MathF.Max(0, ContentLength - ViewLength);

    /// <summary>Units from the start. Setting it stops every motion.</summary>
    [NoAttribute]
    public float ScrollPosition
    {
        get => m_Position;
        set
        {
            Stop();
            if (!PutsOff(() => ScrollPosition = value)) MoveTo(Math.Clamp(value, 0, Farthest));
        }
    }

    /// <summary>0 at the start, 1 at the end.</summary>
    [NoAttribute]
    public float Share
    {
        get => Farthest > 0 ? Math.Clamp(m_Position / Farthest, 0, 1) : 0;
        set
        {
            if (!PutsOff(() => Share = value)) ScrollPosition = value * Farthest;
        }
    }

    /// <summary>
    /// Postpones a movement while the view is hidden, because the lengths of its
    /// contents aren't known until it is shown. Returns whether it was postponed.
    /// </summary>
    protected bool PutsOff(Action move)
    {
        if (!IsUpToDate) LayoutNow();
        if (IsUpToDate) return false;
        m_WhenSeen = move;
        return true;
    }

    /// <summary>Glides to a position.</summary>
    public void ScrollTo(float position, float seconds, Ease ease = Ease.OutQuad, Action? arrived = null)
    {
        if (PutsOff(() => ScrollTo(position, seconds, ease, arrived))) return;
        Stop();
        if (seconds <= 0)
        {
            ScrollPosition = position;
            arrived?.Invoke();
            return;
        }
        m_Way = Tweens.To(seconds, () => m_Position, value => MoveTo(value), Math.Clamp(position, 0, Farthest)).InRealTime().WithEase(ease).OwnedBy(this);
        if (arrived is not null) m_Way.OnEnd(arrived);
    }

    public void Stop()
    {
        m_Way?.Kill();
        m_Way = null;
        m_WhenSeen = null;
        m_Goal = null;
        m_Speed = 0;
    }

    void MoveTo(float position)
    {
        if (position == m_Position) return;
        m_Position = position;
        Content.Offset = Horizontal ? new Vector2(-position, 0) : new Vector2(0, -position);
        OnMoved();
        Scrolled?.Invoke();
    }

    protected virtual void OnMoved() { }

    /// <summary>A press on one of the arrows at its sides turns a page, as players expect.</summary>
    public void OnPointerDown(PointerEvent pointer)
    {
        Stop();
        if (!Horizontal || !CanMove) return;
        SKRect box = WorldBox;
        float x = pointer.Position.X;
        if (x < box.Left + SignSide && m_Position > 1 && HasSign(0, pointer.Position.Y)) Turn(-1);
        else if (x > box.Right - SignSide && m_Position < Farthest - 1 && HasSign(Size.X, pointer.Position.Y)) Turn(1);

        void Turn(int way) => ScrollTo(m_Position + way * (ViewLength + Gap), seconds: 0.35f);
        bool HasSign(float edge, float y)
        {
            (float top, float bottom, bool isCut) = Seen(Content, default, m_Position + edge);
            return !isCut && MathF.Abs(y - box.Top - (top + bottom) / 2) <= SignSide;
        }
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        Stop();
        Vector2 way = pointer.Position - pointer.PressPosition;
        m_Removable = TakeOut?.Invoke(pointer);
        m_DraggedInstead = CanMove && MathF.Abs(Along(way)) >= MathF.Abs(Across(way)) ? null : m_Removable ?? Around;
        m_DraggedInstead?.OnBeginDrag(pointer);
        m_IsDragged = Scrollable && m_DraggedInstead is null;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (m_IsDragged && m_Removable is not null && IsBeside(pointer.Position))
        {
            m_IsDragged = false;
            m_DraggedInstead = m_Removable;
            m_DraggedInstead.OnBeginDrag(pointer);
        }
        m_DraggedInstead?.OnDrag(pointer);
        if (!m_IsDragged) return;
        float step = -Along(pointer.Movement);
        bool isBeyond = m_Position + step < 0 || m_Position + step > Farthest;
        MoveTo(m_Position + (isBeyond ? step * Stiffness : step));
        float seconds = MathF.Max(GameTime.UnscaledDeltaTime, 0.001f);
        m_Speed = m_Speed * 0.6f + step / seconds * 0.4f;
        Wake();
    }

    bool IsBeside(Vector2 at)
    {
        SKRect box = WorldBox;
        return Horizontal ? at.Y < box.Top || at.Y > box.Bottom : at.X < box.Left || at.X > box.Right;
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (m_DraggedInstead is not null)
        {
            m_DraggedInstead.OnEndDrag(pointer);
            m_DraggedInstead = null;
            return;
        }
        m_IsDragged = false;
        Wake();
        DragEnded?.Invoke();
    }

    public void OnScroll(PointerEvent pointer)
    {
        if (!CanMove)
        {
            Around?.OnScroll(pointer);
            return;
        }
        float turned = pointer.Wheel.Y != 0 ? -pointer.Wheel.Y : pointer.Wheel.X;
        float goal = Math.Clamp((m_Goal ?? m_Position) + turned * WheelStep, 0, Farthest);
        Stop();
        m_Goal = goal;
        Wake();
    }

    void Wake() => m_Clock.SetActive(true);

    /// <summary>Moves the view on by one frame. The clock is switched off when nothing moves any more.</summary>
    void Advance(float seconds)
    {
        if (m_IsDragged)
        {
            // If the player holds the view still before letting go, it isn't thrown.
            m_Speed *= MathF.Pow(0.001f, seconds * 4);
            return;
        }
        if (m_Goal is { } goal) MoveTo(MathF.Abs(goal - m_Position) < 0.5f ? goal : m_Position + (goal - m_Position) * MathF.Min(1, seconds * WheelSpeed));
        else if (m_Position < 0 || m_Position > Farthest)
        {
            float end = m_Position < 0 ? 0 : Farthest;
            m_Speed = 0;
            MoveTo(MathF.Abs(end - m_Position) < 0.5f ? end : m_Position + (end - m_Position) * MathF.Min(1, seconds * BackSpeed));
        }
        else
        {
            m_Speed *= MathF.Pow(Friction, seconds);
            MoveTo(m_Position + m_Speed * seconds);
        }
        bool isInside = m_Position >= 0 && m_Position <= Farthest;
        if (isInside && MathF.Abs(m_Speed) < Slowest && (m_Goal is null || m_Goal == m_Position))
        {
            m_Goal = null;
            m_Speed = 0;
            m_Clock.SetActive(false);
        }
    }

    bool HasBar => Bar && !Horizontal;

    protected override Vector2 MeasureContents(float room)
    {
        Vector2 size = Content.Measure(HasBar ? room - BarRoom : room);
        return HasBar ? size with { X = size.X + BarRoom } : size;
    }

    protected override void ArrangeContents()
    {
        float? middle = FindMiddle();
        Vector2 size = Horizontal ? Content.Measure() with { Y = Size.Y } : Content.Measure(Inner);
        Content.Arrange(0, 0, Horizontal ? MathF.Max(size.X, Size.X) : HasRows && size.Y <= Size.Y ? Size.X : Inner, Horizontal ? Size.Y : size.Y);
        m_Window = (Screen.Width, Screen.Height, ViewLength);
        if (middle is { } share) MoveTo(Math.Clamp(share * ContentLength - ViewLength / 2, 0, Farthest));
        if (m_Position > Farthest && !m_IsDragged) MoveTo(Farthest);
        m_WhenSeen?.Invoke();
    }

    /// <summary>When the window's size has changed, the player still sees the same: the same thing stays in the middle, and an end stays an end.</summary>
    /// <returns>position of that thing in the contents, from 0 to 1; null if nothing has to move</returns>
    float? FindMiddle()
    {
        (int width, int height, float view) = m_Window;
        if ((width, height) == (Screen.Width, Screen.Height) || view <= 0 || m_Position <= 0 || m_IsDragged || m_Way is { IsOver: false }) return null;
        return m_Position >= ContentLength - view - 1 ? 1 : (m_Position + view / 2) / ContentLength;
    }

    /// <summary>Whether each line of the contents is one long row: the rows also take the scroll bar's room when there is nothing to scroll.</summary>
    public bool HasRows { get; set; }

    /// <summary>The width that is left for the contents.</summary>
    protected float Inner => HasBar ? Size.X - BarRoom : Size.X;

    /// <summary>Marks and shadows of the contents may reach over their sides.</summary>
    internal override SKRect? Mask =>
        Horizontal ? new SKRect(0, -12, Size.X, Size.Y + 12) : new SKRect(-12, m_Position <= 0 ? -12 : -3, Size.X + 12, Size.Y + 1);

    protected override void Paint(SKCanvas canvas, float alpha)
    {
        if (HasBar && Farthest > 1)
            ArtLibrary.Shared.Kit.ScrollBar(canvas, new SKRect(Size.X - BarWidth, 0, Size.X, Size.Y),
                Math.Clamp(m_Position, 0, Farthest) / ContentLength, ViewLength / ContentLength, alpha);
    }

    /// <summary>Draws a shadow at each edge beyond which the contents go on: a list that is only cut off looks broken.</summary>
    protected override void DrawChildren(SKCanvas canvas, float alpha)
    {
        base.DrawChildren(canvas, alpha);
        bool isBegun = m_Position > 1, goesOn = m_Position < Farthest - 1;
        if (!isBegun && !goesOn) return;
        if (!Horizontal)
        {
            if (isBegun) EdgeShadow.Draw(canvas, new Vector2(Inner / 2, 0), 0, Inner, alpha);
            if (goesOn) EdgeShadow.Draw(canvas, new Vector2(Inner / 2, Size.Y), 180, Inner, alpha);
            return;
        }
        if (isBegun) GoesOn(canvas, "i_prev", 0, alpha);
        if (goesOn) GoesOn(canvas, "i_next", Size.X, alpha);
    }

    void GoesOn(SKCanvas canvas, string sign, float edge, float alpha)
    {
        // A list may be higher than its contents: the shadow only covers the part that has any.
        (float top, float bottom, bool isCut) = Seen(Content, default, m_Position + edge);
        if (bottom <= top) return;
        float middle = (top + bottom) / 2;
        EdgeShadow.Draw(canvas, new Vector2(edge, middle), edge > 0 ? 90 : -90, bottom - top, alpha);
        // If the edge lies between two things, the shadow alone doesn't show clearly that more follows.
        if (!isCut) ArtLibrary.Shared.DrawIcon(canvas, sign, SKRect.Create(edge > 0 ? edge - SignSide : 0, middle - SignSide / 2, SignSide, SignSide), alpha);
    }

    /// <summary>The top and bottom of the contents at the edge, and whether the edge cuts through one of them.</summary>
    static (float Top, float Bottom, bool IsCut) Seen(Widget widget, Vector2 at, float edge)
    {
        const float Clearly = 14;
        if (!widget.IsBare) return (at.Y, at.Y + widget.Size.Y, edge > at.X + Clearly && edge < at.X + widget.Size.X - Clearly);
        (float top, float bottom, bool isCut) = (float.MaxValue, float.MinValue, false);
        for (int i = 0; i < widget.Children.Count; i++)
        {
            if (widget.Children[i] is not Widget { InLine: true } child) continue;
            (float from, float to, bool isChildCut) = Seen(child, at + child.Position, edge);
            (top, bottom, isCut) = (MathF.Min(top, from), MathF.Max(bottom, to), isCut || isChildCut);
        }
        return (top, bottom, isCut);
    }

    sealed class Clock(ScrollView view) : Behaviour
    {
        protected override void Update() => view.Advance(GameTime.UnscaledDeltaTime);
    }
}
