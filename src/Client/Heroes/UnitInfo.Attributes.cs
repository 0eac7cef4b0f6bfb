namespace Tyrmoria.Client;

/// <summary>The numbers that the hero fights with, by the battle's own rules.</summary>
public sealed partial class UnitInfo
{
    IReadOnlyCollection<IWornItem> Worn => m_Equipment.Values;

    public float CalculateHp() => AttributesLogic.CalculateHeroHp(Data, Level, Rank, Worn, m_EquippedSets, Rules);
    public float CalculateAttackDamage() => AttributesLogic.CalculateHeroAttackDamage(Data, Level, Rank, AttackLevel, Worn, m_EquippedSets, Rules);
    public float CalculateDef() => AttributesLogic.CalculateHeroDef(Data, Level, Rank, Worn, m_EquippedSets, Rules);
    public float CalculateAccuracy() => AttributesLogic.CalculateHeroAccuracy(Data, Rank, Worn, m_EquippedSets, Rules);
    public float CalculateFort() => AttributesLogic.CalculateHeroFort(Data, Rank, Worn, m_EquippedSets, Rules);
    public float CalculateCritChance() => AttributesLogic.CalculateHeroCrit(Data, Rank, Worn, m_EquippedSets, Rules);
    public float CalculateCritMult() => AttributesLogic.CalculateHeroCritMult(Data, Rank, Worn, m_EquippedSets, Rules);
    public float CalculateAttackSpeed() => AttributesLogic.CalculateUnitAttackSpeed(Data);

    public float GetCalculatedAttribute(AttributeType type) => type switch
    {
        AttributeType.Hp => CalculateHp(),
        AttributeType.Atk => CalculateAttackDamage(),
        AttributeType.Def => CalculateDef(),
        AttributeType.Acc => CalculateAccuracy(),
        AttributeType.Fort => CalculateFort(),
        AttributeType.CritChance => CalculateCritChance(),
        AttributeType.CritMult => CalculateCritMult(),
        AttributeType.As => CalculateAttackSpeed(),
        AttributeType.Ms => Data.MoveSpeed,
        _ => 1,
    };

    public float GetPower()
    {
        float abilities = 0;
        foreach (AbilityInfo ability in m_Abilities) abilities += AttributesLogic.AbilityPowerTerm(ability.m_Data, ability.m_Level);
        foreach (EquipmentSetData set in m_EquippedSets)
            if (set.BonusAbility is { } bonus) abilities += AttributesLogic.AbilityPowerTerm(bonus.m_Data, bonus.m_Level);
        float ehp = AttributesLogic.CalculateEhp(CalculateHp(), CalculateDef(), CalculateFort());
        float dps = AttributesLogic.CalculateDps(CalculateAttackDamage(), CalculateAttackSpeed(), CalculateCritChance(), CalculateCritMult(),
            CalculateAccuracy(), Data.BattleRole, Rules);
        return AttributesLogic.CalculatePower(abilities, ehp, dps, Rules);
    }

    /// <summary>The hero after his next level or, if he has reached the cap, after his next rank. Null when he can't grow any more.</summary>
    public UnitInfo? Grown() => !IsMaxLevel() ? Raised(1) : IsMaxRank() ? null : Raised(0, 1);

    /// <summary>A copy with the same equipment and so many more levels, even if its rank doesn't allow them.</summary>
    public UnitInfo Raised(int levels, int ranks = 0)
    {
        UnitInfo raised = new(GameDataId!, Level + levels, Rank + ranks, m_Abilities, AttackLevel);
        foreach ((EquipmentType slot, EquipmentPlayerItem worn) in m_Equipment) raised.m_Equipment.Add(slot, worn);
        raised.m_EquippedSets.AddRange(m_EquippedSets);
        return raised;
    }

    /// <summary>How strong the hero would be with this item in the place of what he wears there.</summary>
    public float GetPowerWith(EquipmentPlayerItem item) => With(item).GetPower();

    /// <summary>A copy that wears this item. Nobody loses the item.</summary>
    internal UnitInfo With(EquipmentPlayerItem item)
    {
        UnitInfo dressed = Raised(0);
        dressed.m_Equipment[item.m_Data!.Type] = item;
        dressed.m_EquippedSets.Clear();
        dressed.m_EquippedSets.AddRange(EquipmentSetsDataStorage.Instance.FindComplete(dressed.m_Equipment.Values.Select(static worn => worn.m_EquipmentSet)));
        return dressed;
    }
}
