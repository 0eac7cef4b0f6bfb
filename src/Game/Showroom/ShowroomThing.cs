using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>A thing in its cell. Dragged onto another one, both change places.</summary>
public sealed class ShowroomThing : BehaviourOn<Cell>, IDragHandler, IDropHandler
{
    [FromLayout] Icon m_Thing = null!;

    public void OnBeginDrag(PointerEvent pointer)
    {
        // A thing that is carried lies over the cells that it passes.
        Home.SortingOrder = 1;
        m_Thing.Scale = new Vector2(1.15f);
    }

    public void OnDrag(PointerEvent pointer) => m_Thing.Offset = pointer.Position - pointer.PressPosition;

    public void OnEndDrag(PointerEvent pointer)
    {
        m_Thing.Scale = Vector2.One;
        Tweens.To(0.12f, () => m_Thing.Offset, value => m_Thing.Offset = value, Vector2.Zero).InRealTime().OwnedBy(m_Thing).OnEnd(() => Home.SortingOrder = 0);
    }

    public void OnDrop(PointerEvent pointer)
    {
        if (pointer.Dragged?.Get<ShowroomThing>() is not { } other || other == this) return;
        (m_Thing.Drawing, other.m_Thing.Drawing) = (other.m_Thing.Drawing, m_Thing.Drawing);
        (Home.Rarity, other.Home.Rarity) = (other.Home.Rarity, Home.Rarity);
        (Home.Studded, other.Home.Studded) = (other.Home.Studded, Home.Studded);
        // It is here already, so nothing flies back.
        other.m_Thing.Offset = Vector2.Zero;
    }
}
