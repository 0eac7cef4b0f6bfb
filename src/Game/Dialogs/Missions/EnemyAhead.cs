namespace Tyrmoria.Game;

/// <summary>An enemy before the fight, with the values that it will have on the battlefield.</summary>
sealed class EnemyAhead(SquadData squad) : IAbilityOwner
{
    static GlobalData Global => GameData.Instance.Global;

    readonly UnitData m_Unit = UnitsDataStorage.Instance.GetById(squad.HeroId)!;
    readonly int m_Rank = squad.CalculateUnitRank(Global);

    public int Level => squad.HeroLevel;
    int AbilityLevel => squad.CalculateAttackLevel(m_Rank, Global);

    public float CalculateAttackDamage() => AttributesLogic.CalculateMobAttackDamage(m_Unit, Level, m_Rank, AbilityLevel, Global);

    public float GetCalculatedAttribute(AttributeType attribute) => attribute switch
    {
        AttributeType.Hp => AttributesLogic.CalculateMobHp(m_Unit, Level, m_Rank, Global),
        AttributeType.Def => AttributesLogic.CalculateMobDef(m_Unit, Level, m_Rank, Global),
        AttributeType.Atk => CalculateAttackDamage(),
        _ => 0,
    };

    public string Describe(AbilityData ability) => AbilityTextParser.ParseDescription(new AbilityInfo(ability, AbilityLevel), this, false);
}
