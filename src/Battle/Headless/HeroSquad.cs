namespace Tyrmoria.Battle;

/// <summary>A hero or enemy with everything that its record gives it, for battles that need no player.</summary>
public sealed class HeroSquad(string unitId, int cell, int level, int rank) : ISquad
{
    readonly string m_HeroId = "hero of " + cell;
    int m_Cell = cell;

    /// <summary>Places one unit on each cell, in the order of the ids.</summary>
    public static List<ISquad> Army(IEnumerable<string> unitIds, int level, int rank) =>
        [.. unitIds.Select((id, cell) => new HeroSquad(id, cell, level, rank))];

    public string? GetPlayerDataId() => m_HeroId;
    public string? GetUnitId() => unitId;
    public int GetUnitLevel() => level;
    public int CalculateUnitRank(GlobalData globalData) => rank;
    public int CalculateAttackLevel(int rank, GlobalData globalData) => globalData.GetUnitAbilityMaxLevelByRank(rank);
    public int GetFieldCellIndex() => m_Cell;
    public void SetFieldIndex(int index) => m_Cell = index;
    public IReadOnlyCollection<IWornItem>? GetEquipment() => null;
    public List<EquipmentSetData>? GetEquippedSets() => null;

    public List<IAbilityInfo>? GetAbilities(int rank, GlobalData globalData) => UnitsDataStorage.Instance.GetById(unitId) is not { } unit ? null
        : [.. unit.Abilities.Select(id => new UnitAbilityInfo(id, globalData.GetUnitAbilityMaxLevelByRank(rank)))];
}
