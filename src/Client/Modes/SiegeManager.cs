namespace Tyrmoria.Client;

/// <summary>The siege of the map: when it runs, who holds which place, where the player's guild fights, and the player's own fight there.</summary>
public sealed class SiegeManager : GameManagerSingleton<SiegeManager>, IGameManager
{
    readonly Dictionary<string, MapEpisodeSiegeInfo> m_EpisodesSiegeInfo = [];
    readonly HashSet<string> m_EpisodesCurrentSiegeTempCache = [];
    string? m_SeasonId, m_EpisodesUnderAttackSeasonId;
    DateTime m_CurrentSiegeStart;

    /// <summary>The places were told while the siege was running: who has won them is known only after its end.</summary>
    bool m_WasToldDuringSiege;

    /// <summary>The game's clock may be a moment ahead of the server's. So what the server tells this soon after a siege may be from before its end.</summary>
    public static readonly TimeSpan Doubt = TimeSpan.FromSeconds(2);

    public DateTime CurrentSiegeEnd { get; private set; }
    public DateTime NextSiegeStart { get; private set; }

    /// <summary>How many places the player's guild attacks. The more there are, the less damage its blows do.</summary>
    public int EpisodesUnderAttack { get; private set; }

    /// <summary>
    /// The fight that the player is in, or was in last: the server's token, the place, the damage that the guild had done there before, and how many places it
    /// attacked.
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

    /// <summary>Calls back at once when everything is known. The map waits for the callback, so it is also called when the server has no sieges.</summary>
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

    /// <param name="told">the season, and which guild holds which place</param>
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
                // A player who had no guild needs no notice.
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
        // The known places belong to the previous season: in a new siege nobody has fought yet.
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

    /// <summary>Another member may have begun to fight at this place since the map was opened. Then one more fight there makes no blow weaker.</summary>
    /// <param name="step">how many places the guild attacks, this one among them</param>
    /// <param name="isBesieged">the guild already fights at this place</param>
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
    /// The server has let the player's guild fight here. If the place is new to the guild, all later blows get weaker. Other members may have begun to attack
    /// further places meanwhile.
    /// </summary>
    internal void BeginBattle(string episodeId, JsonObject told)
    {
        if (m_EpisodesCurrentSiegeTempCache.Add(episodeId)) EpisodesUnderAttack++;
        EpisodesUnderAttack = told.GetInt("damage_multiplier_step", EpisodesUnderAttack);
        (ActiveBattleToken, ActiveBattleEpisodeId, ActiveBattleDmgMultStep) = (told.Get<string>("token"), episodeId, EpisodesUnderAttack);
    }

    /// <summary>A resumed fight counts as it did when it began.</summary>
    /// <param name="damage">what the guild had done at the place before</param>
    public void GoOnWithBattle(string episodeId, string token, double damage, int step) =>
        (ActiveBattleToken, ActiveBattleEpisodeId, ActiveBattleDamage, ActiveBattleDmgMultStep) = (token, episodeId, damage, step);

    /// <summary>The next screen that shows the places has to request them again.</summary>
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

/// <summary>The guild that holds a place of the map. Its name is empty when no guild does.</summary>
public sealed class MapEpisodeSiegeInfo(JsonObject told)
{
    public string? m_ControlGuildName { get; } = told.Get<string>("guild_name") is { } name ? Helper.GetGuildName(name) : null;

    /// <summary>An emblem of the balance.</summary>
    public string? m_ControlGuildIcon { get; } = told.Get<string>("guild_avatar");
}
