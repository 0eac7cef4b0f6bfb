namespace Tyrmoria.Battle;

public static partial class UnitLogic
{
    /// <summary>Whether the unit has an ability that such an event could fire, ready or not.</summary>
    public static bool HasAbilityTrigger(Contexts contexts, UnitEntity? unit, AbilityActivationType type)
    {
        if (unit is not { isKilled: false, isDestroyed: false, hasAbilities: true }) return false;
        foreach (int id in unit.abilities.List)
            if (contexts.ability.GetEntityWithId(id) is { } ability && ability.ActivationType() == type) return true;
        return false;
    }

    /// <summary>Puts an ability into the unit's queue, an ultimate to the front.</summary>
    public static void PushTriggeredAbility(Contexts contexts, UnitEntity unit, AbilityEntity ability)
    {
        List<int> queue = unit.hasTriggeredAbilities ? unit.triggeredAbilities.List : contexts.meta.listPool.value.Integers.Claim();
        // An earlier effect may have applied the ability while it waited here, so that it could fire again. It must not be in the queue twice.
        if (!queue.Contains(ability.id.Value)) queue.Insert(ability.abilityInfo.Data.IsUltimate() ? 0 : queue.Count, ability.id.Value);
        unit.ReplaceTriggeredAbilities(queue);
    }
}
