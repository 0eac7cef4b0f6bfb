namespace Tyrmoria.Balance;

/// <summary>A unit that is to be placed in a battle, hero or enemy, with everything that the battle needs to create it.</summary>
public interface ISquad
{
    /// <summary>The id of the player's hero; null for enemies.</summary>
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

/// <summary>The part of a worn item that the formulas need.</summary>
public interface IWornItem
{
    /// <summary>The sum of the item's values for an attribute.</summary>
    float GetAttributeValue(AttributeType type);
}
