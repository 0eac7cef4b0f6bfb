/*
 * Fights each seeded battle twice, without a view and with an Audience, and expects the same
 * victory, length and statistics. The Audience hands out a View for each asset or text and a
 * Figure for each unit; these draw nothing, but count themselves in and out, check the values they
 * are sent and clear away the texts they are given. Figures reach the battle through
 * Audience.Contexts, which Fight sets before the battle runs.
 */
namespace Tyrmoria.Battle.Tests;

public sealed class WatchedBattleTests
{
    /// <summary>Figures, missiles and numbers on the screen must not change who wins, or by how much.</summary>
    [Fact]
    public void A_battle_is_the_same_whether_somebody_watches_it_or_not()
    {
        // The hero ids below come from the loaded tables, so the balance has to be there first.
        BalanceLoader.Load(BalanceSource.Expand());
        string[] heroes = [.. UnitsDataStorage.Instance.GetAllHeroes().Select(static hero => hero.Id)];
        for (int seed = 0; seed < 20; seed++)
        {
            // A new one for each seed, so that both counts start from zero.
            Audience audience = new();
            Assert.Equal(Fight(heroes, seed, null), Fight(heroes, seed, audience));
            // Fight has disposed of its battle by now, so each view must have been told of its
            // entity's end. The count of all views ever made guards against passing because nobody
            // watched.
            Assert.Equal(0, audience.Sees);
            Assert.True(audience.HasSeen > 50);
        }
    }

    static string Fight(string[] heroes, int seed, Audience? audience)
    {
        // The seed fixes both armies, the opponent's drawn first and then the player's, so the two
        // calls for one seed meet the same heroes. GetItems can draw a hero more than once.
        Random random = new(seed);
        PvPMissionConfig mission = new(new Opponent(HeroSquad.Army(random.GetItems(heroes, 5), 20, 4)), 90, PvpBattleType.Default);
        using HeadlessBattle battle = new(mission, HeroSquad.Army(random.GetItems(heroes, 5), 20, 4), (ulong)seed, view: audience);
        // The contexts exist only once the battle is built, yet the figures need them while it
        // runs, so they are handed over in between.
        if (audience is not null) audience.Contexts = battle.Contexts;
        battle.Run();
        return $"{battle.IsVictory} after {battle.Seconds}: {battle.Statistics!.ToJson(true).ToJsonString()}";
    }

    sealed class Opponent(IReadOnlyList<ISquad> squads) : IOpponent { public IReadOnlyList<ISquad> Squads => squads; }

    /// <summary>Its views do all that those of the game do, except for drawing.</summary>
    sealed class Audience : EmptyViewService
    {
        public Contexts Contexts = null!;
        /// <summary>
        /// Sees is the number of views alive now; HasSeen only grows.
        /// </summary>
        public int Sees, HasSeen;

        public override IView? LoadUnit(UnitEntity unit) => new Figure(this, unit);
        public override IView? LoadAsset(string asset, IViewableEntity entity) => new View(this);
        public override IView? LoadText(FxEntity fx) => new View(this);
    }

    class View : IView
    {
        protected readonly Audience Audience;

        public View(Audience audience)
        {
            Audience = audience;
            audience.Sees++;
            audience.HasSeen++;
        }

        /// <summary>
        /// One check does for three coordinates, because a NaN or an infinity in any of them
        /// carries into the sum.
        /// </summary>
        public Vector3D Position { set => Assert.True(float.IsFinite(value.X + value.Y + value.Z)); }
        public float Scale { set => Assert.True(value > 0); }
        public void Initialize(Contexts contexts, Entity entity) { }
        /// <summary>
        /// An override has to call this, or the view stays counted as alive.
        /// </summary>
        public virtual void OnEntityDestroy() => Audience.Sees--;
    }

    sealed class Figure : View, IUnitViewController, ITextListListener
    {
        readonly UnitEntity m_Unit;

        /// <summary>
        /// Enters itself on the unit as controller and as listener for texts; OnEntityDestroy takes
        /// both back.
        /// </summary>
        public Figure(Audience audience, UnitEntity unit) : base(audience)
        {
            m_Unit = unit;
            unit.AddUnitViewController(this);
            unit.AddTextListListener(this);
        }

        public override void OnEntityDestroy()
        {
            base.OnEntityDestroy();
            m_Unit.RemoveTextListListener(this);
            m_Unit.RemoveUnitViewController();
        }

        /// <summary>
        /// Does the duty of a view that shows the numbers: it marks their entities as destroyed,
        /// gives the list back to the pool and takes the component off the unit. The ids are read
        /// before the release, since a pooled list can be cleared or lent out again.
        /// </summary>
        public void OnTextList(UnitEntity entity, List<int> value)
        {
            foreach (int id in value) Audience.Contexts.fx.GetEntityWithId(id)!.isDestroyed = true;
            Audience.Contexts.meta.listPool.value.Integers.Release(value);
            entity.RemoveTextList();
        }

        public void SetAnimationTimeScale(float value) => Assert.True(float.IsFinite(value) && value > 0);
        public Vector3D GetBoneWorldPosition(string boneName) => m_Unit.position.Value + Vector3D.Up;
        /// <summary>And looks ahead whom the next blow will strike.</summary>
        public void PlayAnimation(string name) => BlowAhead.AddStruck(Audience.Contexts, m_Unit, []);
        public void ShowHealthBar() { }
        public void SetupBossHealthBar() { }
        public void PlaySound(string path) { }
        public void OnImpactOverTimeAddedOrStacked(AbilityImpactEntity impact) { }
        public void OnImpactOverTimeRemoved(AbilityImpactEntity impact) { }
    }
}
