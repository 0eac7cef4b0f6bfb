using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Moves the bars of units that stand close together apart, so that each can be read.</summary>
sealed class BarRoom : Behaviour
{
    const float Width = 72, Height = 17, MostLift = 45, LiftPerSecond = 160;

    static readonly Vector2 s_Bar = new(Width, Height), s_Face = new(50, 44), s_ToFace = new(0, 42);

    /// <summary>The bars of units that fall or are in danger come first and stay over their heads; the others make room.</summary>
    static readonly Comparison<UnitCanvas> s_LowestFirst = static (a, b) => a.IsInDanger != b.IsInDanger
        ? b.IsInDanger.CompareTo(a.IsInDanger) : a.Wanted.Y != b.Wanted.Y ? b.Wanted.Y.CompareTo(a.Wanted.Y) : a.Number.CompareTo(b.Number);

    readonly List<UnitCanvas> m_Bars = [];

    public void Add(UnitCanvas bars) => m_Bars.Add(bars);

    protected override void LateUpdate()
    {
        m_Bars.RemoveAll(static bars => bars.IsDestroyed);
        m_Bars.Sort(s_LowestFirst);
        float step = LiftPerSecond * GameTime.DeltaTime;
        for (int i = 0; i < m_Bars.Count; i++)
        {
            UnitCanvas bars = m_Bars[i];
            bars.Room = RoomFor(bars, i);
            float missing = bars.Wanted.Y - bars.Room - bars.Lift;
            bars.Lift += Math.Clamp(missing, -step, step);
        }
    }

    /// <summary>How much of a text would be covered by bars or cover faces, as a share of its area.</summary>
    public float CoveredShare(Vector2 place, Vector2 size)
    {
        float covered = 0;
        foreach (UnitCanvas bars in m_Bars)
            if (!bars.IsDestroyed && bars.Object.ActiveSelf)
                covered += Common(place, size, bars.Wanted - new Vector2(0, bars.Lift), s_Bar) + Common(place, size, bars.Wanted + s_ToFace, s_Face);
        return covered / (size.X * size.Y);
    }

    static float Common(Vector2 place, Vector2 size, Vector2 other, Vector2 otherSize)
    {
        Vector2 common = Vector2.Min((size + otherSize) / 2 - Vector2.Abs(place - other), Vector2.Min(size, otherSize));
        return MathF.Max(0, common.X) * MathF.Max(0, common.Y);
    }

    /// <summary>The lowest free height over the unit, above the bars that have been placed already.</summary>
    float RoomFor(UnitCanvas bars, int before)
    {
        float y = bars.Wanted.Y;
        for (int i = 0; i < before; i++)
        {
            UnitCanvas other = m_Bars[i];
            if (!other.Object.ActiveSelf || MathF.Abs(other.Wanted.X - bars.Wanted.X) >= Width || MathF.Abs(other.Room - y) >= Height) continue;
            y = other.Room - Height;
            i = -1;
        }
        return MathF.Max(y, bars.Wanted.Y - MostLift);
    }
}
