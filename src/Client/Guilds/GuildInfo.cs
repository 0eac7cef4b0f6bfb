namespace Tyrmoria.Client;

/// <summary>A guild as everybody sees it. Name and motto are as players wrote them: escape them before they go into a text with markup.</summary>
public sealed class GuildInfo
{
    /// <summary>Raised when the leader has changed the rules.</summary>
    public static event Action<GuildInfo>? OnGuildSettingsUpdated;

    public GuildInfo(JsonObject json)
    {
        Id = json.Get<string>("id");
        CountryId = json.Get<string>("country_id");
        AvatarId = json.Get<string>("avatar_id");
        RequiredLevel = json.GetInt("required_level", 0);
        Privacy = (GuildPrivacyType)json.GetInt("privacy", 0);
        Name = Helper.GetGuildName(json.Get<string>("name"));
        Description = json.Get<string>("description");
        TimeZone = json.GetInt("time_zone", 0);
        MembersCount = json.GetInt("members_count", 0);
        LeaderName = json.Get<string>("leader_name");
        Keys = json.GetInt("guild_keys", 0);
        ChestId = json.Get<string>("guild_chest");
        TotalPower = json.GetFloat("total_power", 0);
        GuildLevel = json.GetInt("level");
        GuildLevelCoins = json.GetInt("guild_coins");
    }

    public string? Id { get; }
    public string? CountryId { get; }
    public string? AvatarId { get; }
    public int RequiredLevel { get; private set; }
    public GuildPrivacyType Privacy { get; private set; }
    public string? Name { get; }

    /// <summary>The motto.</summary>
    public string? Description { get; private set; }

    /// <summary>Whole hours from UTC.</summary>
    public int TimeZone { get; private set; }

    public int MembersCount { get; }
    public string? LeaderName { get; }

    /// <summary>The keys that members have brought for the present chest.</summary>
    public int Keys { get; }
    public string? ChestId { get; }

    public float TotalPower { get; }
    public int GuildLevel { get; }

    /// <summary>Collected towards the next level.</summary>
    public int GuildLevelCoins { get; }

    static GuildData Rules => GameData.Instance.GuildData;

    /// <summary>What it costs in crystals to change the rules.</summary>
    public int CostToEdit => Rules.GetCostToEdit(Privacy, MembersCount);

    public bool IsFull => MembersCount >= Rules.MaxMembers;
    public bool IsMaxLevel() => GuildLevel >= Rules.GetMaxGuildLevel();
    public string GetPrivacyLocalized() => Helper.GetGuildPrivacyLocalized(Privacy);

    /// <summary>Called when the server has accepted the new rules.</summary>
    public void UpdateGuildInfo(string motto, GuildPrivacyType privacy, int timeZone, int minLevel)
    {
        (Description, Privacy, TimeZone, RequiredLevel) = (motto, privacy, timeZone, minLevel);
        OnGuildSettingsUpdated.RaiseSafely(this);
    }
}
