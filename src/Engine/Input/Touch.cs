using System.Numerics;

namespace Tyrmoria.Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen, or the pressed mouse, as it stands in this frame. Positions are pixels of the <see cref="Screen"/>.</summary>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, Vector2 Movement)
{
    public bool IsOver => Phase is TouchPhase.Ended or TouchPhase.Canceled;
}
