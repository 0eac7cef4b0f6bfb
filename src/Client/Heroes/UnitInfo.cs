/*
 * Builds a hero in one of three ways: from the balance record, from the server's JSON, or from
 * given values under a new id. The first two create the abilities from the record, and the JSON
 * constructor then lays the server's state over them; the third takes finished abilities. Level,
 * Rank and AttackLevel have private setters, so later changes go through the methods of this
 * class.
 */
namespace Tyrmoria.Client;

/// <summary>One hero: the player's own, an opponent's, or a preview of one that nobody has.</summary>
public sealed partial class UnitInfo : IAbilityUpgradeResource, IAbilityOwner
{
    const int m_StartingLevel = 1;

    readonly List<AbilityInfo> m_Abilities = [];

    /// <summary>The hero's id on the server; a preview has none.</summary>
    public readonly string? m_DbId;

    public readonly string? GameDataId;

    /// <summary>The player owns this hero; false for one that is only shown.</summary>
    public readonly bool m_IsAvalable;

    public int Level { get; private set; } = m_StartingLevel;

    /// <summary>The rank, shown as stars.</summary>
    public int Rank { get; private set; }

    /// <summary>The base attack is raised like an ability.</summary>
    public int AttackLevel { get; private set; } = 1;

    public UnitInfo(UnitData data)
    {
        GameDataId = data.Id;
        Rank = data.DefaultRank;
        // GameDataId and Rank must be set before this call: the id selects the abilities, and
        // UpdateMaxLevel gets this hero, whose AbilityCap depends on the rank.
        AddDefaultAbilities();
    }

    public UnitInfo(JsonObject json)
    {
        m_DbId = json.Get<string>("id");
        GameDataId = json.Get<string>("reference_id");
        m_IsAvalable = true;
        Level = json.GetInt("level", m_StartingLevel);
        Rank = json.GetInt("rank", 0);
        AttackLevel = json.GetInt("base_attack_level", 1);
        AddDefaultAbilities();
        // Nothing here matches ids: each entry goes to each ability, so 3 entries and 4 abilities
        // make 12 calls of UpdateState.
        foreach (JsonObject told in json.Objects("abilities"))
            foreach (AbilityInfo ability in m_Abilities) ability.UpdateState(told);
        foreach (JsonNode? quality in json.Get<JsonArray>("sets_hst") ?? [])
            m_EquippedSetQualitiesForQuest.Add(Helper.ParseItemQualityWithoutNone((int)quality!));
    }

    public UnitInfo(string referenceId, int level, int rank, IEnumerable<AbilityInfo> abilities, int attackLevel)
    {
        m_DbId = Guid.NewGuid().ToString();
        GameDataId = referenceId;
        m_IsAvalable = true;
        Level = level;
        Rank = rank;
        AttackLevel = attackLevel;
        // The list is copied, but the ability objects are shared with the caller, and their
        // highest levels are taken as they are.
        m_Abilities.AddRange(abilities);
    }

    public UnitData? GetData() => UnitsDataStorage.Instance.GetById(GameDataId);
    /// <summary>
    /// For code that can't go on without the record. GetData returns null for an unknown id
    /// instead, which lets such a hero be built without abilities.
    /// </summary>
    internal UnitData Data => GetData() ?? throw new InvalidOperationException($"There is no hero '{GameDataId}'");

    /// <summary>
    /// Hands out the hero's own list, not a copy, so a change to it changes the hero.
    /// </summary>
    public List<AbilityInfo> GetAbilities() => m_Abilities;
    public AbilityInfo? GetAbility(AbilityType type) => m_Abilities.Find(ability => ability.m_Data.AbilityType == type);

    public string GetName() => Localization.Get(Data.Name ?? "");
    public AbilityUpgradeResourceType GetAbilityUpgradeResourceType() => AbilityUpgradeResourceType.Unit;

    void AddDefaultAbilities()
    {
        foreach (string id in GetData()?.Abilities ?? [])
        {
            // An id that the record names twice gives one ability, and an id without ability data
            // gives none.
            if (m_Abilities.Exists(known => known.m_Data.Id == id) || AbilitiesDataStorage.Instance.GetById(id) is not { } data) continue;
            AbilityInfo ability = new(data);
            ability.UpdateMaxLevel(this);
            m_Abilities.Add(ability);
        }
    }
}
