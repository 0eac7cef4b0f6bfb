using System.Globalization;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>What an episode says of itself on the map: its number, how far the player has come, who holds it and what that brings.</summary>
sealed class EpisodeCanvas : BehaviourOn<Widget>
{
    [FromLayout] MissionMark m_EpisodeNumber = null!;
    [FromLayout] Label m_Name = null!;

    EpisodeData? m_CurrentEpisode;

    public void SetupCanvas(EpisodeData? episode)
    {
        m_CurrentEpisode = episode;
        if (episode is null) return;
        m_Name.Text = Localization.Get(episode.Name ?? "");
        ShowHUD();
    }

    void ShowHUD()
    {
        Object.SetActive(true);
        m_EpisodeNumber.Show(m_CurrentEpisode!.Number.ToString(CultureInfo.InvariantCulture), Look, isBoss: false);
        SetSiegeState();
    }

    /// <summary>Its last mission is won, the next one is here, or it lies ahead.</summary>
    MissionLook Look => m_CurrentEpisode!.GetLastMission() is { } last && PlayerProfile.Instance.IsMissionCompleted(last.Id, MissionDifficulty.Normal) ? MissionLook.Done
        : PlayerProfile.Instance.GetLastNonCompletedEpisode() == m_CurrentEpisode ? MissionLook.Open : MissionLook.Locked;

    /// <summary>Who holds the place, and whether it can be fought for now.</summary>
    void SetSiegeState() { }

    protected override void OnEnabled() => MapCanvas.OnSiegeStateChange += SetSiegeState;
    protected override void OnDisabled() => MapCanvas.OnSiegeStateChange -= SetSiegeState;
}
