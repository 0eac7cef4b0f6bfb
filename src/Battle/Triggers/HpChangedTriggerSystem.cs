/*
 * Compares health with each ability's threshold on every change of health that reaches it.
 * Abilities that are not repeatable are noted in a pooled list on the unit, and Forget strikes
 * them out once health is above the threshold.
 */
namespace Tyrmoria.Battle;

/// <summary>Fires abilities when health falls to a share of its maximum. Some of them fire only once until health has been above that share again.</summary>
public sealed class HpChangedTriggerSystem(Contexts contexts)
    : AbilityEventSystem<AbilityActivationPercentHpData>(contexts, AbilityTriggerMatcher.HpChanged)
{
    protected override bool Fires(AbilityActivationPercentHpData activation, AbilityEntity ability, UnitEntity unit, AbilityTriggerEntity trigger)
    {
        int id = ability.id.Value;
        // The threshold itself counts as reached: at 0.5 with a maximum of 200, health of 100
        // fires and 101 does not.
        if (unit.health.Value / unit.maxHealth.Value > activation.m_HpPercent.Value(ability.abilityInfo.Level))
        {
            Forget(unit, id);
            return false;
        }
        // A repeatable ability fires at each change while health stays low.
        if (activation.m_IsRepeatable) return true;
        if (unit.hasTriggerHpChanged && unit.triggerHpChanged.AppliedAbilities.Contains(id)) return false;
        List<int> applied = unit.hasTriggerHpChanged ? unit.triggerHpChanged.AppliedAbilities : Contexts.meta.listPool.value.Integers.Claim();
        applied.Add(id);
        unit.ReplaceTriggerHpChanged(applied);
        return true;
    }

    void Forget(UnitEntity unit, int id)
    {
        if (!unit.hasTriggerHpChanged || !unit.triggerHpChanged.AppliedAbilities.Remove(id)) return;
        // The list is given back only when its last id is gone, so the component does not stay
        // behind with an empty list.
        if (unit.triggerHpChanged.AppliedAbilities.Count > 0) return;
        Contexts.meta.listPool.value.Integers.Release(unit.triggerHpChanged.AppliedAbilities);
        unit.RemoveTriggerHpChanged();
    }
}
