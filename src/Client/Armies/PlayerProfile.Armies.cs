namespace Tyrmoria.Client;

/// <summary>One army for all battles that the player begins, one for those that others begin.</summary>
public sealed partial class PlayerProfile
{
    readonly PlayerArmyInfo?[] m_PlayerArmies = new PlayerArmyInfo?[(int)PlayerArmyType.Count];

    public PlayerArmyInfo? GetArmy(PlayerArmyType type) => m_PlayerArmies[(int)type];

    /// <summary>The player has arranged a defence. The server's reply to each saved army says so.</summary>
    public bool HasDefence { get; internal set; }

    /// <summary>The army that fights an attacker: until there is a defence, the squad that the player plays with.</summary>
    public PlayerArmyInfo? Defenders => GetArmy(HasDefence ? PlayerArmyType.Defense : PlayerArmyType.Default);

    public List<UnitInfo> GetArmyUnitsList(PlayerArmyType type) => [.. GetArmy(type)?.m_Squads.Select(static squad => squad.m_Hero) ?? []];
    public bool IsHeroInArmy(PlayerArmyType type, string heroId) => GetArmy(type)?.IsInArmy(heroId) ?? false;
    public bool IsHeroInAnyArmy(UnitInfo unit) => ArmiesInUse.Any(army => army.HasUnit(unit));

    /// <summary>Until the player arranges a defence, its army still holds the heroes of the first day, who defend nothing.</summary>
    IEnumerable<PlayerArmyInfo> ArmiesInUse => m_PlayerArmies.OfType<PlayerArmyInfo>().Where(army => HasDefence || army.m_ArmyId != PlayerArmyType.Defense);

    /// <summary>An army would be empty without this hero and those who leave with him.</summary>
    public bool IsLastInAnyArmy(UnitInfo unit, IReadOnlyCollection<UnitInfo>? leaving = null) => ArmiesInUse.Any(army =>
        army.HasUnit(unit) && army.m_Squads.TrueForAll(squad => squad.m_Hero == unit || leaving?.Contains(squad.m_Hero) == true));

    /// <summary>
    /// Takes heroes who are given away out of their armies at once. The server is told of each changed army before it is told where the heroes go.
    /// </summary>
    public void TakeOutOfArmies(params IReadOnlyCollection<UnitInfo> units)
    {
        foreach (PlayerArmyInfo army in m_PlayerArmies.OfType<PlayerArmyInfo>())
        {
            foreach (UnitInfo unit in units) army.RemoveFromArmy(unit.m_DbId!);
            army.Save();
        }
    }

    void ReadArmies(JsonObject profile)
    {
        Array.Clear(m_PlayerArmies);
        HasDefence = profile.GetBool("has_defence", true);
        profile.ReadEach("armies", json =>
        {
            PlayerArmyInfo army = new(json);
            if (army.m_ArmyId is PlayerArmyType.Default or PlayerArmyType.Defense) m_PlayerArmies[(int)army.m_ArmyId] = army;
            else Log.Warning($"There is no army {(int)army.m_ArmyId}");
        });
    }
}
