/*
 * Describes an enemy of a mission and works out its battle values from its unit and level. The
 * level gives the rank, and the rank gives the level of its abilities and attack; nothing else
 * about its strength is stored in the record. The battle reads it through ISquad, while the power
 * methods combine the unit's data with the AttributesLogic formulas. Units, abilities and the
 * global data must be loaded before abilities or power are asked for.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>An enemy in one stage of a mission.</summary>
public class SquadData : IDataStorageObject, ISquad
{
    /// <summary>
    /// The storage creates records with new(), and the protected constructor below would otherwise
    /// leave the class without a public one.
    /// </summary>
    public SquadData() { }

    /// <summary>For squads that are in no table.</summary>
    protected SquadData(string heroId, int sectorNum, int heroLevel) => (HeroId, SectorNum, HeroLevel) = (heroId, sectorNum, heroLevel);

    public string Id { get; private set; } = null!;
    public string? HeroId { get; private set; }

    /// <summary>The cell of the field, counted from 1.</summary>
    public int SectorNum { get; private set; }

    public int HeroLevel { get; private set; }

    /// <summary>Counted from 1.</summary>
    public int StageNum { get; private set; }

    public MissionDifficulty MissionDifficulty { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        HeroId = json.TextOrNone("hero_id");
        SectorNum = json.GetInt("sector_num");
        HeroLevel = json.GetInt("hero_lvl");
        StageNum = json.GetInt("stage");
        // A row without a difficulty belongs to the normal one.
        MissionDifficulty = json.Has("difficulty") ? json.Name("difficulty", MissionDifficulty.Normal) : MissionDifficulty.Normal;
        return true;
    }

    /// <summary>A copy that is a number of levels lower.</summary>
    public SquadData Lower(int levels)
    {
        // Works on a copy because the record in the storage is shared and must not change. The
        // copy keeps the runtime type and the Id, but is not added to the storage.
        SquadData lower = (SquadData)MemberwiseClone();
        // Never goes below level 1: level 5 lowered by 7 gives 1, not -2.
        lower.HeroLevel = Math.Max(1, HeroLevel - levels);
        return lower;
    }

    public string? GetPlayerDataId() => null;
    public string? GetUnitId() => HeroId;
    public int GetUnitLevel() => HeroLevel;
    public int CalculateUnitRank(GlobalData globalData) => globalData.GetUnitMaxRank(HeroLevel);
    public int CalculateAttackLevel(int rank, GlobalData globalData) => globalData.GetUnitAbilityMaxLevelByRank(rank);
    /// <summary>
    /// Turns the table's count from 1 into the count from 0 that ISquad asks for: sector 1 is cell
    /// 0.
    /// </summary>
    public int GetFieldCellIndex() => SectorNum - 1;
    /// <summary>
    /// Does nothing, because an enemy's cell is fixed by SectorNum; GetFieldCellIndex returns the
    /// same cell after this call.
    /// </summary>
    public void SetFieldIndex(int index) { }
    public IReadOnlyCollection<IWornItem>? GetEquipment() => null;
    public List<EquipmentSetData>? GetEquippedSets() => null;

    /// <summary>
    /// Gives all abilities of the unit the same level, taken from the rank passed in, not from the
    /// enemy's own. The ids are not looked up here, so an unknown one still gets an entry.
    /// </summary>
    public List<IAbilityInfo>? GetAbilities(int rank, GlobalData globalData)
    {
        // Null stands both for an unknown unit and for a unit without abilities, so callers must
        // expect it.
        if (UnitsDataStorage.Instance.GetById(HeroId) is not { Abilities.Length: > 0 } unit) return null;
        int level = globalData.GetUnitAbilityMaxLevelByRank(rank);
        List<IAbilityInfo> abilities = new(unit.Abilities.Length);
        foreach (string id in unit.Abilities) abilities.Add(new UnitAbilityInfo(id, level));
        return abilities;
    }

    public float GetSquadPower() => GetSquadPowerWithBonusLevel(0);

    /// <summary>Its power at a higher level. The rank stays that of its own level.</summary>
    public float GetSquadPowerWithBonusLevel(int bonusLevel)
    {
        // An enemy whose unit is unknown counts as power 0 instead of failing.
        if (UnitsDataStorage.Instance.GetById(HeroId) is not { } unit) return 0;
        GlobalData global = GameData.Instance.Global;
        // Rank and ability level come from HeroLevel alone. At level 10 with a bonus of 3, both
        // are those of level 10, while health, defence and damage are calculated for level 13.
        int rank = global.GetUnitMaxRank(HeroLevel);
        int abilityLevel = global.GetUnitAbilityMaxLevelByRank(rank);
        int level = HeroLevel + bonusLevel;

        // Adds up one term for each ability; ids missing from the abilities table are skipped.
        float abilities = 0;
        foreach (string id in unit.Abilities)
            if (AbilitiesDataStorage.Instance.GetById(id) is { } ability)
                abilities += AttributesLogic.AbilityPowerTerm(ability, abilityLevel);

        // Only health and defence take the raised level here; fort depends on the rank and so
        // stays the same whatever the bonus.
        float ehp = AttributesLogic.CalculateEhp(
            AttributesLogic.CalculateMobHp(unit, level, rank, global),
            AttributesLogic.CalculateMobDef(unit, level, rank, global),
            AttributesLogic.CalculateMobFort(unit, rank, global));
        // The bonus reaches this value through the attack damage only; speed, crit and accuracy do
        // not receive the level.
        float dps = AttributesLogic.CalculateDps(
            AttributesLogic.CalculateMobAttackDamage(unit, level, rank, abilityLevel, global),
            AttributesLogic.CalculateUnitAttackSpeed(unit),
            AttributesLogic.CalculateMobCrit(unit, rank, global),
            AttributesLogic.CalculateMobCritMult(unit, rank, global),
            AttributesLogic.CalculateMobAccuracy(unit, rank, global),
            unit.BattleRole, global);
        return AttributesLogic.CalculatePower(abilities, ehp, dps, global);
    }
}

public sealed class SquadsDataStorage() : BaseDataStorage<SquadData, SquadsDataStorage>("squads");
