namespace Tyrmoria.Battle;

/// <summary>
/// Everything that happens in a frame of a battle, from top to bottom. The state of the
/// battle changes near the end, so systems react to the new state in the next frame.
/// </summary>
public sealed class BattleSystems : Feature
{
    readonly Feature _missionInitializeSystems;
    readonly Feature _tacticsSystems;
    readonly SpawnSystems _spawnSystems;
    readonly GameSystems[] _gameSystems;
    readonly DestroySystemsFeature _destroySystems;

    public BattleSystems(Contexts contexts) : base("BattleSystems")
    {
        Add(new IdSystem(contexts));
        Add(new BattlefieldInitializeSystem(contexts));
        Add(_missionInitializeSystems = new Feature("Mission Initialize Systems")
            .Add(new MissionInitializeSystem(contexts))
            .Add(new EnvironmentInitializeSystem(contexts)));

        Add(new TimeScaleSystem(contexts));
        Add(new TimeSystem(contexts));
        Add(new InputSystem(contexts));

        Add(_tacticsSystems = new Feature("Tactics Systems")
            .Add(new SpawnSectorsInitializeSystem(contexts))
            .Add(new TacticsSystem(contexts))
            .Add(new SpawnSectorAttachUnitSystem(contexts))
            .Add(new TacticsExitSystem(contexts))
            .Add(new TacticsCompleteSystem(contexts)));

        Add(new StageLoadingUnitsSystem(contexts));
        Add(new StageStartSystem(contexts));
        Add(new StageLoadSystem(contexts));
        Add(_spawnSystems = new SpawnSystems(contexts));
        Add(new StagePreloadingAssets(contexts));

        GameSystems decisions = new(contexts, "Decisions and movement");
        decisions.Add(new UnitLifetimeSystem(contexts))
            .Add(new AbilitiesFeature(contexts))
            .Add(new AttackFindTargetSystem(contexts))
            .Add(new AttackResolveSystem(contexts))
            .Add(new AttackMoveToTargetSystem(contexts))
            .Add(new UnitMoveSpeedSystem(contexts))
            .Add(new MoveSystem(contexts))
            .Add(new AttackSpeedSystem(contexts));
        Add(decisions);

        Add(new ActionUpdateSystem(contexts));
        Add(new ActionHitSystem(contexts));
        Add(new ActionCompleteSystem(contexts));

        GameSystems consequences = new(contexts, "Hits and their consequences");
        consequences.Add(new ProjectileSystem(contexts))
            .Add(new ReceiveMeleeAttackSystem(contexts))
            .Add(new DamageSystem(contexts))
            .Add(new HealSystem(contexts))
            .Add(new HealthSystem(contexts))
            .Add(new ManaSystem(contexts))
            .Add(new KillSystem(contexts))
            .Add(new UnitChangeStateSystem(contexts));
        Add(consequences);
        _gameSystems = [decisions, consequences];

        Add(new FxCreateSystem(contexts));
        Add(new FxTextSystem(contexts));
        Add(new FxHitSystem(contexts));
        Add(new FxUpdateSystem(contexts));

        Add(new SurrenderSystem(contexts));
        Add(new CheckStageOverByKillSystem(contexts));
        Add(new CheckStageOverByTimeSystem(contexts));
        Add(new StageOverSystem(contexts, this));
        Add(new StageClearStateSystem(contexts, this));
        Add(new RestartSystem(contexts, this));
        Add(new RestartPrepareSystem(contexts));

        Add(new UnitAddViewSystem(contexts));
        Add(new AddViewSystem(contexts));
        Add(new ViewScaleSystem(contexts));
        Add(new RenderPositionSystem(contexts));
        Add(new UnitAnimationSystem(contexts));
        Add(new UnitStepSpeedAnimationSystem(contexts));
        Add(new UnitAttackSpeedAnimationSystem(contexts));
        Add(new SoundSystem(contexts));

        Add(new UnitEventSystems(contexts));
        Add(new ProjectileEventSystems(contexts));
        Add(new GameStateEventSystems(contexts));
        Add(new FxEventSystems(contexts));
        Add(new AbilityEventSystems(contexts));
        Add(new SpawnSectorEventSystems(contexts));

        Add(new GameStateChangeSystem(contexts, this));
        Add(_destroySystems = new DestroySystemsFeature(contexts));
    }

    /// <summary>While true nothing in the battle runs.</summary>
    public bool PauseUpdate { get; set; }

    public override void Execute()
    {
        if (!PauseUpdate) base.Execute();
    }

    public override void Cleanup()
    {
        if (!PauseUpdate) base.Cleanup();
    }

    /// <summary>Destroys what is marked as destroyed at once instead of at the end of the frame.</summary>
    public void ExecuteDestroySystems() => _destroySystems.Execute();

    public void DeactivateGameSystems()
    {
        foreach (GameSystems systems in _gameSystems) systems.DeactivateReactiveSystems();
    }

    public void ClearGameSystems()
    {
        foreach (GameSystems systems in _gameSystems) systems.ClearReactiveSystems();
    }

    /// <summary>Fights need the spawn systems as well.</summary>
    public void ActivateGameSystems()
    {
        foreach (GameSystems systems in _gameSystems) systems.ActivateReactiveSystems();
        ActivateSpawnSystems();
    }

    public void DeactivateSpawnSystems() => _spawnSystems.DeactivateReactiveSystems();
    public void ActivateSpawnSystems() => _spawnSystems.ActivateReactiveSystems();
    public void ClearSpawnSystems() => _spawnSystems.ClearReactiveSystems();

    public void ReinitializeMissionInitializeSystems() => _missionInitializeSystems.Initialize();

    public void DisableTacticsSystems()
    {
        _tacticsSystems.ClearReactiveSystems();
        _tacticsSystems.DeactivateReactiveSystems();
    }

    public void ActivateTacticsSystems()
    {
        _tacticsSystems.Initialize();
        _tacticsSystems.ActivateReactiveSystems();
    }
}
