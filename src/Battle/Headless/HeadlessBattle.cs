namespace Tyrmoria.Battle;

/// <summary>A battle that nobody watches, as fast as the machine can: for tests, for balancing and for measuring.</summary>
public sealed class HeadlessBattle : IDisposable
{
    /// <summary>Seconds between two looks at the portraits. Somebody who waits for his moment needs a while to see and to press.</summary>
    const double SlowGlance = 10, WatchfulGlance = 0.25;

    readonly BattleController _controller = new();
    readonly UltimateHabit _ultimates;
    double _nextGlance;

    public HeadlessBattle(IMissionConfig mission, IReadOnlyList<ISquad> army, ulong seed, float frameSeconds = 1f / 60,
        IViewService? view = null, IGameService? game = null, UltimateHabit ultimates = UltimateHabit.AtOnce)
    {
        _ultimates = ultimates;
        _nextGlance = Glance;
        Services services = new(view ?? new EmptyViewService(), new SteppedTimeService(frameSeconds), new SeededRandomService(seed),
            new SilentServerService(), game ?? new SilentGameService());
        _controller.Initialize(Contexts, services, mission, army, ultimates == UltimateHabit.AtOnce, HealthBarsViewMode.Hide, SoundMode.Off);
    }

    public Contexts Contexts { get; } = new();
    public BattleState State => Contexts.gameState.state.Value;
    public bool IsOver => State == BattleState.StageGameOver;
    public bool IsVictory => Contexts.gameState.hasGameOver && Contexts.gameState.gameOver.Victory;
    public BattleStatistics? Statistics => Contexts.gameState.statistics.Value;

    /// <summary>Battle seconds so far, the way to the first stage included.</summary>
    public double Seconds { get; private set; }

    /// <summary>One frame. The army fights as it stands: nobody arranges it.</summary>
    public void Step()
    {
        if (State == BattleState.TacticsSetup && !Contexts.spawnSector.isClearSectors)
        {
            PreloadAssetsLogic.ParseSummons(Contexts, []);
            Contexts.spawnSector.isClearSectors = true;
            Contexts.gameState.ReplaceStateToChange(BattleState.TacticsExit);
        }
        if (WantsUltimates()) PressUltimates();
        _controller.Update();
        if (!Contexts.gameState.isPause) Seconds += Contexts.gameState.deltaTime.Value;
    }

    bool WantsUltimates()
    {
        if (_ultimates == UltimateHabit.InFirstStage) return Contexts.gameState.stage.Current == 1;
        if (_ultimates is not (UltimateHabit.Slowly or UltimateHabit.WhenItCounts) || Seconds < _nextGlance) return false;
        _nextGlance += Glance;
        return true;
    }

    double Glance => _ultimates == UltimateHabit.WhenItCounts ? WatchfulGlance : SlowGlance;

    /// <summary>The battle itself refuses those that don't glow.</summary>
    void PressUltimates()
    {
        foreach (UnitEntity hero in Contexts.meta.groups.value.PlayerLiveUnits)
            if (hero.hasAbilities)
                foreach (int id in hero.abilities.List)
                    if (Contexts.ability.GetEntityWithId(id) is { } ability && ability.abilityInfo.Data.IsUltimate()
                        && (_ultimates != UltimateHabit.WhenItCounts || GoodMoment.IsNow(Contexts, ability)))
                        Contexts.input.CreateInput(InputType.CastAbility).AddAbility(id);
    }

    /// <summary>Fights to the end. A battle has a time limit, so it has one.</summary>
    public void Run()
    {
        while (!IsOver) Step();
    }

    public void Dispose() => _controller.Destroy();
}
