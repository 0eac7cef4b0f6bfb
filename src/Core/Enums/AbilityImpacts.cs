namespace Tyrmoria.Core;

/// <summary>What an ability does to a unit that it reaches.</summary>
public enum AbilityImpactType
{
    Heal, Hot, Damage, Dot, Buff, Debuff, Summon, Stun, Silence, Fear, Taunt, Resurrect, Invulnerability, GiveAbility,
    CounterAttack, Charge, Shield, RedirectDamage, Cleanse, Block, Dodge, Sleep, Vampirism
}

/// <summary>Whose attribute an impact's value is a share of.</summary>
public enum AttributeSource { Caster, Object }

public enum AbilityShieldType { Direct, PercentMaxHpCaster, PercentMaxHpObject }

public enum AbilitySummonLevel { Ability, Caster }

/// <summary>What a cleanse takes away. Numbered differently from <see cref="AbilityInvulnerabilityType"/>.</summary>
public enum AbilityCleanseType
{
    AllEffects, AllPositive, AllNegative, Dot, Hot, Buff, Debuff, Stun, Silence, RedirectDamage, Taunt, CounterAttack,
    Sleep, Block, Dodge, Shield, Fear, Vampirism, Invulnerability
}

/// <summary>What an immune unit is immune to. Numbered differently from <see cref="AbilityCleanseType"/>.</summary>
public enum AbilityInvulnerabilityType
{
    AllEffects, AllPositive, AllNegative, Damage, Heal, Dot, Hot, Buff, Debuff, Stun, Silence, RedirectDamage, Taunt,
    CounterAttack, Sleep, Block, Dodge, Shield, Fear, Vampirism, Cleanse, Count
}
