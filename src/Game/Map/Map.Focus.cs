using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>What the map shows when it opens. Other scenes set this before they open the map.</summary>
sealed partial class Map
{
    /// <summary>A mission of any kind that stands on the map.</summary>
    public static string? MissionToFocus { get; set; }

    public static string? EpisodeToFocus { get; set; }

    /// <summary>Which dialog opens for <see cref="EpisodeToFocus"/>: the attack, or otherwise the information about the siege.</summary>
    public static bool NeedToShowStartSiegeDialog { get; set; }
    public static bool NeedToShowSiegeInfoDialog { get; set; }

    static (Vector2 Place, float Zoom)? s_Left;
    static bool s_ShowsPlaceLeft;

    /// <summary>A player who began the fight from the map returns to the same part of the map, because the next fight waits there.</summary>
    public static void ReturnFromFight()
    {
        ClearMapFocusCache();
        s_ShowsPlaceLeft = UIManager.BeforeBattleLastSceneName == SceneNames.Map;
    }

    /// <summary>Call this before the map opens without a focus.</summary>
    public static void ClearMapFocusCache()
    {
        s_ShowsPlaceLeft = false;
        MissionToFocus = EpisodeToFocus = null;
        NeedToShowStartSiegeDialog = NeedToShowSiegeInfoDialog = false;
    }

    void ProcessStart()
    {
        (string? mission, string? episode) = (MissionToFocus, EpisodeToFocus);
        (bool isAttack, bool isInfo, bool isBack) = (NeedToShowStartSiegeDialog, NeedToShowSiegeInfoDialog, s_ShowsPlaceLeft);
        // Cleared first, so that a later visit to the map doesn't use this focus again, whatever happens now.
        ClearMapFocusCache();
        m_MapCamera.SetZoom(m_MapCamera.DefaultZoom);
        if (isBack && s_Left is { } left)
        {
            m_MapCamera.SetZoom(left.Zoom);
            m_MapCamera.SetPosition(left.Place);
        }
        else ShowLastEpisode();
        if (mission is not null && FocusMission(mission)) return;
        if (GetEpisode(episode) is not { } focused) return;
        m_MapCamera.SetPosition(focused.EpisodeCenter);
        if (isAttack) MapEpisode.Open(StartSiegeScreen, focused.Data);
        else if (isInfo) MapEpisode.Open(SiegeInfoScreen, focused.Data);
    }

    /// <summary>The screens of sieges, each of which opens with an <see cref="EpisodeData"/>.</summary>
    public const string SiegeInfoScreen = "SiegeInfo", StartSiegeScreen = "StartSiege";

    bool FocusMission(string id)
    {
        if (GetEpisode(MissionsDataStorage.Instance.GetById(id)?.EpisodeId) is { } episode)
        {
            m_MapCamera.SetPosition(episode.EpisodeCenter);
            MapEpisode.Open(SiegeInfoScreen, episode.Data);
            return true;
        }
        foreach (MapFocus focus in MapFocus.All)
        {
            if (!focus.Knows(id)) continue;
            if (focus.Open(id) is { } spawn) m_MapCamera.SetPosition(new Vector2(spawn.PositionX, spawn.PositionY));
            return true;
        }
        return false;
    }

    /// <summary>The episode that the player has reached, or the last one when everything is won.</summary>
    public static string? EpisodeOfPlayer => (PlayerProfile.Instance.GetLastNonCompletedEpisode() ?? PlayerProfile.Instance.GetLastEpisode())?.Id;

    void ShowLastEpisode()
    {
        if (GetEpisode(EpisodeOfPlayer) is { } last) m_MapCamera.SetPosition(last.EpisodeCenter);
    }
}
