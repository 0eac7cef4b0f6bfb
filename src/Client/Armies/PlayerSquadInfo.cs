namespace Tyrmoria.Client;

/// <summary>A hero of the player on a cell of the field.</summary>
public sealed class PlayerSquadInfo(UnitInfo hero, int squadIndex) : ISquad
{
    public readonly UnitInfo m_Hero = hero;

    /// <summary>The cell, counted from 0.</summary>
    public int m_SquadIndex { get; private set; } = squadIndex;

    public string? GetPlayerDataId() => m_Hero.m_DbId;
    public string? GetUnitId() => m_Hero.GameDataId;
    public int GetUnitLevel() => m_Hero.Level;
    public int CalculateUnitRank(GlobalData globalData) => m_Hero.Rank;
    public int CalculateAttackLevel(int rank, GlobalData globalData) => m_Hero.AttackLevel;
    public int GetFieldCellIndex() => m_SquadIndex;
    public void SetFieldIndex(int index) => m_SquadIndex = index;
    public IReadOnlyCollection<IWornItem>? GetEquipment() => m_Hero.m_Equipment.Values;
    public List<EquipmentSetData>? GetEquippedSets() => m_Hero.m_EquippedSets;
    public float GetPower() => m_Hero.GetPower();

    /// <summary>The hero's own abilities, then those of his complete equipment sets.</summary>
    public List<IAbilityInfo>? GetAbilities(int rank, GlobalData globalData)
    {
        List<IAbilityInfo> abilities = [.. m_Hero.GetAbilities()];
        foreach (EquipmentSetData set in m_Hero.m_EquippedSets)
            if (set.BonusAbility is { } bonus) abilities.Add(bonus);
        return abilities;
    }
}
