using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>What an episode says of itself on the map: its number, how far the player has come, who holds it and what that brings.</summary>
sealed class EpisodeCanvas : BehaviourOn<Widget>
{
    [FromLayout] MissionMark m_EpisodeNumber = null!;
    [FromLayout] Widget m_Details = null!;
    [FromLayout] Label m_Name = null!;
    [FromLayout] Widget m_GlowRing = null!;
    [FromLayout] Widget m_SiegeMark = null!;
    [FromLayout] Icon m_GuildIcon = null!;
    [FromLayout] Icon m_RewardIcon = null!;
    [FromLayout] Widget m_LockItem = null!;

    EpisodeData? m_CurrentEpisode;

    public void SetupCanvas(EpisodeData? episode)
    {
        m_CurrentEpisode = episode;
        if (episode is null) return;
        m_Name.Text = Localization.Get(episode.Name ?? "");
        ShowHUD();
    }

    /// <summary>From afar only the coin can be read.</summary>
    public float Detail { set => m_Details.Alpha = value; }

    void ShowHUD()
    {
        Object.SetActive(true);
        m_EpisodeNumber.Show(m_CurrentEpisode!.Number.ToString(CultureInfo.InvariantCulture), Look, isBoss: false);
        SetSiegeState();
    }

    /// <summary>The coin lies on the road, everything else hangs below it.</summary>
    protected override void LateUpdate() => Home.Position = new Vector2(0, (Home.Size.Y - m_EpisodeNumber.Size.Y) / 2);

    /// <summary>Its last mission is won, the next one is here, or it lies ahead.</summary>
    MissionLook Look => m_CurrentEpisode!.GetLastMission() is { } last && PlayerProfile.Instance.IsMissionCompleted(last.Id, MissionDifficulty.Normal) ? MissionLook.Done
        : PlayerProfile.Instance.GetLastNonCompletedEpisode() == m_CurrentEpisode ? MissionLook.Open : MissionLook.Locked;

    /// <summary>Who holds the place, and whether it can be fought for now.</summary>
    void SetSiegeState()
    {
        if (m_CurrentEpisode is not { } episode) return;
        bool isActive = SiegeManager.Instance.IsSiegeActive();
        m_GuildIcon.ShowHolder(episode.Id);
        m_RewardIcon.ShowReward(episode);
        bool isOurs = isActive && SiegeManager.Instance.IsEpisodeUnderSiege(episode.Id);
        m_GlowRing.SetActive(isOurs);
        m_SiegeMark.SetActive(isOurs);
        m_LockItem.SetActive(!isActive);
        // Whoever has won a place sees his emblem there until the next siege.
        m_RewardIcon.Tint = m_LockItem.Tint = isActive ? SKColors.White : SKColors.Gray;
    }

    protected override void OnCreated() => MapCanvas.OnSiegeStateChange += SetSiegeState;
    protected override void OnDestroyed() => MapCanvas.OnSiegeStateChange -= SetSiegeState;
}
