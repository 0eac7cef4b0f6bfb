using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>Bars of units that crowd together make room for each other, so that each can be read.</summary>
sealed class BarRoom : Behaviour
{
    const float Width = 64, Height = 15, MostLift = 45, LiftPerSecond = 160;

    static readonly Comparison<UnitCanvas> s_LowestFirst = static (a, b) => a.Wanted.Y != b.Wanted.Y ? b.Wanted.Y.CompareTo(a.Wanted.Y) : a.Number.CompareTo(b.Number);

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

    /// <summary>The lowest free height over the unit, past those who have theirs already.</summary>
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
