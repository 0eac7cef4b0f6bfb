namespace Tyrmoria.Balance;

/// <summary>One unit to be placed into a battle: all that a battle knows of heroes and enemies before they stand there.</summary>
public interface ISquad
{
    /// <summary>The id of the player's hero; none for enemies.</summary>
    string? GetPlayerDataId();

    string? GetUnitId();
    int GetUnitLevel();
    int CalculateUnitRank(GlobalData globalData);
    int CalculateAttackLevel(int rank, GlobalData globalData);

    /// <summary>The cell of the field, counted from 0.</summary>
    int GetFieldCellIndex();

    void SetFieldIndex(int index);
    List<IAbilityInfo>? GetAbilities(int rank, GlobalData globalData);

    /// <summary>What the unit wears, at most one item for each slot.</summary>
    IReadOnlyCollection<IWornItem>? GetEquipment();

    List<EquipmentSetData>? GetEquippedSets();
}

/// <summary>An item that a hero wears, as far as the formulas ask.</summary>
public interface IWornItem
{
    /// <summary>The sum of what it gives to an attribute.</summary>
    float GetAttributeValue(AttributeType type);
}
