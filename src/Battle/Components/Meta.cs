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
    // The pools begin with as many lists as the fullest battle needs.
    public readonly ListPool<UnitEntity> Units = new(8, 32);
    public readonly ListPool<int> Integers = new(192, 16);
    public readonly ListPool<AbilityEntity> Abilities = new(4, 64);
    public readonly ListPool<AbilityImpactEntity> Impacts = new(4, 32);
    public readonly ListPool<ProjectileEntity> Projectiles = new();
    public readonly ListPool<ActionEntity> Actions = new();
    public readonly ListPool<FxEntity> Fx = new();
    public readonly ListPool<List<int>?> IntegerLists = new(24, 4);
}

[Meta, Unique]
public sealed class PoolsComponent
{
    public readonly ObjectsPool<Invulnerability> Invulnerability = new(16);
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
    public readonly UnitAnimationsTable Animations = new();
}
