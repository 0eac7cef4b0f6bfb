/*
 * Runs whenever a unit's attack target is set, even to the same id again, which is how
 * UnitChangeStateSystem starts the next blow. A dead or missing target is dropped and a new search
 * requested. Otherwise Attack decides by distance and kind of unit between a strike, a shot and
 * walking, and StartAttack creates the timed action.
 */
namespace Tyrmoria.Battle;

/// <summary>Starts the attack on the chosen target, or the way to it if it is out of reach.</summary>
public sealed class AttackResolveSystem(Contexts contexts) : ReactiveSystem<UnitEntity>(contexts.unit.CreateCollector(UnitMatcher.AttackTarget))
{
    protected override bool Filter(UnitEntity unit) => unit.hasAttackTarget && unit.IsAlive();

    protected override void Execute(List<UnitEntity> units)
    {
        foreach (UnitEntity unit in units)
        {
            if (contexts.unit.GetEntityWithId(unit.attackTarget.UnitId) is { isKilled: false } target) Attack(unit, target);
            else
            {
                unit.RemoveAttackTarget();
                unit.isAttackFindTarget = true;
            }
        }
    }

    void Attack(UnitEntity unit, UnitEntity target)
    {
        bool isNear = unit.IsInAttackRadius(target);
        if (unit.isRanged)
        {
            // AttackActionLogic reads this at the hit time to choose between blow and shot, and to
            // choose the damage factor.
            unit.isRangedMelee = isNear;
            StartAttack(unit, target, isNear ? UnitAnimationName.AttackMelee : UnitAnimationName.AttackRange);
        }
        else if (isNear)
        {
            // Range gives 0 or 1, so units that have the second clip use it about half of the
            // time. The number is drawn even for units without it.
            bool isOtherSwing = contexts.meta.services.value.Random.Range(0, 2) == 1 && unit.HasAnimationClip(UnitAnimationName.AttackMelee1);
            StartAttack(unit, target, isOtherSwing ? UnitAnimationName.AttackMelee1 : UnitAnimationName.AttackMelee);
        }
        else if (unit.HasAnimationClip(UnitAnimationName.Walking))
        {
            unit.ReplaceAttackMoveToTarget(0);
            unit.ReplaceAnimation(UnitAnimationName.Walking);
        }
        else UnitLogic.FindTargetWithDelay(contexts, unit);
    }

    void StartAttack(UnitEntity unit, UnitEntity target, string clipName)
    {
        if (!unit.animationsData.Clips.TryGetValue(clipName, out AnimationClipData clip)) return;
        // StartAction just overwrites the id on the unit, so an old action left alive would run on
        // beside the new one.
        UnitResetLogic.DestroyCurrentAction(contexts, unit);
        ActionEntity action = UnitLogic.StartAction(contexts, unit, ActionType.UnitAttack, clip.Duration, clip.Hit);
        // The attack speed is a time, so a smaller value is faster. A clip of 1.2 with a speed of
        // 0.6 gets a scale of 2 and ends after 0.6; a hit at 0.4 comes after 0.2.
        action.AddTimeScale(UnitLogic.CalculateAttackTimeScale(clip.Duration, unit.attackSpeed.Value));
        unit.ReplaceAnimation(clipName);
        unit.isFlipped = unit.position.Value.X > target.position.Value.X;
    }
}
