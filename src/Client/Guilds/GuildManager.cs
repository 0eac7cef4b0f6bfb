namespace Tyrmoria.Client;

/// <summary>Lets the player join and leave guilds. What the server has agreed to is booked here before a screen is told.</summary>
public sealed class GuildManager : GameManagerSingleton<GuildManager>, IGameManager
{
    /// <summary>The guilds that the player has asked to join, by their ids, and since when this game knows of the request.</summary>
    readonly Dictionary<string, (string? Name, string? AvatarId, DateTime Since)> m_Asked = [];

    static PlayerProfile Player => PlayerProfile.Instance;
    static GuildData Rules => GameData.Instance.GuildData;

    public void Reset() => m_Asked.Clear();

    /// <summary>Guilds that were asked before the game was started may still answer while it runs.</summary>
    internal void Init(JsonObject profile)
    {
        m_Asked.Clear();
        if (profile.ContainsKey("guild_requests"))
            profile.ReadEach("guild_requests",
                guild => m_Asked[guild.Get<string>("id")!] = (guild.Get<string>("name"), guild.Get<string>("avatar"), ServerTime.UtcNow));
    }

    /// <param name="done">called with the time that the player has to wait before joining; null when the player is in a guild now</param>
    public void Join(GuildInfo guild, Action<TimeSpan?> done, NetworkRequest.ErrorHandler failed) => HearAnswers(hasJoined =>
    {
        // Another guild that was asked has already taken the player in.
        if (hasJoined) done(null);
        else GameRequest.GuildJoin(guild.Id!, reply =>
        {
            TimeSpan? wait = WaitOf(reply);
            if (wait is null) Enter(guild.Id!, GuildRole.Member, guild.Name, guild.AvatarId);
            done(wait);
        }, failed);
    });

    /// <summary>The player's request to join this guild may still be open.</summary>
    public bool HasAsked(GuildInfo guild) => m_Asked.ContainsKey(guild.Id!);

    /// <summary>Asks the guild to take the player in. The answer comes by letter; if it stays unread, <see cref="HearAnswers"/> finds it out.</summary>
    public void Knock(GuildInfo guild, Action<TimeSpan?> done, NetworkRequest.ErrorHandler failed) => GameRequest.GuildEntryRequest(guild.Id!, reply =>
    {
        TimeSpan? wait = WaitOf(reply);
        if (wait is null) m_Asked[guild.Id!] = (guild.Name, guild.AvatarId, ServerTime.UtcNow);
        done(wait);
    }, failed);

    /// <summary>Any status other than "ok" means that the player has to wait between two guilds.</summary>
    static TimeSpan? WaitOf(JsonObject reply) =>
        reply.Get<string>("status") == "ok" ? null
            : reply.Get<JsonObject>("body") is { } body ? body.GetTime("timestamp", ServerTime.UtcNow) - ServerTime.UtcNow : TimeSpan.Zero;

    /// <summary>A refusal may contain the time from which the player can join again.</summary>
    public static TimeSpan? WaitOf(Error error) =>
        error.m_RequestResponse is { } reply && reply.ContainsKey("timestamp") ? reply.GetTime("timestamp", ServerTime.UtcNow) - ServerTime.UtcNow : null;

    /// <summary>Checks whether one of the guilds that were asked has taken the player in meanwhile.</summary>
    /// <param name="done">called with true if one has</param>
    public void HearAnswers(Action<bool> done)
    {
        if (Player.IsInGuild()) done(false);
        else Ask(new(m_Asked));

        void Ask(Queue<KeyValuePair<string, (string? Name, string? AvatarId, DateTime Since)>> left)
        {
            if (Player.IsInGuild()) done(true);
            else if (left.TryDequeue(out var guild)) HearAccepted(guild.Key, guild.Value.Name, guild.Value.AvatarId, () => Ask(left));
            else done(false);
        }
    }

    /// <summary>
    /// A letter says that a guild has declined the player, who may ask there again. A letter from before the latest request answers an earlier one.
    /// </summary>
    internal void HearDeclined(string guildId, DateTime time)
    {
        if (m_Asked.TryGetValue(guildId, out (string?, string?, DateTime Since) asked) && asked.Since <= time) m_Asked.Remove(guildId);
    }

    /// <summary>A letter says that a guild has taken the player in. The letter may be old, so the guild's list of members decides.</summary>
    public void HearAccepted(string guildId, string? name, string? avatarId, Action? done = null)
    {
        if (Player.IsInGuild() || guildId.Length == 0)
        {
            done?.Invoke();
            return;
        }
        GameRequest.GuildGetMembers(guildId, reply =>
        {
            GuildMemberInfo? self = ReadMembers(reply).Find(static member => member.m_Id == Player.ProfileId);
            if (self is not null && !Player.IsInGuild()) Enter(guildId, self.GuildRole, name, avatarId);
            done?.Invoke();
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.NoSuchGuild) return false;
            done?.Invoke();
            return true;
        });
    }

    /// <summary>Replies about guilds name the player's own guild. If it is another one than this game knows, the player was excluded.</summary>
    /// <returns>whether the player has just been told of the exclusion</returns>
    public static bool HearExclusion(JsonObject reply, Action? hidden = null)
    {
        if (!Player.IsInGuild() || reply.GetString("own_guild", null) is not { } own || own == Player.GuildId) return false;
        Helper.ClearGuildWithAlert(hidden);
        return true;
    }

    /// <summary>A guild that was asked may take the player in while its page is open.</summary>
    /// <returns>whether it has taken the player in</returns>
    public bool HearEntry(JsonObject reply, GuildInfo guild)
    {
        if (Player.IsInGuild() || guild.Id is not { Length: > 0 } id || reply.GetString("own_guild", null) != id) return false;
        Enter(id, (GuildRole)reply.GetInt("own_role"), guild.Name, guild.AvatarId);
        return true;
    }

    /// <summary>A member who can't be read is skipped.</summary>
    public static List<GuildMemberInfo> ReadMembers(JsonObject reply)
    {
        List<GuildMemberInfo> members = [];
        reply.ReadEach("members", told => members.Add(new GuildMemberInfo(told)));
        return members;
    }

    public static GuildInfo ReadGuild(JsonObject reply) => new(reply.Needed("guild"));

    public static List<GuildInfo> ReadGuilds(JsonObject reply)
    {
        List<GuildInfo> guilds = [];
        reply.ReadEach("guilds", told => guilds.Add(new GuildInfo(told)));
        return guilds;
    }

    void Enter(string id, GuildRole role, string? name, string? avatarId)
    {
        m_Asked.Clear();
        Player.SetGuild(id, role, name ?? "", avatarId);
        QuestsManager.Instance.Count(Deed.GuildJoined);
    }

    /// <summary>The gold is taken when the guild has been founded.</summary>
    public void Found(string name, string motto, string countryId, string avatarId, GuildRules rules, Action done, NetworkRequest.ErrorHandler failed)
    {
        JsonObject payload = rules.Write(motto);
        (payload["country_id"], payload["avatar_id"], payload["name"]) = (countryId, avatarId, name);
        GameRequest.GuildCreate(payload, reply =>
        {
            Player.TrySpendGold(Rules.CostToCreate);
            Enter(reply.Needed("guild").Get<string>("id") ?? "", GuildRole.Owner, name, avatarId);
            done();
        }, failed);
    }

    /// <summary>The crystals are taken when the server has accepted the rules.</summary>
    public void Edit(GuildInfo guild, string motto, GuildRules rules, Action done, NetworkRequest.ErrorHandler failed)
    {
        JsonObject payload = rules.Write(motto);
        payload["guild_id"] = guild.Id;
        GameRequest.GuildEdit(payload, reply =>
        {
            // If the last other member has left since the leader read the price, the server takes no crystals. Older servers don't say what they took.
            Player.TrySpendGems(reply.GetInt("crystals", guild.CostToEdit));
            guild.UpdateGuildInfo(motto, rules.Privacy, rules.TimeZone, rules.RequiredLevel);
            done();
        }, failed);
    }

    public void Leave(Action done, NetworkRequest.ErrorHandler failed) => GameRequest.GuildLeave(_ =>
    {
        Player.ClearGuild();
        done();
    }, failed);
}

/// <summary>What a guild's leader decides, and may change later.</summary>
/// <param name="TimeZone">whole hours from UTC</param>
public readonly record struct GuildRules(GuildPrivacyType Privacy, int TimeZone, int RequiredLevel)
{
    internal JsonObject Write(string motto) => new()
    {
        ["description"] = motto, ["privacy"] = (int)Privacy, ["time_zone"] = TimeZone, ["required_level"] = RequiredLevel,
    };
}
