using System.Numerics;
using SkiaSharp;
using Tyrmoria.Balance;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Something on the map that can be tapped: by one finger that stays where it was put.</summary>
abstract class MapTap : Behaviour, IPointerDownHandler, IPointerUpHandler, IDragHandler
{
    /// <summary>In squared pixels. Whoever goes further pans the map.</summary>
    const float Wander = 100;

    bool m_ClickEnabled;
    Vector2 m_OnPointerDownPos;

    protected abstract void OnClick();

    protected Node Place => (Node)Object;

    public void OnPointerDown(PointerEvent pointer)
    {
        m_ClickEnabled = InputState.Touches.Length < 2;
        m_OnPointerDownPos = pointer.Position * Interface.Scale;
    }

    public void OnDrag(PointerEvent pointer) => m_ClickEnabled &= IsNear(pointer);

    /// <summary>A second finger zooms, whatever the first one has pressed.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        bool isTap = m_ClickEnabled && IsNear(pointer) && pointer.Hit == Object && InputState.Touches.Length < 2;
        m_ClickEnabled = false;
        if (isTap) OnClick();
    }

    bool IsNear(PointerEvent pointer) => Vector2.DistanceSquared(pointer.Position * Interface.Scale, m_OnPointerDownPos) <= Wander;
}

/// <summary>What stands at a place of the map for a while.</summary>
abstract class BaseMapObject : MapTap
{
    const float Side = 74;

    Sprite? m_Picture;

    /// <summary>Its place; none when the balance doesn't know it.</summary>
    public abstract SpawnData? Spawn { get; }

    /// <summary>The pin that stands there.</summary>
    protected abstract string Drawing { get; }

    protected override void OnCreated()
    {
        m_Picture = new Sprite("picture", Place) { Drawing = Drawing, Size = new Vector2(Side), Pivot = new Vector2(0.5f, 1) };
        Place.Add(new BoxCollider { Area = new SKRect(-Side / 2, -Side, Side / 2, 0), Distance = -Place.Position.Y });
    }
}
