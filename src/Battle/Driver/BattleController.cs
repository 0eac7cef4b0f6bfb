namespace Tyrmoria.Battle;

/// <summary>Runs one battle from its mission to its end, a frame at a time.</summary>
public sealed class BattleController
{
    Contexts _contexts = null!;
    BattleSystems _systems = null!;

    /// <summary>Each arrow and each number in a fight subscribes for a moment. An ordinary event would copy the list of all listeners each time.</summary>
    static readonly List<Action<bool>> s_Listeners = [];

    /// <summary>True when the battle is paused, false when it goes on.</summary>
    public static event Action<bool> OnPaused
    {
        add => s_Listeners.Add(value);
        remove => s_Listeners.Remove(value);
    }

    /// <summary>The contexts are made for this battle; only Tutorial and BattleStarted may be set in them already.</summary>
    public void Initialize(Contexts contexts, IServices services, IMissionConfig missionConfig, IReadOnlyList<ISquad> playerSquads,
        bool isAutoBattle, HealthBarsViewMode hpMode, SoundMode soundMode)
    {
        _contexts = contexts;
        MakeRoom(contexts);
        contexts.meta.SetServices(services);
        contexts.meta.SetConfig(new ConfigComponent());
        contexts.meta.SetListPool(new ListPoolComponent());
        contexts.meta.SetDictionaryPool(new DictionaryPool<int, List<int>>(32, 8));
        contexts.meta.SetPools(new PoolsComponent());
        contexts.meta.SetGroups(new GroupsComponent(contexts));
        contexts.meta.SetMissionConfig(missionConfig);
        contexts.meta.SetPlayerSquads(playerSquads);

        if (missionConfig is SiegeMissionConfig siege) contexts.gameState.isBattleStarted = siege.IsRestored;
        else if (missionConfig is DungeonMissionConfig dungeon) contexts.gameState.isBattleStarted = dungeon.TryResume(services.Game);

        _systems = new BattleSystems(contexts);
        if (contexts.gameState.isBattleStarted) _systems.DisableTacticsSystems();
        else _systems.DeactivateGameSystems();
        _systems.Initialize();

        contexts.gameState.SetStatistics(missionConfig.CreateStatistics());
        contexts.gameState.SetLastState(BattleState.None);
        contexts.gameState.SetState(BattleState.StageLoad);
        contexts.gameState.isAutoBattle = BattleLogic.ForceAutoBattle(contexts) || isAutoBattle;
        contexts.gameState.ReplaceHealthBarViewMode(hpMode);
        contexts.gameState.ReplaceSoundMode(soundMode);
    }

    /// <summary>Reserves enough for the fullest battle, so that nothing is allocated while it runs.</summary>
    static void MakeRoom(Contexts contexts)
    {
        contexts.unit.Prepare(32);
        contexts.ability.Prepare(64);
        contexts.abilityImpact.Prepare(128);
        contexts.abilityTrigger.Prepare(48);
        contexts.action.Prepare(48);
        contexts.fx.Prepare(128);
        contexts.game.Prepare(64);
        contexts.projectile.Prepare(24);
        contexts.spawn.Prepare(24);
    }

    public void Update()
    {
        bool isPaused = _contexts.gameState.isPause;
        if (isPaused != _systems.PauseUpdate)
        {
            _systems.PauseUpdate = isPaused;
            foreach (Action<bool> listener in s_Listeners.ToArray()) listener(isPaused);
        }
        _systems.Execute();
        _systems.Cleanup();
        _contexts.Recycle();
    }

    /// <summary>Removes all views and entities, and resets the speed of the game.</summary>
    public void Destroy()
    {
        _systems.DeactivateReactiveSystems();
        IServices services = _contexts.meta.services.value;
        services.Time.ClearTimeScale();

        DestroyWithViews(_contexts.projectile);
        DestroyWithViews(_contexts.fx);
        DestroyWithViews(_contexts.unit);
        DestroyWithViews(_contexts.spawnSector);
        services.View.UnloadAssets();
        _contexts.Reset();
    }

    static void DestroyWithViews<TEntity>(Context<TEntity> context) where TEntity : Entity, IViewEntity, new()
    {
        foreach (TEntity entity in context.GetEntities([]))
        {
            if (!entity.Exists) continue;
            if (entity.hasView) entity.view.Value.OnEntityDestroy();
            entity.Destroy();
        }
    }
}
