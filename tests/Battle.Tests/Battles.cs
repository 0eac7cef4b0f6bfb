namespace Tyrmoria.Battle.Tests;

/// <summary>A small battle of each kind, with the records that the balance is tested with: two knights and an archer against wolves.</summary>
static class Battles
{
    public static HeadlessBattle Start(BattleMode mode, ulong seed = 7, IViewService? view = null)
    {
        ArenaRecords.Load();
        return Start(Mission(mode), seed, view);
    }

    public static HeadlessBattle Start(IMissionConfig mission, ulong seed = 7, IViewService? view = null, IGameService? game = null) =>
        new(mission, HeroSquad.Army(["knight", "archer", "knight"], level: 12, rank: 1), seed, 1f / 32, view, game ?? new ArenaGame());

    /// <summary>Call <see cref="ArenaRecords.Load"/> first.</summary>
    public static IMissionConfig Mission(BattleMode mode) => mode switch
    {
        BattleMode.Campaign => new CampaignMissionConfig(MissionsDataStorage.Instance.GetById("m1")!, MissionDifficulty.Normal),
        BattleMode.Scout => new ScoutMissionConfig(new Raid(), ScoutMissionMode.Mission, 0),
        BattleMode.WorldBoss => new WorldBossMissionConfig(new Hunt(), 0),
        BattleMode.Pvp => new PvPMissionConfig(new Opponent(), 90, PvpBattleType.Revenge),
        BattleMode.FriendPvP => new PvPMissionConfig(new Opponent(), 90, PvpBattleType.Friend),
        BattleMode.Dungeon => new DungeonMissionConfig(DungeonMissionsDataStorage.Instance.GetById("rung_1")!, 1),
        BattleMode.Siege => new SiegeMissionConfig("outside", MissionsDataStorage.Instance.GetById("trial")!, true),
        BattleMode.Tower => new TowerMissionConfig(TowerStagesDataStorage.Instance.GetById("floor_1")!),
        BattleMode.Test => new TestMissionConfig(System.Text.Json.Nodes.JsonNode.Parse("""
            { "time_limit": 60, "background": "BEACH", "stages": 1,
              "squads": [ { "id": "a", "hero_id": "ogre", "sector_num": 2, "hero_lvl": 1, "stage": 1 },
                           { "id": "b", "hero_id": "ogre", "sector_num": 2, "hero_lvl": 1, "stage": 2 } ] }
            """)!.AsObject()),
        _ => throw new ArgumentException($"Nobody fights in {mode}")
    };

    /// <summary>All entities are gone, and every list is back where it came from.</summary>
    public static void AssertNothingInUse(this HeadlessBattle battle)
    {
        Contexts contexts = battle.Contexts;
        ListPoolComponent lists = contexts.meta.listPool.value;
        Assert.Equal("0 0 0 0 0 0 0", $"{lists.Units.InUse} {lists.Integers.InUse} {lists.IntegerLists.InUse} {lists.Abilities.InUse} {lists.Impacts.InUse} "
            + $"{contexts.meta.dictionaryPool.IntListInt.InUse} {contexts.meta.pools.value.Invulnerability.InUse}");
        foreach (Context context in (Context[])[contexts.unit, contexts.ability, contexts.abilityImpact,
            contexts.abilityTrigger, contexts.action, contexts.fx, contexts.game, contexts.projectile, contexts.spawn])
            Assert.Equal(0, context.Count);
    }

    sealed class Opponent : IOpponent
    {
        public IReadOnlyList<ISquad> Squads { get; } = HeroSquad.Army(["archer", "knight"], level: 3, rank: 1);
    }

    public sealed class Raid : IScoutMission
    {
        public Raid() => MissionHp.Init(MissionData!);
        public ScoutMissionData? MissionData { get; } = ScoutMissionsDataStorage.Instance.GetById("scout");
        public MissionHp MissionHp { get; } = new();
        public void Finish(Contexts contexts) => MissionHp.Finish(contexts);
    }

    sealed class Hunt : IWorldBossMission
    {
        public Hunt() => MissionHp.Init(MissionData!, 2);
        public WorldBossMissionData? MissionData { get; } = WorldBossMissionsDataStorage.Instance.GetById("boss");
        public MissionHp MissionHp { get; } = new();
        public void Finish(Contexts contexts) => MissionHp.Finish(contexts);
    }
}
