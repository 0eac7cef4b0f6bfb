namespace Tyrmoria.Client;

/// <summary>One army for all battles that the player begins, one for those that others begin.</summary>
public sealed partial class PlayerProfile
{
    readonly PlayerArmyInfo?[] m_PlayerArmies = new PlayerArmyInfo?[(int)PlayerArmyType.Count];

    public PlayerArmyInfo? GetArmy(PlayerArmyType type) => m_PlayerArmies[(int)type];
    public List<UnitInfo> GetArmyUnitsList(PlayerArmyType type) => [.. GetArmy(type)?.m_Squads.Select(static squad => squad.m_Hero) ?? []];
    public bool IsHeroInArmy(PlayerArmyType type, string heroId) => GetArmy(type)?.IsInArmy(heroId) ?? false;
    public bool IsHeroInAnyArmy(UnitInfo unit) => m_PlayerArmies.Any(army => army?.HasUnit(unit) ?? false);

    /// <summary>An army would be empty without this hero.</summary>
    public bool IsLastInAnyArmy(UnitInfo unit) => m_PlayerArmies.Any(army => army is not null && army.CountUnits() == 1 && army.HasUnit(unit));

    /// <summary>For a hero who is about to be given away. The server is told of each army that has changed.</summary>
    public void TakeOutOfArmies(UnitInfo unit)
    {
        foreach (PlayerArmyInfo? army in m_PlayerArmies)
            if (army?.RemoveFromArmy(unit.m_DbId!) == true) army.Save();
    }

    void ReadArmies(JsonObject profile)
    {
        Array.Clear(m_PlayerArmies);
        profile.ReadEach("armies", json =>
        {
            PlayerArmyInfo army = new(json);
            if (army.m_ArmyId is PlayerArmyType.Default or PlayerArmyType.Defense) m_PlayerArmies[(int)army.m_ArmyId] = army;
            else Log.Warning($"There is no army {(int)army.m_ArmyId}");
        });
    }
}
