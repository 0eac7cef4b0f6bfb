using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>Something on the map that can be tapped: by one finger that stays where it was put.</summary>
abstract class MapTap : Behaviour, IPointerDownHandler, IPointerUpHandler, IDragHandler
{
    /// <summary>In squared pixels. Whoever goes further pans the map.</summary>
    const float Wander = 100;

    bool m_ClickEnabled;
    Vector2 m_OnPointerDownPos;

    protected abstract void OnClick();

    /// <summary>How it shows that it is pressed.</summary>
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

    /// <summary>A second finger zooms, whatever the first one has pressed.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        bool isTap = m_ClickEnabled && IsNear(pointer) && pointer.Hit == Object && InputState.Touches.Length < 2;
        m_ClickEnabled = false;
        Touch(false);
        if (isTap) OnClick();
    }

    bool IsNear(PointerEvent pointer) => Vector2.DistanceSquared(pointer.Position * Interface.Scale, m_OnPointerDownPos) <= Wander;
}

/// <summary>What stands at a place of the map for a while.</summary>
abstract class BaseMapObject : MapTap
{
    protected const float Side = 80;
    const float Pressed = 0.92f;

    /// <summary>Its place; none when the balance doesn't know it.</summary>
    public abstract SpawnData? Spawn { get; }

    /// <summary>The pin that stands there.</summary>
    protected abstract string Drawing { get; }

    /// <summary>What is seen of it; it is pressed, hops and grows apart from its place.</summary>
    protected Node View { get; private set; } = null!;

    protected override void OnCreated()
    {
        View = new Node("view", Place);
        _ = new Sprite("pin", View) { Drawing = Drawing, Size = new Vector2(Side), Pivot = new Vector2(0.5f, 1) };
        Place.Add(new BoxCollider { Area = new SKRect(-Side / 2, -Side, Side / 2, 0), Distance = -Place.Position.Y });
    }

    protected override void Touch(bool isTouched) =>
        View.ScaleTo(isTouched ? Pressed : 1, isTouched ? 0.06f : 0.2f).WithEase(isTouched ? Ease.OutQuad : Ease.OutBack);

    /// <summary>Now and then it hops: here is something to take.</summary>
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
