namespace Tyrmoria.Client;

/// <summary>The siege of the map: when it runs, who holds which place, where the player's guild fights, and the player's own fight there.</summary>
public sealed class SiegeManager : GameManagerSingleton<SiegeManager>, IGameManager
{
    readonly Dictionary<string, MapEpisodeSiegeInfo> m_EpisodesSiegeInfo = [];
    readonly HashSet<string> m_EpisodesCurrentSiegeTempCache = [];
    string? m_SeasonId, m_EpisodesUnderAttackSeasonId;
    DateTime m_CurrentSiegeStart;

    /// <summary>The places were told while the siege ran: who has won them is known only after its end.</summary>
    bool m_WasToldDuringSiege;

    /// <summary>The game's clock may be a moment ahead of the server's. What that tells so soon after a siege may be from before its end.</summary>
    public static readonly TimeSpan Doubt = TimeSpan.FromSeconds(2);

    public DateTime CurrentSiegeEnd { get; private set; }
    public DateTime NextSiegeStart { get; private set; }

    /// <summary>How many places the player's guild attacks: the more, the less its blows count.</summary>
    public int EpisodesUnderAttack { get; private set; }

    /// <summary>
    /// The fight that the player is in, or was in last: the server's name for it, the place, what his guild had done there
    /// before, and how many places it attacked.
    /// </summary>
    public string? ActiveBattleToken { get; set; }
    public string? ActiveBattleEpisodeId { get; set; }
    public double ActiveBattleDamage { get; set; }
    public int ActiveBattleDmgMultStep { get; set; }

    static GlobalData Rules => GameData.Instance.Global;

    static SiegeManager() => PlayerProfile.OnGuildInfoChanged += static () => Instance.Reset();

    public void Reset()
    {
        ForceClearSiegeSeason();
        ActiveBattleToken = ActiveBattleEpisodeId = null;
        (ActiveBattleDamage, ActiveBattleDmgMultStep) = (0, 0);
    }

    public bool IsSiegeActive() => !string.IsNullOrEmpty(m_SeasonId) && FormulaHelper.IsRunning(m_CurrentSiegeStart, CurrentSiegeEnd, ServerTime.UtcNow);

    /// <summary>The pause before the next siege.</summary>
    public bool IsSiegeOnTimeout() => !IsSiegeActive() && ServerTime.UtcNow <= NextSiegeStart;

    public DateTime GetNextSeasonStartTime() => m_CurrentSiegeStart >= ServerTime.UtcNow ? m_CurrentSiegeStart : NextSiegeStart;

    public bool NeedUpdateSeasonMapInfo() => string.IsNullOrEmpty(m_SeasonId) || (!IsSiegeActive() && !IsSiegeOnTimeout())
        || m_EpisodesUnderAttackSeasonId != m_SeasonId || (m_WasToldDuringSiege && !IsSiegeActive());

    /// <summary>At once when everything is known. The map waits for it, so a server without sieges counts as an answer too.</summary>
    public void TryUpdateSeasonMapInfo(Action? completed)
    {
        if (!NeedUpdateSeasonMapInfo())
        {
            completed?.Invoke();
            return;
        }
        GameRequest.SiegeGetSeasonInfo(reply =>
        {
            UpdateSeasonMapInfo(reply);
            completed?.Invoke();
        }, error =>
        {
            if (error.m_ServerErrorCode != ErrorCode.NoSiegeSeason) return false;
            ForceClearSiegeSeason();
            completed?.Invoke();
            return true;
        });
    }

    /// <param name="told">the season, and who holds which place</param>
    public void UpdateSeasonMapInfo(JsonObject told)
    {
        UpdateSeasonInfo(told.Needed("season"));
        m_EpisodesSiegeInfo.Clear();
        m_EpisodesUnderAttackSeasonId = m_SeasonId;
        m_WasToldDuringSiege = FormulaHelper.IsRunning(m_CurrentSiegeStart, CurrentSiegeEnd + Doubt, ServerTime.UtcNow);
        told.ReadEach("episodes", episode => m_EpisodesSiegeInfo[episode.Get<string>("id")!] = new MapEpisodeSiegeInfo(episode));
        EpisodesUnderAttack = told.GetInt("damage_multiplier_step");
    }

    /// <summary>Where the player's guild fights changes with every fight of its members, so the map asks each time it opens.</summary>
    public void UpdateForMap(Action completed) => TryUpdateSeasonMapInfo(() =>
    {
        if (!IsSiegeActive())
        {
            completed();
            return;
        }
        GameRequest.GuildGetEpisodesList(reply =>
        {
            GuildManager.HearExclusion(reply);
            UpdateBesieged(reply);
            completed();
        }, error =>
        {
            switch (error.m_ServerErrorCode)
            {
                // Whoever had none misses nothing.
                case ErrorCode.SiegeWithoutGuild when PlayerProfile.Instance.IsInGuild(): Helper.ClearGuildWithAlert(); break;
                case ErrorCode.SiegeWithoutGuild: break;
                case ErrorCode.NoSiegeSeason: ForceClearSiegeSeason(); break;
                case ErrorCode.NoSiegeNow or ErrorCode.SiegeIsOver: ClearEpisodesCache(); break;
                default: return false;
            }
            completed();
            return true;
        });
    });

    /// <param name="told">the season, and where the player's guild fights</param>
    public void UpdateBesieged(JsonObject told)
    {
        UpdateSeasonInfo(told.Needed("season"));
        EpisodesUnderAttack = told.GetInt("damage_multiplier_step");
        UpdateEpisodesUnderSiege(told.NeededList("episodes"));
    }

    public void UpdateSeasonInfo(JsonObject season)
    {
        // What was known belongs to the season before: nobody has fought in a new siege yet.
        if (m_SeasonId != season.Get<string>("id")) m_EpisodesCurrentSiegeTempCache.Clear();
        m_SeasonId = season.Get<string>("id");
        m_CurrentSiegeStart = season.GetTime("current_start");
        CurrentSiegeEnd = season.GetTime("current_end");
        NextSiegeStart = season.GetTime("next_start");
    }

    /// <param name="episodes">the ids of all places that the player's guild attacks</param>
    public void UpdateEpisodesUnderSiege(JsonArray episodes)
    {
        m_EpisodesCurrentSiegeTempCache.Clear();
        foreach (JsonNode? id in episodes) m_EpisodesCurrentSiegeTempCache.Add((string)id!);
    }

    /// <summary>Somebody of the guild may have begun to fight there since the map was opened. Then one fight more makes no blow weaker.</summary>
    /// <param name="step">how many places the guild attacks, this one among them</param>
    /// <param name="isBesieged">the guild is among those who fight there</param>
    public void HearPlace(string episodeId, int step, bool isBesieged)
    {
        EpisodesUnderAttack = step;
        if (isBesieged) m_EpisodesCurrentSiegeTempCache.Add(episodeId);
    }

    public bool IsEpisodeUnderSiege(string episodeId) => m_EpisodesCurrentSiegeTempCache.Contains(episodeId);
    public MapEpisodeSiegeInfo? GetEpisodeSiegeInfo(string episodeId) => m_EpisodesSiegeInfo.GetValueOrDefault(episodeId);

    public bool IsMaxSiegeStep() => EpisodesUnderAttack >= Rules.SiegeDamageScalings.Length;
    public float GetCurrentDamageMultValue() => Rules.GetSiegeDamageScaleFactor(EpisodesUnderAttack);

    /// <summary>
    /// The server has let the player's guild fight here. A place that is new to it makes all later blows weaker; others may have begun elsewhere meanwhile.
    /// </summary>
    internal void BeginBattle(string episodeId, JsonObject told)
    {
        if (m_EpisodesCurrentSiegeTempCache.Add(episodeId)) EpisodesUnderAttack++;
        EpisodesUnderAttack = told.GetInt("damage_multiplier_step", EpisodesUnderAttack);
        (ActiveBattleToken, ActiveBattleEpisodeId, ActiveBattleDmgMultStep) = (told.Get<string>("token"), episodeId, EpisodesUnderAttack);
    }

    /// <summary>A fight that was broken off counts as it did when it began.</summary>
    /// <param name="damage">what the guild had done at the place before</param>
    public void GoOnWithBattle(string episodeId, string token, double damage, int step) =>
        (ActiveBattleToken, ActiveBattleEpisodeId, ActiveBattleDamage, ActiveBattleDmgMultStep) = (token, episodeId, damage, step);

    /// <summary>Whoever wants to see the places next asks for them again.</summary>
    public void ClearEpisodesCache()
    {
        m_EpisodesUnderAttackSeasonId = null;
        m_EpisodesSiegeInfo.Clear();
        m_EpisodesCurrentSiegeTempCache.Clear();
    }

    public void ForceClearSiegeSeason()
    {
        m_SeasonId = null;
        m_CurrentSiegeStart = CurrentSiegeEnd = NextSiegeStart = DateTime.MinValue;
        ClearEpisodesCache();
    }
}

/// <summary>Who holds a place of the map. Nobody has an empty name.</summary>
public sealed class MapEpisodeSiegeInfo(JsonObject told)
{
    public string? m_ControlGuildName { get; } = told.Get<string>("guild_name") is { } name ? Helper.GetGuildName(name) : null;

    /// <summary>An emblem of the balance.</summary>
    public string? m_ControlGuildIcon { get; } = told.Get<string>("guild_avatar");
}
