/*
 * Reacts to actions marked as completed, a mark that ActionUpdateSystem sets, and passes each one
 * to the logic of its type. That logic frees the unit or asks it to decide anew. An action without
 * a type can carry a new game state instead, which is then requested as the next one.
 */
namespace Tyrmoria.Battle;

/// <summary>Starts what follows when an action has ended.</summary>
public sealed class ActionCompleteSystem(Contexts contexts) : ReactiveSystem<ActionEntity>(contexts.action.CreateCollector(ActionMatcher.Completed))
{
    /// <summary>
    /// The mark can be gone, or the action destroyed, between the change and this run, so both are
    /// checked again.
    /// </summary>
    protected override bool Filter(ActionEntity action) => action.isCompleted && !action.isDestroyed;

    protected override void Execute(List<ActionEntity> actions)
    {
        foreach (ActionEntity action in actions)
        {
            // The type has priority: a typed action that also carried a state change would not
            // apply it.
            if (action.hasActionType) Complete(action);
            else if (action.hasGameStateChange) contexts.gameState.ReplaceStateToChange(action.gameStateChange.NewState);
        }
    }

    void Complete(ActionEntity action)
    {
        switch (action.actionType.Value)
        {
            case ActionType.UnitIdleFindTarget: UnitActionLogic.ResolveIdleFindTargetComplete(contexts, action); break;
            case ActionType.UnitAttack: AttackActionLogic.ResolveComplete(contexts, action); break;
            case ActionType.Projectile: ProjectileActionLogic.ResolveComplete(contexts, action); break;
            case ActionType.UnitDeath: UnitActionLogic.ResolveDeathComplete(contexts, action); break;
            case ActionType.UnitVictory: UnitActionLogic.ResolveVictoryComplete(contexts, action); break;
            case ActionType.UnitCastAbility: UnitCastAbilityLogic.ResolveComplete(contexts, action); break;
            case ActionType.UnitResurrect: UnitActionLogic.ResolveResurrectComplete(contexts, action); break;
            case ActionType.UnitSummon: UnitActionLogic.ResolveSummonComplete(contexts, action); break;
        }
    }
}
