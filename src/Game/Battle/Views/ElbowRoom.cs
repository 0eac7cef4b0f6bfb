using System.Numerics;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Fighters who crowd together step aside from each other on the picture, so that each can be seen, friends and enemies
/// alike. The battle knows nothing of it.
/// </summary>
sealed class ElbowRoom : Behaviour
{
    /// <summary>Half of the room that a fighter wants to each side and in depth, and how far it steps at most, in pixels.</summary>
    static readonly Vector2 s_Hero = new(64, 46), s_Boss = new(66, 48), s_BigBoss = new(86, 50), s_Most = new(200, 130);

    /// <summary>Nobody steps out of the picture or behind the buttons.</summary>
    static readonly Vector2 s_First = new(76, 336), s_Last = new(Measures.ScreenWidth - 76, 584);

    const float StepsPerSecond = 150;

    /// <summary>How much of a narrowness is mended at once, and how strongly everybody wants back to the own place: much less in a crowd.</summary>
    const float Push = 0.3f, Home = 0.03f, HomeInCrowd = 0.002f;

    /// <summary>Who strikes by hand goes where the struck one goes, or nobody could tell whom the blow is for.</summary>
    const float ToTarget = 0.04f;

    /// <summary>Who stands exactly before or behind an enemy steps back to the own side.</summary>
    const float ToOwnSide = 0.3f;

    readonly List<UnitViewController> m_Units = [];

    public void Add(UnitViewController unit) => m_Units.Add(unit);

    protected override void LateUpdate()
    {
        m_Units.RemoveAll(static unit => unit.IsDestroyed);
        // While a battle stands still, nobody slides about.
        if (m_Units.Exists(static unit => unit.IsPaused)) return;
        foreach (UnitViewController unit in m_Units)
        {
            if (!unit.Unit.IsAlive()) continue;
            Vector2 push = PushOn(unit), home = -unit.WantedAside * (push == Vector2.Zero ? Home : HomeInCrowd);
            if (StruckBy(unit) is { } target) home = (target.WantedAside - unit.WantedAside) * ToTarget;
            unit.WantedAside = Limit(unit, unit.WantedAside + home + push * Push);
        }
        float step = StepsPerSecond * GameTime.DeltaTime;
        foreach (UnitViewController unit in m_Units)
        {
            if (!unit.Unit.IsAlive()) continue;
            Vector2 missing = unit.WantedAside - unit.Aside;
            float far = missing.Length();
            if (far > 0.5f) unit.Aside += missing * MathF.Min(1, step / far);
        }
    }

    UnitViewController? StruckBy(UnitViewController unit)
    {
        if (!unit.Unit.hasAttackTarget || unit.Unit.hasMove || (unit.Unit.isRanged && !unit.Unit.isRangedMelee)) return null;
        foreach (UnitViewController other in m_Units)
            if (other.Unit.IsAlive() && other.Unit.id.Value == unit.Unit.attackTarget.UnitId) return other;
        return null;
    }

    static Vector2 RoomOf(UnitViewController unit) => unit.Unit.unitInfo.Data.DefaultRadius switch
    {
        UnitRadius.Boss => s_Boss,
        UnitRadius.BigBoss => s_BigBoss,
        _ => s_Hero,
    };

    static Vector2 Limit(UnitViewController unit, Vector2 aside)
    {
        Vector2 place = Field.ToPicture(unit.Place);
        return Vector2.Clamp(place + Vector2.Clamp(aside, -s_Most, s_Most), s_First, s_Last) - place;
    }

    Vector2 PushOn(UnitViewController unit)
    {
        Vector2 push = Vector2.Zero, place = Field.ToPicture(unit.Place) + unit.WantedAside, own = RoomOf(unit);
        foreach (UnitViewController other in m_Units)
        {
            if (other == unit || !other.Unit.IsAlive()) continue;
            // Who stands doesn't step aside for somebody who only passes.
            if (other.Unit.hasMove && !unit.Unit.hasMove) continue;
            Vector2 theirs = RoomOf(other), room = own + theirs;
            Vector2 between = (place - Field.ToPicture(other.Place) - other.WantedAside) / room;
            float near = 1 - between.Length();
            if (near <= 0) continue;
            if (other.Unit.isSidePlayer != unit.Unit.isSidePlayer) between.X += unit.Unit.isSidePlayer ? -ToOwnSide : ToOwnSide;
            // Two in the very same place part, too.
            if (between.LengthSquared() < 0.0001f) between = new Vector2(unit.Unit.id.Value < other.Unit.id.Value ? -1 : 1, 0);
            // The larger one hardly moves.
            push += Vector2.Normalize(between) * near * room * (theirs.X / room.X);
        }
        return push;
    }
}
