using System.Numerics;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>Where a unit is drawn. If the battle moves it to another place at once, it leaps there on the picture.</summary>
sealed partial class UnitViewController
{
    const string LeapClip = "leap";

    /// <summary>The unit leaps if the battle moves it at once by more than the least distance. A long leap takes longer and goes higher.</summary>
    const float LeastLeap = 60, LeastSeconds = 0.2f, MostSeconds = 0.34f, HeightByWay = 0.34f, MostHeight = 72, LongWay = 300;

    Vector2 m_Stood = new(float.NaN), m_LeapFrom, m_LeapTo;
    float m_LeapLeft, m_LeapSeconds, m_LeapHeight;

    /// <summary>How far it has stepped aside from its place, on the picture alone, see <see cref="ElbowRoom"/>.</summary>
    public Vector2 Aside
    {
        get;
        set
        {
            field = value;
            OnMoved();
        }
    }

    public bool IsLeaping => m_LeapLeft > 0;

    /// <summary>Height of the unit above its place, in pixels of the picture. Shadow and ring stay on the ground.</summary>
    float Lift
    {
        get;
        set
        {
            field = value;
            float lift = value / Node.Scale.Y;
            VisualContainer.Position = new Vector2(0, -lift);
            SkeletonAnimation.OverGround = lift / VisualContainer.Scale.Y;
        }
    }

    /// <summary>Where the feet stand on the picture.</summary>
    public Vector2 Feet => Node.Position;
    public Vector2 Chest => Node.Position - new Vector2(0, Lift) + GetSkeletonSpacePosition(ChestBone) * VisualContainer.Scale * Node.Scale;

    /// <summary>Leaps to another place near its own one.</summary>
    public void LeapTo(Vector2 aside)
    {
        float way = Vector2.Distance(Aside, aside), share = MathF.Min(1, way / LongWay);
        (m_LeapFrom, m_LeapTo, m_LeapLeft) = (Aside, aside, 1);
        m_LeapSeconds = LeastSeconds + (MostSeconds - LeastSeconds) * share;
        m_LeapHeight = MathF.Min(MostHeight, HeightByWay * way);
        if (!IsWaiting || !Figure.HasClip(LeapClip)) return;
        ClipEntry leap = Figure.Play(LeapClip);
        leap.TimeScale = leap.Length / m_LeapSeconds;
        leap.Completed += m_GoOn;
    }

    /// <summary>Moves a leaping unit on. A unit that is struck down on the way comes to the ground as well.</summary>
    void Fly()
    {
        if (m_LeapLeft <= 0) return;
        m_LeapLeft = MathF.Max(0, m_LeapLeft - GameTime.DeltaTime / m_LeapSeconds);
        Lift = m_LeapHeight * MathF.Sin(MathF.PI * m_LeapLeft);
        Aside = Vector2.Lerp(m_LeapTo, m_LeapFrom, m_LeapLeft);
        if (m_LeapLeft == 0) RaiseDust();
    }

    protected override void OnMoved()
    {
        Vector2 place = Field.ToPicture(Place), gone = m_Stood - place;
        m_Stood = place;
        if (gone.Length() > LeastLeap && Unit.IsAlive() && Contexts.gameState is { hasState: true, state.Value: BattleState.StageInProgress })
        {
            Vector2 aside = IsLeaping ? m_LeapTo : Aside;
            Aside += gone;
            LeapTo(aside);
            return;
        }
        Node.Position = place + Aside;
        if (!Unit.isCorpse) Node.SortingOrder = Field.OrderOf(Place) + Field.OrderOfStep(Aside.Y);
        if (m_Bars is UnitCanvas canvas) canvas.Place(Node.Position - new Vector2(0, Lift), m_OverFeet, Node.SortingOrder);
    }
}
