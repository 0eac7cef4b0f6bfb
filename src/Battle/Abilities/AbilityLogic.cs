namespace Tyrmoria.Battle;

/// <summary>The life of an ability: creation, cooldown, use and removal.</summary>
public static partial class AbilityLogic
{
    /// <summary>A passive ability acts again after this many seconds, whatever its record says.</summary>
    const float PassivePeriod = 0.1f;

    /// <summary>Null for an unknown record, an ability that never fires, or an ultimate where none is allowed.</summary>
    public static AbilityEntity? CreateAbility(Contexts contexts, UnitEntity owner, string? dataId, int level, bool allowUltimate)
    {
        if (contexts.meta.config.value.Abilities.GetById(dataId) is not { Activation: not null } data) return null;
        if (data.IsUltimate() && !allowUltimate) return null;
        AbilityEntity ability = contexts.ability.CreateEntity();
        ability.AddAbilityInfo(data, level);
        ability.AddOwner(owner.id.Value);
        PrepareAbility(ability);
        return ability;
    }

    /// <summary>Gives a new ability its first cooldown and marks the events to which it reacts.</summary>
    public static void PrepareAbility(AbilityEntity ability)
    {
        AbilityActivationType activation = ability.ActivationType();
        if (activation == AbilityActivationType.Passive || (activation == AbilityActivationType.Interval && !ability.abilityInfo.Data.StartsOnCooldown))
        {
            ability.ReplaceCooldown(0);
            return;
        }
        if (ability.abilityInfo.Data.StartsOnCooldown) AddCooldown(ability);
        ability.isActivationUnitCast = activation == AbilityActivationType.ChanceOnUnitCast;
        ability.isActivationUnitDeath = activation == AbilityActivationType.ChanceOnUnitDeath;
        ability.isActivationUnitCorpse = activation == AbilityActivationType.ChanceOnUnitBecomeCorpse;
    }

    public static void AddCooldown(AbilityEntity ability)
    {
        if (ability.hasCooldown) return;
        AbilityActivationType activation = ability.ActivationType();
        if (activation == AbilityActivationType.Passive)
        {
            ability.AddCooldown(PassivePeriod);
            return;
        }
        float cooldown = ability.abilityInfo.Data.Cooldown.Value(ability.abilityInfo.Level);
        if (cooldown > 0 || activation == AbilityActivationType.Interval) ability.AddCooldown(cooldown);
    }

    /// <summary>Removes an ability that an impact gave, when its time is over, but not in the middle of a cast.</summary>
    public static void TryDestroyTempAbility(Contexts contexts, AbilityEntity ability)
    {
        if (!ability.isCompleted || ability.isDestroyed) return;
        if (ability is { hasAbilityState: true, abilityState.Value: AbilityState.Cast or AbilityState.Apply }) return;
        ClearCastState(contexts, ability);
        if (contexts.unit.GetEntityWithId(ability.owner.UnitId) is { } owner)
            UnitLogic.RemoveFromTriggeredAbilities(contexts, owner, ability.id.Value);
        ability.isDeactivated = true;
        ability.isDestroyed = true;
    }
}
