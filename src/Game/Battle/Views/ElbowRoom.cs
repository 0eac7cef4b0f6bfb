using System.Numerics;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>
/// Fighters of one side who crowd together step aside from each other on the picture, so that each can be seen. The battle
/// knows nothing of it.
/// </summary>
sealed class ElbowRoom : Behaviour
{
    /// <summary>So much room a fighter wants to each side and in depth, and so far it steps at most, in pixels.</summary>
    static readonly Vector2 s_Wanted = new(92, 62), s_Most = new(48, 26);

    /// <summary>Nobody steps out of the picture or behind the buttons.</summary>
    static readonly Vector2 s_First = new(76, 330), s_Last = new(Measures.ScreenWidth - 76, 580);

    const float StepsPerSecond = 70;

    readonly List<UnitViewController> m_Units = [];

    public void Add(UnitViewController unit) => m_Units.Add(unit);

    protected override void LateUpdate()
    {
        m_Units.RemoveAll(static unit => unit.IsDestroyed);
        float step = StepsPerSecond * GameTime.DeltaTime;
        foreach (UnitViewController unit in m_Units)
        {
            if (!unit.Unit.IsAlive()) continue;
            Vector2 missing = AsideOf(unit) - unit.Aside;
            float far = missing.Length();
            if (far > 0.5f) unit.Aside += missing * MathF.Min(1, step / far);
        }
    }

    /// <summary>Follows from where the battle has put everybody, so it comes to rest.</summary>
    Vector2 AsideOf(UnitViewController unit)
    {
        Vector2 aside = Vector2.Zero, place = Field.ToPicture(unit.Place);
        foreach (UnitViewController other in m_Units)
        {
            if (other == unit || other.Unit.isSidePlayer != unit.Unit.isSidePlayer || !other.Unit.IsAlive()) continue;
            // Who stands doesn't step aside for somebody who only passes.
            if (other.Unit.hasMove && !unit.Unit.hasMove) continue;
            Vector2 between = (place - Field.ToPicture(other.Place)) / s_Wanted;
            float near = 1 - between.Length();
            if (near <= 0) continue;
            // Two in the very same place part, too.
            if (near > 0.99f) between = new Vector2(unit.Unit.id.Value < other.Unit.id.Value ? -1 : 1, 0);
            aside += Vector2.Normalize(between) * near * s_Wanted / 2;
        }
        return Vector2.Clamp(place + Vector2.Clamp(aside, -s_Most, s_Most), s_First, s_Last) - place;
    }
}
