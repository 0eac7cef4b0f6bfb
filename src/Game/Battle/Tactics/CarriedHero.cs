using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The portrait of a hero who is dragged from the list to the field. If he is dropped anywhere else, he stays in the list.</summary>
sealed class CarriedHero : BehaviourOn<Widget>, IDragHandler
{
    /// <summary>Distance above the pointer, so that the place below it can be seen.</summary>
    const float Above = 8;

    [FromLayout] BaseUnitPortrait m_Portrait = null!;

    SpawnSectorsController m_Sectors = null!;
    Action<UnitInfo, SpawnSectorEntity?> m_Dropped = null!;
    UnitInfo m_Hero = null!;

    /// <param name="dropped">called with the hero and his new place; a hero who stands there
    /// has to leave. The place is null if the army is full and nobody stands there.</param>
    public void Initialize(SpawnSectorsController sectors, Action<UnitInfo, SpawnSectorEntity?> dropped)
    {
        (m_Sectors, m_Dropped) = (sectors, dropped);
        Home.Alpha = 0;
    }

    public CarriedHero Of(UnitInfo hero)
    {
        m_Hero = hero;
        return this;
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        m_Portrait.Setup(m_Hero);
        Home.Alpha = 0.9f;
        TutorialPage.Carried = Home;
        m_Sectors.BeginHover();
    }

    public void OnDrag(PointerEvent pointer)
    {
        SKRect box = Home.WorldBox;
        Home.Offset += pointer.Position - new Vector2(box.MidX, box.Bottom + Above);
        m_Sectors.Offer(pointer.Position * Interface.Scale);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        Home.Alpha = 0;
        TutorialPage.Carried = null;
        Vector2 pixels = pointer.Position * Interface.Scale;
        SpawnSectorEntity? sector = m_Sectors.Offer(pixels);
        m_Sectors.EndHover();
        if (!Pointers.IsOverInterface(pixels)) m_Dropped(m_Hero, sector);
    }
}
