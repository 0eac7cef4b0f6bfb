namespace Tyrmoria.Client;

/// <summary>The Arena's season and its leagues.</summary>
public sealed partial class PvpManager : GameManagerSingleton<PvpManager>, IGameManager
{
    public static event Action? OnSeasonInfoUpdated;

    public bool IsInited { get; private set; }
    public DateTime m_CurrentSeasonStart { get; private set; }
    public DateTime CurrentSeasonEnd { get; private set; }
    public DateTime NextSeasonStart { get; private set; }

    /// <summary>Divisions, the highest first.</summary>
    public List<LeagueInfoData>? BracketItems { get; private set; }

    /// <summary>The first places, the best first.</summary>
    public List<LeagueInfoData>? LeadersItems { get; private set; }

    /// <summary>The player's league, and the one above it.</summary>
    public LeagueInfoData? MyLeague { get; private set; }
    public LeagueInfoData? NextLeague { get; private set; }

    /// <summary>The largest number that a league of any season had.</summary>
    public int HighestLeague { get; private set; }

    static PvpManager() => PlayerProfile.OnArenaRatingChanged += static rating => Instance.ReachLeagues(rating);

    public void Reset()
    {
        IsInited = false;
        BracketItems = LeadersItems = null;
        MyLeague = NextLeague = null;
        NextSeasonStart = m_CurrentSeasonStart = default;
    }

    public bool IsSeasonActive() => FormulaHelper.IsRunning(m_CurrentSeasonStart, CurrentSeasonEnd, ServerTime.UtcNow);

    /// <summary>The pause between two seasons.</summary>
    public bool IsPvpSeasonTimeout() => IsInited && !IsSeasonActive() && ServerTime.UtcNow <= NextSeasonStart;

    public string GetTimeToNextSeasonStartAsString()
    {
        DateTime now = ServerTime.UtcNow;
        return UIHelper.TimeLeft((now > m_CurrentSeasonStart ? NextSeasonStart : m_CurrentSeasonStart) - now);
    }

    public LeagueInfoData? GetPlayerLeague(int rank) => BracketItems?.Find(bracket => bracket.RequiredMMR <= rank);
    public LeagueInfoData? GetBracketInfo(int bracketNumber) => BracketItems?.Find(bracket => bracket.Number == bracketNumber);

    /// <summary>Asks the server only if something may have changed. <paramref name="callbackError"/> is called when there is no Arena for the player.</summary>
    public void TryUpdateSeasonInfo(Action? callbackCompletion = null, Action? callbackError = null)
    {
        if (IsPvpSeasonTimeout() || (IsInited && IsSeasonActive() && BracketItems is not null && LeadersItems is not null))
        {
            callbackCompletion?.Invoke();
            return;
        }
        GameRequest.PvpGetPvpSeasonInfo(reply =>
        {
            NextSeasonStart = reply.GetTime("next_season_start");
            m_CurrentSeasonStart = reply.GetTime("current_season_start");
            CurrentSeasonEnd = reply.GetTime("current_season_end");
            LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.pvp_current_season_start, m_CurrentSeasonStart);
            LocalPlayerPrefs.SetTimeUtc(PlayerPrefKey.pvp_next_season_start, NextSeasonStart);
            IsInited = true;
            OnSeasonInfoUpdated.RaiseSafely();
            if (IsPvpSeasonTimeout()) callbackCompletion?.Invoke();
            else GetSeasonBrackets(reply.Get<JsonArray>("leaders"), callbackCompletion, callbackError);
        }, error => IsNotAvailable(error, callbackError));
    }

    /// <summary>The old lists stay until the new ones have arrived.</summary>
    void GetSeasonBrackets(JsonArray? leaders, Action? callbackSuccess, Action? callbackError) => GameRequest.PvpGetRewards(reply =>
    {
        List<LeagueInfoData> places = [], brackets = [];
        reply.ReadEach("leader_rewards", json => places.Add(new LeagueInfoData(json)));
        reply.ReadEach("bracket_rewards", json => brackets.Add(new LeagueInfoData(json)));
        HighestLeague = brackets.Aggregate(HighestLeague, static (highest, bracket) => Math.Max(highest, bracket.LeagueNum));
        BracketItems = [.. brackets.OrderByDescending(static bracket => bracket.Number)];
        LeadersItems = [.. places.OrderBy(static place => place.Position)];
        RefreshPlayerPvpInfo(leaders);
        OnSeasonInfoUpdated.RaiseSafely();
        callbackSuccess?.Invoke();
    }, error => IsNotAvailable(error, callbackError));

    /// <summary>The Arena is closed: either it isn't open to the player yet, or its season is over.</summary>
    public static bool IsClosed(Error error) => error.m_ServerErrorCode is ErrorCode.ArenaClosed or ErrorCode.ArenaPause;

    static bool IsNotAvailable(Error error, Action? callbackError)
    {
        if (error.m_ServerErrorCode != ErrorCode.ArenaClosed) return false;
        callbackError?.Invoke();
        return true;
    }

    /// <summary>In the highest division, the player's place decides which league is next.</summary>
    public void RefreshPlayerPvpInfo(JsonArray? leaders)
    {
        if (BracketItems is not { Count: > 0 } brackets) return;
        PlayerProfile player = PlayerProfile.Instance;
        if (player.PvpRank < 0)
        {
            (MyLeague, NextLeague) = (null, brackets[^1]);
            return;
        }
        int index = brackets.FindIndex(bracket => bracket.RequiredMMR <= player.PvpRank);
        if (index < 0) return;
        MyLeague = brackets[index];
        if (index > 0)
        {
            NextLeague = brackets[index - 1];
            return;
        }
        int position = leaders?.OfType<JsonObject>().FirstOrDefault(leader => leader.Get<string>("player_name") == player.PlayerName)?.GetInt("position") ?? 0;
        if (position == 0) NextLeague = Place(LeadersItems?.Count ?? 0) ?? NextLeague;
        else (MyLeague, NextLeague) = (Place(position) ?? MyLeague, position == 1 ? null : Place(position - 1) ?? NextLeague);
    }

    LeagueInfoData? Place(int position) => LeadersItems?.Find(place => place.Position == position);

    void ReachLeagues(int rating)
    {
        foreach (LeagueInfoData bracket in BracketItems ?? [])
            if (rating > bracket.RequiredMMR) PlayerProfile.Instance.ReachArenaLeague(bracket.Number);
    }
}
