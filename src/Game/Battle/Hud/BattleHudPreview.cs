using System.Collections;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>The controls over a real fight, which is changed in one frame to show situations that are rare.</summary>
sealed class BattleHudPreview : Preview
{
    const ulong Seed = 7;
    const float BendAfter = 4;

    /// <summary>Seconds from the last enemy's fall until the next stage is seen, and until the screen is dark.</summary>
    const float StageAfter = 3, DarkAfter = 1.4f;

    protected override void Describe()
    {
        Add("usual", "strong", static contexts => Mana(contexts, 1000, 640, 880, 250, 1000));
        Add("ultimates rest", "strong", static contexts =>
        {
            Mana(contexts, 1000, 640, 1000, 250, 1000);
            foreach ((int place, float left) in new[] { 0.85f, 0.4f, 0.15f }.Index()) Rest(contexts, Heroes(contexts)[place], left);
        });
        Add("trouble", "strong", static contexts =>
        {
            Mana(contexts, 300, 1000, 1000, 0, 500);
            List<UnitEntity> units = Heroes(contexts);
            units[0].ReplaceHealth(0);
            units[0].isKilled = true;
            units[3].ReplaceHealth(units[3].maxHealth.Value * 0.08f);
            units[4].ReplaceImpactsOverTime(new Dictionary<int, List<int>> { [(int)AbilityImpactType.Stun] = [] });
        });
        Add("ultimates forgotten", "middle", static contexts => Mana(contexts, 1000, 1000, 1000, 250, 640), BendAfter + 12);
        Add("worth keeping", "start", static contexts =>
        {
            Mana(contexts, 1000);
            contexts.meta.groups.value.EnemyLiveUnits.GetEntities([]).ForEach(static enemy => enemy.ReplaceHealth(enemy.maxHealth.Value * 0.4f));
        });
        Add("somebody needs help", "mission_6", static contexts =>
        {
            Mana(contexts, 300, 0, 0, 1000);
            Heroes(contexts)[0].ReplaceHealth(Heroes(contexts)[0].maxHealth.Value * 0.4f);
        }, BendAfter + 2);
        Add("told of the pause", "strong", static contexts =>
        {
            LocalPlayerPrefs.SetGlobalInt(GlobalPlayerPrefKey.told_of_orders, 0);
            Mana(contexts, 1000, 0, 0, 250, 0);
            new Node("press").Add(new Bend(static _ => Find<UltimateButton>().OnClick(), 0.2f));
        }, BendAfter + 1.5f);
        Add("two heroes", "start", static contexts => Mana(contexts, 1000));
        Add("boss", static () => new TestBattle(new WorldBossMissionConfig(new Hunt(), 0), TestArmies.Find("middle")!, Seed: Seed), static contexts =>
        {
            // The battle does this at the end of the tactics phase, which a test battle doesn't have.
            contexts.meta.groups.value.EnemyUnits.GetEntities([])
                .First(static unit => unit.unitInfo.Data.DefaultUnitKind == UnitKind.BigBoss).unitViewController.Value.SetupBossHealthBar();
        }, BendAfter + 2);
        Add("stage", "strong", null, 1.7f);
        Add("pressed before the first blow", "strong", static contexts =>
        {
            Mana(contexts, 1000, 1000, 1000, 250, 1000);
            foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyLiveUnits.GetEntities([])) enemy.isKilled = true;
            new Node("press").Add(new Bend(static _ => Find<UltimateButton>(1).OnClick(), StageAfter));
        }, BendAfter + StageAfter + 0.3f);
        Add("pause", "strong", static _ => Dialog<CombatSettingsDialog>().Show());
        Add("pause between stages", "strong", static contexts =>
        {
            foreach (UnitEntity enemy in contexts.meta.groups.value.EnemyLiveUnits.GetEntities([])) enemy.isKilled = true;
            new Node("press").Add(new Bend(static _ => Dialog<CombatSettingsDialog>().Show(), DarkAfter));
        }, BendAfter + DarkAfter + 0.25f);
        Add("no pause", "strong", static contexts =>
        {
            contexts.meta.ReplaceMissionConfig(new PvPMissionConfig(new Nobody(), 90, PvpBattleType.Default));
            Dialog<CombatSettingsDialog>().Show();
        });
        Add("victory", "strong", static contexts => BattleControllerBehaviour.Host.ShowResult(contexts, true), BendAfter + 1.5f);
        Add("defeat", "start", static contexts => BattleControllerBehaviour.Host.ShowResult(contexts, false), BendAfter + 1.5f);
        Add("what an ultimate does", "strong", static contexts => Find<UltimateButton>(1).OnPointerDown(new PointerEvent(0)));
        Add("arena", "strong", static _ => Find<ArenaIntro>().Play("Bertrand", "Kettle of the Night Owls", 0));
        Add("Auto for everybody", "strong", static contexts =>
        {
            contexts.meta.ReplaceMissionConfig(new PvPMissionConfig(new Nobody(), 90, PvpBattleType.Default));
            contexts.gameState.isAutoBattle = true;
            Find<AutoBattleButton>().Initialize(contexts, BattleControllerBehaviour.Host);
        });
        Add("siege", "strong", static _ =>
        {
            Find<SiegeHud>().Show();
            Find<SiegeHud>().ShowDamage(1284019);
        });
    }

    void Add(string name, string army, Action<Contexts>? bend, float seconds = BendAfter + 0.6f) =>
        Add(name, () => TestBattle.OfCampaign("6-1", army, Seed), bend, seconds);

    void Add(string name, Func<TestBattle> battle, Action<Contexts>? bend, float seconds) => Add(name, () =>
    {
        BattleStart.LoadBalance();
        BattleStart.Open(battle());
        if (bend is not null) new Node("bend").Add(new Bend(bend));
    }, seconds);

    static T Find<T>(int index = 0) where T : Behaviour
    {
        List<T> found = [];
        foreach (SceneObject root in SceneObjects.Roots) root.GetAllInChildren(found, inactive: true);
        return found[index];
    }

    sealed class Nobody : IOpponent
    {
        public IReadOnlyList<ISquad> Squads => [];
    }

    internal sealed class Hunt : IWorldBossMission
    {
        public Hunt() => MissionHp.Init(MissionData!, 0);
        public WorldBossMissionData? MissionData { get; } = WorldBossMissionsDataStorage.Instance.Records.First();
        public MissionHp MissionHp { get; } = new();
        public IReadOnlyList<string> Fighters => ["Rosie"];
        public void Finish(Contexts contexts) => MissionHp.Finish(contexts);
    }

    /// <summary>The player's heroes in the order of their buttons.</summary>
    static List<UnitEntity> Heroes(Contexts contexts) =>
        [.. contexts.meta.groups.value.PlayerUnits.GetEntities([]).Where(static unit => unit.hasFieldCell).OrderBy(static unit => unit.fieldCell.Index)];

    static void Mana(Contexts contexts, params int[] values)
    {
        List<UnitEntity> heroes = Heroes(contexts);
        for (int i = 0; i < Math.Min(values.Length, heroes.Count); i++) heroes[i].ReplaceMana(values[i]);
    }

    /// <param name="left">the share of the cooldown that is left</param>
    static void Rest(Contexts contexts, UnitEntity hero, float left)
    {
        AbilityEntity ultimate = hero.abilities.List.Select(id => contexts.ability.GetEntityWithId(id)!)
            .First(static ability => ability.hasAbilityInfo && ability.abilityInfo.Data.IsUltimate());
        ultimate.ReplaceCooldown(ultimate.abilityInfo.Data.Cooldown.Value(ultimate.abilityInfo.Level) * left);
    }

    sealed class Bend(Action<Contexts> action, float after = BendAfter) : Behaviour
    {
        protected override void Start() => StartRoutine(Later());

        IEnumerator Later()
        {
            yield return Wait.Seconds(after);
            if (UIManager.Instance?.BattleContexts is not { } contexts) yield break;
            // With Auto on, heroes would use up the mana that the picture is to show.
            contexts.gameState.isAutoBattle = false;
            action(contexts);
        }
    }
}
