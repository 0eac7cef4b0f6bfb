using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>Bars of units that crowd together make room for each other, so that each can be read.</summary>
sealed class BarRoom : Behaviour
{
    const float Width = 72, Height = 17, MostLift = 45, LiftPerSecond = 160;

    /// <summary>Who is about to fall keeps the place over the own head, the others make room.</summary>
    static readonly Comparison<UnitCanvas> s_LowestFirst = static (a, b) => a.IsInDanger != b.IsInDanger ? b.IsInDanger.CompareTo(a.IsInDanger) : a.Wanted.Y != b.Wanted.Y ? b.Wanted.Y.CompareTo(a.Wanted.Y) : a.Number.CompareTo(b.Number);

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

    /// <summary>Whether a text of this size would lie under a bar.</summary>
    public bool Covers(Vector2 place, Vector2 size)
    {
        foreach (UnitCanvas bars in m_Bars)
            if (!bars.IsDestroyed && bars.Object.ActiveSelf && MathF.Abs(bars.Wanted.X - place.X) < (Width + size.X) / 2 && MathF.Abs(bars.Wanted.Y - bars.Lift - place.Y) < (Height + size.Y) / 2)
                return true;
        return false;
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
