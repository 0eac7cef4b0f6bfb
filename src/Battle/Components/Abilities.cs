namespace Tyrmoria.Battle;

// An ability that a unit of the running battle owns.

[Ability]
public sealed class AbilityInfoComponent : IComponent
{
    public AbilityData Data = null!;
    public int Level;
}

[Ability]
public sealed class OwnerComponent : IComponent { public int UnitId; }

/// <summary>The step of one use; missing on an ability that isn't in use.</summary>
public enum AbilityState { Triggered, Cast, Apply }

[Ability]
public sealed class AbilityStateComponent : IComponent { public AbilityState Value; }

/// <summary>Seconds until it may fire again.</summary>
[Ability, Event(EventTarget.Self), Event(EventTarget.Self, EventType.Removed)]
public sealed class CooldownComponent : IComponent { public float Value; }

/// <summary>The unit that the owner was attacking when the ability was triggered.</summary>
[Ability]
public sealed class CurrentTargetComponent : IComponent { public int UnitId; }

/// <summary>The units that the ability reaches, one entry for each of its effects; -1 and null for an effect that found none.</summary>
[Ability]
public sealed class ApplyPreset : IComponent
{
    public List<List<int>?> Objects = null!;
    public List<int> Targets = null!;
}

/// <summary>An ability that may not fire.</summary>
[Ability]
public sealed class DeactivatedComponent : IComponent;

/// <summary>The impact that gave the ability for a while.</summary>
[Ability]
public sealed class SourceImpactComponent : IComponent { public AbilityImpactData Data = null!; }

// These three say which events the ability listens to, wherever on the field they happen.

[Ability]
public sealed class ActivationUnitCastComponent : IComponent;

[Ability]
public sealed class ActivationUnitCorpseComponent : IComponent;

[Ability]
public sealed class ActivationUnitDeathComponent : IComponent;
