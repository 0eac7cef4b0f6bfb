namespace Tyrmoria.Battle;

// A unit that is to appear.

[Spawn]
public sealed class UnitPresetComponent : IComponent
{
    public string DataId = null!;
    public int Level;
    public int Rank;
    public int AttackLevel;
    public List<IAbilityInfo>? Abilities;
    public IReadOnlyCollection<IWornItem>? Equipment;
    public List<EquipmentSetData>? EquipmentSets;
}

/// <summary>Abilities in place of the preset's own.</summary>
[Spawn]
public sealed class AbilitiesPresetComponent : IComponent { public List<IAbilityInfo> List = null!; }

[Spawn]
public sealed class HpPresetComponent : IComponent { public float Value; }

[Spawn]
public sealed class MaxHpPreset : IComponent { public float Value; }

[Spawn]
public sealed class AddDamageInvulnerabilityComponent : IComponent;

/// <summary>Everything that its view needs is loaded.</summary>
[Spawn]
public sealed class PreloadedComponent : IComponent;
