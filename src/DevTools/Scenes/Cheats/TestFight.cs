using Tyrmoria.Battle;
using Tyrmoria.Game;

namespace Tyrmoria.DevTools;

/// <summary>A fight that isn't reported to the server: the player's heroes may fight it again and again.</summary>
sealed record TestFight(string Name, Func<IMissionConfig> Make)
{
    /// <summary>Everything beside the campaign. A new kind of fight adds its line.</summary>
    public static IReadOnlyList<TestFight> All =>
    [
        .. TowerStagesDataStorage.Instance.Records.Where(static stage => !stage.IsBonusStage()).OrderBy(static stage => stage.Order)
            .Select(static stage => new TestFight($"Tower {stage.Order + 1}.{stage.Variant + 1}", () => new TowerMissionConfig(stage))),
        .. DungeonMissionsDataStorage.Instance.Records
            .Select(static rung => new TestFight($"Dungeon {rung.DungeonId} {rung.LevelNumber}", () => new DungeonMissionConfig(rung, 1))),
        .. ScoutMissionsDataStorage.Instance.Records.Select(
            static mission => new TestFight($"Scouts: {mission.Id}", () => new ScoutMissionConfig(new TestScout(mission), ScoutMissionMode.Mission, 0))),
        .. WorldBossMissionsDataStorage.Instance.Records
            .Select(static boss => new TestFight($"Boss: {boss.Id}", () => new WorldBossMissionConfig(new TestBoss(boss), 0))),
        .. EpisodesDataStorage.Instance.Records
            .Select(static episode => (Episode: episode, Mission: MissionsDataStorage.Instance.GetById(episode.SiegeMissionId)))
            .Where(static wall => wall.Mission is not null)
            .Select(static wall => new TestFight($"Siege: {wall.Episode.Number}",
                () => new SiegeMissionConfig(wall.Episode.Id, wall.Mission!, isFreeAttempt: true))),
    ];

    public static void Start(IMissionConfig mission)
    {
        mission.IsTestMode = true;
        BattleControllerBehaviour.BattleToStart = mission;
        BattleControllerBehaviour.Host = new Host();
        UIManager.Instance?.LoadScene(SceneNames.Battle);
    }

    /// <summary>The player arranges the army as for any fight. After the fight, the game goes on as before.</summary>
    sealed class Host : PlayerBattleHost
    {
        public override IServerApiService ServerApi { get; } = new FakeServerApiService();
        public override IGameService Game { get; } = new TestGame();

        /// <summary>The battle was begun as a real one, so the server would now be asked whether it may go on.</summary>
        public override void ShowTactics(Contexts contexts)
        {
            contexts.meta.missionConfig.value.IsTestMode = true;
            base.ShowTactics(contexts);
        }

        public override void ShowResult(Contexts contexts, bool isVictory) => UIManager.Instance?.GetDialog<BattleResultDialog>()?.Show(contexts, isVictory);

        public override void LoadScene(string scene)
        {
            if (scene != SceneNames.Battle) BattleControllerBehaviour.Host = new PlayerBattleHost();
            base.LoadScene(scene);
        }
    }

    /// <summary>The player can change the army; only the fight itself isn't saved.</summary>
    sealed class TestGame : EngineGameService
    {
        public override void SaveGameState(Contexts contexts) { }
    }

    sealed class TestScout(ScoutMissionData mission) : IScoutMission
    {
        public ScoutMissionData MissionData => mission;
        public MissionHp MissionHp => field ??= Fresh(hp => hp.Init(mission));
        public void Finish(Contexts contexts) { }
    }

    sealed class TestBoss(WorldBossMissionData mission) : IWorldBossMission
    {
        public WorldBossMissionData MissionData => mission;
        public MissionHp MissionHp => field ??= Fresh(hp => hp.Init(mission, 0));
        public void Finish(Contexts contexts) { }
    }

    static MissionHp Fresh(Action<MissionHp> fill)
    {
        MissionHp health = new();
        fill(health);
        return health;
    }
}
