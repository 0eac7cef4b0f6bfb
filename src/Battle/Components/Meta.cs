namespace Tyrmoria.Battle;

// What the whole battle shares: its surroundings, its pools and the balance that it reads.

[Meta, Unique]
public sealed class BackgroundComponent : IComponent { public BattleBackgroundType Type; }

/// <summary>The cells of the player's half, and which of them stand in one line.</summary>
[Meta, Unique]
public sealed class FieldComponent : IComponent
{
    public Vector3D[] Cells = null!;
    public int[][] Lines = null!;
}

[Meta, Unique]
public sealed class PlayerSquadsComponent : IComponent { public IReadOnlyList<ISquad> List = null!; }

[Meta, Unique]
public sealed class DictionaryPoolComponent : IComponent { public DictionaryPool<int, List<int>> IntListInt = null!; }

[Meta, Unique]
public sealed class ListPoolComponent
{
    public readonly ListPool<UnitEntity> Units = new();
    public readonly ListPool<int> Integers = new();
    public readonly ListPool<AbilityEntity> Abilities = new();
    public readonly ListPool<AbilityImpactEntity> Impacts = new();
    public readonly ListPool<ProjectileEntity> Projectiles = new();
    public readonly ListPool<ActionEntity> Actions = new();
    public readonly ListPool<FxEntity> Fx = new();
    public readonly ListPool<List<int>?> IntegerLists = new();
}

[Meta, Unique]
public sealed class PoolsComponent
{
    public readonly ObjectsPool<Invulnerability> Invulnerability = new();
}

/// <summary>The balance as it was when the battle began.</summary>
[Meta, Unique]
public sealed class ConfigComponent
{
    public readonly GlobalData Global = GameData.Instance.Global;
    public readonly UnitsDataStorage Units = UnitsDataStorage.Instance;
    public readonly AttackModifiersStorage AttackModifiers = AttackModifiersStorage.Instance;
    public readonly ProjectilesDataStorage Projectiles = ProjectilesDataStorage.Instance;
    public readonly VFxDataStorage Fx = VFxDataStorage.Instance;
    public readonly AbilitiesDataStorage Abilities = AbilitiesDataStorage.Instance;
    public readonly SoundsDataStorage Sounds = SoundsDataStorage.Instance;
}
