using System.Numerics;
using SkiaSharp;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A hero on the way from the list to the field. Let go over anything else he is back in the list.</summary>
sealed class CarriedHero : BehaviourOn<Widget>, IDragHandler
{
    /// <summary>Over the pointer, so that the place under it is seen.</summary>
    const float Above = 8;

    [FromLayout] BaseUnitPortrait m_Portrait = null!;

    SpawnSectorsController m_Sectors = null!;
    Action<UnitInfo, SpawnSectorEntity?> m_Dropped = null!;
    UnitInfo m_Hero = null!;

    /// <param name="dropped">gets him and his place, where perhaps somebody stands who goes; none when the army is full</param>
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
