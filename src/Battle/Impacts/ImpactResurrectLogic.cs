/*
 * Brings a corpse back with a share of its maximum health: 0.3 of 1000 gives 300. With a clip for
 * rising, the unit starts a timed action and stays marked as resurrecting; without one,
 * UnitLogic.OnResurrect returns it to the fight at once.
 */
namespace Tyrmoria.Battle;

public static class ImpactResurrectLogic
{
    public static void Apply(Contexts contexts, UnitEntity unit, AbilityImpactEntity impact, AbilityEntity ability)
    {
        impact.isDestroyed = true;
        // The isResurrecting check keeps a second impact from starting the rise again and
        // replacing the health.
        if (unit.IsAlive() || unit is not { isCorpse: true, isDestroyed: false, isResurrecting: false }) return;

        AbilityImpactResurrectData data = (AbilityImpactResurrectData)impact.impactInfo.Data;
        float health = data.m_Value.Value(ability.abilityInfo.Level) * unit.maxHealth.Value;
        // A unit that rises without health could neither be hurt nor healed and would never die again.
        if (health <= 0) return;

        UnitResetLogic.ResetOnResurrect(unit);
        unit.isResurrecting = true;
        unit.ReplaceHealth(health);
        if (unit.animationsData.Clips.TryGetValue(UnitAnimationName.Resurrect, out AnimationClipData clip))
        {
            UnitLogic.StartAction(contexts, unit, ActionType.UnitResurrect, clip.Duration);
            unit.ReplaceAnimation(UnitAnimationName.Resurrect);
        }
        else
        {
            UnitLogic.OnResurrect(contexts, unit);
        }
        FxLogic.PlaySimpleFx(contexts, unit, data.m_ObjectFx);
    }
}
