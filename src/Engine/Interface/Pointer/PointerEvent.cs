using System.Numerics;

namespace Tyrmoria.Engine;

/// <summary>A finger or the mouse, from one press to the next. Positions are in units of the interface.</summary>
public sealed class PointerEvent(int id)
{
    /// <summary>The finger, or <see cref="InputState.Mouse"/>.</summary>
    public int Id => id;

    public Vector2 Position { get; internal set; }
    public Vector2 PressPosition { get; internal set; }

    /// <summary>Since the last frame.</summary>
    public Vector2 Movement { get; internal set; }

    /// <summary>How far the wheel was turned.</summary>
    public Vector2 Wheel { get; internal set; }

    /// <summary>The object under the pointer now, or null.</summary>
    public SceneObject? Hit { get; internal set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that is being dragged.</summary>
    public SceneObject? Dragged { get; internal set; }

    /// <summary>Presses of the same object in quick succession.</summary>
    public int ClickCount { get; internal set; } = 1;

    internal SceneObject? ClickTarget, DragTarget, Hovered;
    internal Canvas? ClickSheet;
    internal string ClickWords = "";
    internal double PressTime = double.NegativeInfinity, PressSeen = double.NegativeInfinity, StraySeen = double.NegativeInfinity;
}
