/*
 * Stops a unit's casting when silence begins and lets waiting casts go on when it ends.
 */
namespace Tyrmoria.Battle;

public static class ImpactSilenceLogic
{
    public static void OnAdded(Contexts contexts, UnitEntity unit)
    {
        // Asked before the reset, because the reset can change the answer.
        bool wasCasting = UnitLogic.IsCastingAbility(contexts, unit);
        UnitResetLogic.ResetOnSilence(contexts, unit);
        if (!wasCasting) return;
        unit.isAttackFindTarget = true;
        unit.ReplaceAnimation(UnitAnimationName.Idle);
    }

    /// <summary>Casts that had to wait in the queue may begin now.</summary>
    public static void OnRemoved(UnitEntity unit)
    {
        if (unit.hasTriggeredAbilities) unit.ReplaceTriggeredAbilities(unit.triggeredAbilities.List);
    }
}
