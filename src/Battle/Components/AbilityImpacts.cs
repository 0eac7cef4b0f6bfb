namespace Tyrmoria.Battle;

// What an ability's effect does to one unit. An impact that lasts stores here what must be undone at its end.

[AbilityImpact]
public sealed class ImpactInfoComponent : IComponent { public AbilityImpactData Data = null!; }

/// <summary>The unit that the effect was aimed at.</summary>
[AbilityImpact]
public sealed class AbilityTargetComponent : IComponent { public int UnitId; }

/// <summary>A factor on the impact's values.</summary>
[AbilityImpact]
public sealed class ScalableFactorComponent : IComponent { public float Value; }

/// <summary>The change of an attribute so far, over all stacks.</summary>
[AbilityImpact]
public sealed class AttributeBonusComponent : IComponent
{
    public AttributeType Attribute;
    public float Bonus;
}

[AbilityImpact]
public sealed class StacksComponent : IComponent { public int Amount; }

/// <summary>Seconds carried towards the next tick.</summary>
[AbilityImpact]
public sealed class TickTimeComponent : IComponent { public float Value; }

[AbilityImpact]
public sealed class TicksElapsedComponent : IComponent { public int Value; }

/// <summary>The effect that shows the impact on its unit.</summary>
[AbilityImpact]
public sealed class FxIdComponent : IComponent { public int Value; }

/// <summary>The unit that takes a share of the damage.</summary>
[AbilityImpact]
public sealed class RedirectDamageComponent : IComponent
{
    public int TargetUnitId;
    public float Percent;
}

/// <summary>The unit that has to be attacked.</summary>
[AbilityImpact]
public sealed class TauntComponent : IComponent { public int UnitId; }

[AbilityImpact]
public sealed class VampirismComponent : IComponent { public float Value; }
