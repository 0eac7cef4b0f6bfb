using System.Numerics;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Moves fighters who stand close together apart on the picture, so that each can be seen.
/// A fighter in close combat stays beside his target. The battle itself isn't affected.
/// </summary>
/// <remarks>
/// Each fighter searches for the place with the least cost, near by and farther away. If fighters only pushed
/// each other, they would never get past one another, and all who want to the middle would stay there in a heap.
/// </remarks>
sealed class ElbowRoom : Behaviour
{
    /// <summary>Half of the distance that two fighters of this size keep from each other, across and in depth, in pixels.</summary>
    static readonly Vector2 s_Hero = new(96, 84), s_Boss = new(100, 86), s_BigBoss = new(120, 88);

    /// <summary>The area in which fighters may stand, so that nobody leaves the picture or stands behind the buttons.</summary>
    static readonly Vector2 s_First = new(76, 322), s_Last = new(Measures.ScreenWidth - 76, 584);

    /// <summary>Speed in pixels a second. On a long way it is higher: so many times the remaining distance.</summary>
    const float StepsPerSecond = 200, Hurry = 3;

    /// <summary>A fighter slows down when he is nearer than this to his new place.</summary>
    const float Arriving = 30;

    /// <summary>
    /// A standing fighter leaps to a place that is farther away than this. Otherwise he would glide over the field with both feet on the ground.
    /// </summary>
    const float LongWay = 56;

    /// <summary>Each fighter searches for a better place only once in so many frames.</summary>
    const int Turns = 4;

    /// <summary>Where an attacker stands in close combat: the least and greatest distance to the side of his target, and the greatest in depth.</summary>
    const float Nearest = 98, Farthest = 152, Deepest = 66;

    /// <summary>Factor for the distance between an attacker and his target in close combat.</summary>
    const float CloseCombat = 0.8f;

    /// <summary>
    /// What a place costs: for covering another fighter, for being too far away to hit the target, and for being far from the own place (both for 100 pixels).
    /// </summary>
    const float Covered = 26, OutOfReach = 18, FromHome = 0.15f;

    /// <summary>The cost of standing behind an enemy who is near.</summary>
    const float WrongSide = 0.4f;

    /// <summary>By how much another place must be better, and how much more for its distance. Otherwise the fighters would never stand still.</summary>
    const float Calm = 0.02f, Leaving = 0.15f, Way = 0.2f;

    static readonly Vector2[] s_Steps = [.. StepsOf(8), .. StepsOf(40), .. StepsOf(120)];

    /// <summary>Places around a target, on the attacker's side.</summary>
    static readonly Vector2[] s_Arc = [new(137, 0), new(131, -54), new(131, 54), new(113, -89), new(113, 89)];

    readonly List<Stand> m_All = [], m_Here = [];
    int m_Turn;

    sealed class Stand(UnitViewController view)
    {
        public UnitViewController View => view;
        public UnitEntity Unit => view.Unit;

        public Vector2 Room { get; } = view.Unit.unitInfo.Data.DefaultRadius switch
        {
            UnitRadius.Boss => s_Boss,
            UnitRadius.BigBoss => s_BigBoss,
            _ => s_Hero,
        };

        /// <summary>Its place in the battle, and how far from there it wants to stand on the picture.</summary>
        public Vector2 Home, Aside;

        /// <summary>Its target in close combat, or null.</summary>
        public Stand? Foe;

        public Vector2 Seen => Home + Aside;

        /// <summary>
        /// The side of its target on which it has to stay, because the battle turns it towards the target: 1 is the right side, -1 the left one.
        /// </summary>
        public float Side => Unit.isFlipped ? 1 : -1;
    }

    static IEnumerable<Vector2> StepsOf(float length) =>
        Enumerable.Range(0, 8).Select(i => length * new Vector2(MathF.Cos(i * MathF.PI / 4), 0.7f * MathF.Sin(i * MathF.PI / 4)));

    public void Add(UnitViewController unit) => m_All.Add(new Stand(unit));

    protected override void LateUpdate()
    {
        m_All.RemoveAll(static stand => stand.View.IsDestroyed);
        // During a pause the fighters don't move.
        if (m_All.Exists(static stand => stand.View.IsPaused)) return;
        if (m_All.Exists(static stand => stand.View.IsArranged))
        {
            ReturnToCells();
            return;
        }
        m_Here.Clear();
        foreach (Stand stand in m_All)
        {
            // A fighter who is struck down keeps his room until he has fallen.
            if (stand.Unit is not { isActive: true, isDestroyed: false, isCorpse: false }) continue;
            stand.Home = Field.ToPicture(stand.View.Place);
            m_Here.Add(stand);
        }
        foreach (Stand stand in m_Here) stand.Foe = FoeOf(stand.Unit);
        m_Turn = (m_Turn + 1) % Turns;
        for (int i = 0; i < m_Here.Count; i++)
        {
            if (!m_Here[i].Unit.IsAlive()) continue;
            if (i % Turns == m_Turn) m_Here[i].Aside = BestPlace(m_Here[i]) - m_Here[i].Home;
            Walk(m_Here[i]);
        }
    }

    /// <summary>During the line-up all heroes stand exactly on their places, even if they have stepped aside while others appeared.</summary>
    void ReturnToCells()
    {
        foreach (Stand stand in m_All)
            if (!stand.View.IsLeaping && stand.View.Aside != default) stand.View.Aside = stand.Aside = default;
    }

    static void Walk(Stand stand)
    {
        if (stand.View.IsLeaping) return;
        Vector2 missing = stand.Aside - stand.View.Aside;
        float far = missing.Length();
        if (far > LongWay && !stand.Unit.hasMove) stand.View.LeapTo(stand.Aside);
        else if (far > 0.5f) stand.View.Aside += missing * MathF.Min(1, GameTime.DeltaTime * MathF.Max(StepsPerSecond / (far + Arriving), Hurry));
    }

    Stand? FoeOf(UnitEntity unit)
    {
        if (!unit.IsAlive() || !unit.hasAttackTarget || unit.hasMove || (unit.isRanged && !unit.isRangedMelee)) return null;
        foreach (Stand other in m_Here)
            if (other.Unit.id.Value == unit.attackTarget.UnitId) return other;
        return null;
    }

    Vector2 BestPlace(Stand stand)
    {
        Vector2 now = Inside(stand.Seen), best = now;
        float least = Trouble(stand, now) - Calm;
        foreach (Vector2 step in s_Steps) Try(now + step);
        Try(stand.Home);
        if (stand.Foe is { } foe)
            foreach (Vector2 step in s_Arc) Try(foe.Seen + step * new Vector2(stand.Side, 1));
        return best;

        void Try(Vector2 place)
        {
            place = Inside(place);
            float way = Vector2.Distance(place, now) / 100, trouble = Trouble(stand, place) + way * Way + (way > 0.2f ? Leaving : -Calm);
            if (trouble < least) (best, least) = (place, trouble);
        }
    }

    static Vector2 Inside(Vector2 place) => Vector2.Clamp(place, s_First, s_Last);

    float Trouble(Stand stand, Vector2 place)
    {
        float trouble = FromHome * Vector2.DistanceSquared(place, stand.Home) / 10_000;
        foreach (Stand other in m_Here)
        {
            if (other == stand) continue;
            Vector2 room = stand.Room + other.Room, between = place - other.Seen;
            if (stand.Foe == other) trouble += OutOfReach * Missing(stand, between, room.X);
            if (other.Foe == stand) trouble += OutOfReach * Missing(other, -between, room.X);
            if (stand.Foe == other || other.Foe == stand) room.X *= CloseCombat;
            float near = 1 - (between / room).Length();
            if (near <= 0) continue;
            trouble += Covered * near * near;
            if (stand.Unit.isSidePlayer != other.Unit.isSidePlayer && between.X > 0 == stand.Unit.isSidePlayer) trouble += WrongSide;
        }
        return trouble;
    }

    /// <summary>
    /// The cost of being too far away to hit the target. It hardly grows with a larger
    /// distance, so that a second row of attackers doesn't press into the first.
    /// </summary>
    static float Missing(Stand striker, Vector2 fromFoe, float room)
    {
        float across = fromFoe.X * striker.Side, wider = room - 2 * s_Hero.X;
        Vector2 missing = new(Math.Clamp(across, Nearest + wider, Farthest + wider) - across, Math.Clamp(fromFoe.Y, -Deepest, Deepest) - fromFoe.Y);
        float far = missing.LengthSquared() / 10_000;
        return far / (1 + 2 * far);
    }
}
