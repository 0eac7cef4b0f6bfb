/*
 * Reacts to actions that ActionUpdateSystem has marked as hit and passes each to the logic of its
 * type, which strikes, shoots or applies an ability.
 */
namespace Tyrmoria.Battle;

/// <summary>Applies the actions that have reached their hit time.</summary>
public sealed class ActionHitSystem(Contexts contexts) : ReactiveSystem<ActionEntity>(contexts.action.CreateCollector(ActionMatcher.HitCompleted))
{
    protected override bool Filter(ActionEntity action) => action.isHitCompleted && !action.isDestroyed;

    protected override void Execute(List<ActionEntity> actions)
    {
        foreach (ActionEntity action in actions)
        {
            if (!action.hasActionType) continue;
            // Other types may reach a hit time too, but it has no effect for them.
            switch (action.actionType.Value)
            {
                case ActionType.UnitAttack: AttackActionLogic.ResolveHit(contexts, action); break;
                case ActionType.Projectile: ProjectileActionLogic.ResolveHit(contexts, action); break;
                case ActionType.UnitCastAbility: UnitCastAbilityLogic.ResolveHit(contexts, action); break;
            }
        }
    }
}
