using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>An object on the map that reacts to a tap with one finger that doesn't move.</summary>
abstract class MapTap : Behaviour, IPointerDownHandler, IPointerUpHandler, IDragHandler
{
    /// <summary>In squared pixels. A press that moves further than this pans the map.</summary>
    const float Wander = 100;

    bool m_ClickEnabled;
    Vector2 m_OnPointerDownPos;

    protected abstract void OnClick();

    /// <summary>Shows whether the object is pressed.</summary>
    protected virtual void Touch(bool isTouched) { }

    protected Node Place => (Node)Object;

    public void OnPointerDown(PointerEvent pointer)
    {
        m_ClickEnabled = InputState.Touches.Length < 2;
        m_OnPointerDownPos = pointer.Position * Interface.Scale;
        if (m_ClickEnabled) Touch(true);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!m_ClickEnabled || IsNear(pointer)) return;
        m_ClickEnabled = false;
        Touch(false);
    }

    /// <summary>With two fingers on the screen the player zooms, so the release of the first one is no tap.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        bool isTap = m_ClickEnabled && IsNear(pointer) && pointer.Hit == Object && InputState.Touches.Length < 2;
        m_ClickEnabled = false;
        Touch(false);
        if (isTap) OnClick();
    }

    bool IsNear(PointerEvent pointer) => Vector2.DistanceSquared(pointer.Position * Interface.Scale, m_OnPointerDownPos) <= Wander;
}

/// <summary>An object that stands at a place of the map for a while.</summary>
abstract class BaseMapObject : MapTap
{
    protected const float Side = 80;
    const float Pressed = 0.92f;

    /// <summary>The place of the object, or null if the balance doesn't contain it.</summary>
    public abstract SpawnData? Spawn { get; }

    /// <summary>The drawing of the pin.</summary>
    protected abstract string Drawing { get; }

    /// <summary>The visible part of the object. It is scaled and moved independently of the object's place.</summary>
    protected Node View { get; private set; } = null!;

    protected override void OnCreated()
    {
        View = new Node("view", Place);
        _ = new Sprite("pin", View) { Drawing = Drawing, Size = new Vector2(Side), Pivot = new Vector2(0.5f, 1) };
        Place.Add(new BoxCollider { Area = new SKRect(-Side / 2, -Side, Side / 2, 0), Distance = -Place.Position.Y });
    }

    protected override void Touch(bool isTouched) =>
        View.ScaleTo(isTouched ? Pressed : 1, isTouched ? 0.06f : 0.2f).WithEase(isTouched ? Ease.OutQuad : Ease.OutBack);

    /// <summary>Lets the object hop from time to time, because there is something to collect.</summary>
    protected void Hop(float every)
    {
        const float High = 10, Up = 0.16f, Down = 0.24f;
        new Sequence()
            .AppendInterval(every)
            .Append(View.MoveTo(new Vector2(0, -High), Up).WithEase(Ease.OutQuad))
            .Append(View.MoveTo(Vector2.Zero, Down).WithEase(Ease.InQuad))
            .OwnedBy(View).OnEnd(() => Hop(every));
    }
}
