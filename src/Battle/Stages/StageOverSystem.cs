namespace Tyrmoria.Battle;

/// <summary>Stops the fight, determines its result and lets the winners celebrate.</summary>
public sealed class StageOverSystem(Contexts contexts, BattleSystems systems) : StateSystem(contexts, BattleState.StageOver)
{
    /// <summary>Seconds between the dark picture that covers the field and the change that it hides.</summary>
    const float SplashFade = 0.5f;

    readonly List<UnitEntity> _units = [];
    GroupsComponent Groups => Contexts.meta.groups.value;
    GameStateContext Game => Contexts.gameState;

    protected override void Enter()
    {
        Contexts.meta.services.value.View.StopCameraShake();
        BringInWhoeverIsOnTheWay();
        foreach (UnitEntity unit in Groups.PlayerLiveUnits.GetEntities(_units)) UnitResetLogic.ResetOnStageOver(Contexts, unit);
        foreach (UnitEntity unit in Groups.EnemyLiveUnits.GetEntities(_units)) UnitResetLogic.ResetOnStageOver(Contexts, unit);
        ResetLogic.DestroyAbilityFx(Contexts);
        ResetLogic.DestroyProjectiles(Contexts);
        ResetLogic.DestroyAbilityTriggers(Contexts);
        ResetLogic.DestroyAbilityImpacts(Contexts);
        ResetLogic.DestroySpawns(Contexts);
        ResetLogic.DestroyGameEntities(Contexts);

        systems.ClearGameSystems();
        systems.DeactivateGameSystems();
        systems.ClearSpawnSystems();
        systems.DeactivateSpawnSystems();
        systems.ExecuteDestroySystems();
        Contexts.input.DestroyAllEntities();

        if (Game.stageTime.Value <= 0 || Game.isSurrender || Groups.PlayerLiveUnits.Count == 0) Lose();
        else if (Game.stage.Current == Game.stage.Max) Win();
        else GoToNextStage();
    }

    void BringInWhoeverIsOnTheWay()
    {
        foreach (Group<UnitEntity> group in (ReadOnlySpan<Group<UnitEntity>>)[Groups.PlayerResurrectingUnits, Groups.EnemyResurrectingUnits])
            foreach (UnitEntity unit in group.GetEntities(_units))
            {
                UnitResetLogic.DestroyCurrentAction(Contexts, unit);
                UnitLogic.OnResurrect(Contexts, unit);
            }
        foreach (Group<UnitEntity> group in (ReadOnlySpan<Group<UnitEntity>>)[Groups.PlayerSummoningUnits, Groups.EnemySummoningUnits])
            foreach (UnitEntity unit in group.GetEntities(_units))
            {
                UnitResetLogic.DestroyCurrentAction(Contexts, unit);
                UnitLogic.OnSummon(Contexts, unit);
            }
    }

    void Lose()
    {
        // The tutorial can't be lost, but a defeat that would have happened is logged.
        if (Game.isTutorial && Contexts.meta.missionConfig.value.Mode() != BattleMode.Siege)
        {
            Contexts.meta.services.value.ServerApi.LogTutorialLose(Contexts);
            CelebrateVictory();
            return;
        }
        foreach (UnitEntity unit in Groups.PlayerLiveUnits.GetEntities(_units)) Game.statistics.Value?.LogUnusedUltimate(Contexts, unit);
        Rest(Groups.PlayerLiveUnits);
        float delay = Math.Max(Celebrate(Groups.EnemyLiveUnits), Math.Max(DeathTime(Groups.EnemyActiveUnits), DeathTime(Groups.PlayerActiveUnits)));
        EndBattle(false, delay);
    }

    /// <summary>A siege counts damage and is never won.</summary>
    void Win()
    {
        if (Contexts.meta.missionConfig.value.Mode() == BattleMode.Siege) Lose();
        else CelebrateVictory();
    }

    void CelebrateVictory()
    {
        if (Game.isTutorial) Contexts.meta.services.value.Game.TutorialNotify(TutorialEvent.BattleOver);
        float delay = Math.Max(Celebrate(Groups.PlayerLiveUnits), Math.Max(DeathTime(Groups.PlayerActiveUnits), DeathTime(Groups.EnemyActiveUnits)));
        EndBattle(true, delay);
    }

    void EndBattle(bool isVictory, float delay)
    {
        Game.ReplaceGameOver(isVictory);
        StateChangeLogic.ChangeLater(Contexts, BattleState.StageGameOver, delay);
        if (Contexts.meta.missionConfig.value is CarriedHealthMissionConfig mission) mission.Finish(Contexts);
        Contexts.meta.services.value.ServerApi.SendEndBattleRequest(Contexts);
    }

    void GoToNextStage()
    {
        Rest(Groups.PlayerLiveUnits);
        float delay = DeathTime(Groups.EnemyActiveUnits);
        StateChangeLogic.ChangeLater(Contexts, BattleState.StagePrepareToClear, delay);
        StateChangeLogic.ChangeLater(Contexts, BattleState.StageClearState, delay + SplashFade);
    }

    static void Rest(Group<UnitEntity> units)
    {
        foreach (UnitEntity unit in units) unit.ReplaceAnimation(UnitAnimationName.Idle);
    }

    /// <summary>Starts the victory clips. Returns the seconds until the last one has ended.</summary>
    float Celebrate(Group<UnitEntity> units)
    {
        float longest = 0;
        foreach (UnitEntity unit in units)
        {
            if (!unit.animationsData.Clips.TryGetValue(UnitAnimationName.Victory, out AnimationClipData clip))
            {
                unit.ReplaceAnimation(UnitAnimationName.Idle);
                continue;
            }
            UnitLogic.StartAction(Contexts, unit, ActionType.UnitVictory, clip.Duration);
            unit.ReplaceAnimation(UnitAnimationName.Victory);
            longest = Math.Max(longest, clip.Duration);
        }
        return longest;
    }

    /// <summary>Seconds until the last falling unit lies still.</summary>
    float DeathTime(Group<UnitEntity> units)
    {
        float longest = 0;
        foreach (UnitEntity unit in units)
        {
            if (unit.isCorpse || !unit.hasAction
                || Contexts.action.GetEntityWithId(unit.action.Id) is not { hasActionType: true, hasDuration: true } action) continue;
            if (action.actionType.Value == ActionType.UnitDeath) longest = Math.Max(longest, action.duration.Value - action.time.Value);
        }
        return longest;
    }
}
