namespace Tyrmoria.Game;

/// <summary>The places of the map that the guild besieges, with the time that is left for it.</summary>
public sealed class MapControlListView : GuildEventTabGroup
{
    [FromLayout] Widget m_SeasonInfo = null!;
    [FromLayout] Countdown m_SiegeTime = null!;
    [FromLayout] Label m_MultiplyText = null!;
    [FromLayout] EmptyNote m_EmptyText = null!;
    [FromLayout] RecyclingList m_Scroller = null!;

    List<EpisodeData> m_MapControlList = [];

    /// <summary>Whether the list has been loaded since the dialog was opened.</summary>
    bool m_IsDataLoaded;

    static SiegeManager Sieges => SiegeManager.Instance;

    public override void UpdateView()
    {
        m_SiegeTime.Stop();
        if (m_IsDataLoaded)
        {
            Display();
            return;
        }
        Dialog.Waiting.Hold(Home);
        Ask(Dialog.Waiting.End);
    }

    public override void Renew() => UpdateView();

    /// <summary>Updates the list: another member may have begun the siege of another place.</summary>
    public override void AskAgain()
    {
        if (m_IsDataLoaded && Sieges.IsSiegeActive()) Ask(static () => { });
    }

    void Ask(Action answered) => GameRequest.GuildGetEpisodesList(reply =>
    {
        answered();
        if (!Dialog.IsShown()) return;
        m_IsDataLoaded = true;
        Sieges.UpdateBesieged(reply);
        // Only places that the balance of this version knows can be shown.
        m_MapControlList = [.. EpisodesDataStorage.Instance.Records
            .Where(static episode => Sieges.IsEpisodeUnderSiege(episode.Id)).OrderBy(static episode => episode.Number)];
        m_Scroller.StayFor(Display);
        GuildManager.HearExclusion(reply, Dialog.Hide);
    }, error => SiegeErrors.Leave(error, Dialog));

    void Display()
    {
        bool isActive = Sieges.IsSiegeActive();
        Show(isActive ? m_MapControlList : []);
        m_EmptyText.Text = Localization.Get(isActive ? "sieges_empty" : "siege_is_not_active");
        m_EmptyText.SetActive(!isActive || m_MapControlList.Count == 0);
        // With this margin the season has surely begun on the server, too, when the countdown ends.
        DateTime next = Sieges.GetNextSeasonStartTime() + SiegeManager.Doubt;
        bool isNextKnown = next > ServerTime.UtcNow;
        m_SeasonInfo.SetActive(isActive || isNextKnown);
        if (!isActive)
        {
            m_MultiplyText.Text = "";
            if (isNextKnown) m_SiegeTime.Show(next, LookAgain, static left => Localization.Format("siege_starts_in", UIHelper.TimeLeft(left)));
            return;
        }
        m_MultiplyText.Text = Localization.Format("current_damage_multiplier_step", "×" + SiegeLook.Factor(Sieges.GetCurrentDamageMultValue()));
        m_SiegeTime.Show(Sieges.CurrentSiegeEnd, static () => Navigator.Tell("notify_siege_ended"),
            static left => Localization.Format("siege_map_update", UIHelper.TimeLeft(left)));
    }

    /// <summary>Loads the list again, because the old one belongs to the last season.</summary>
    void LookAgain()
    {
        m_IsDataLoaded = false;
        UpdateView();
    }

    void Show(List<EpisodeData> places) => m_Scroller.Show<GuildSiegeItem, EpisodeData>(places, static (row, place) => row.SetInfo(place));

    public override void OnDialogHide()
    {
        m_IsDataLoaded = false;
        m_SiegeTime.Stop();
    }

    void OnClickToMap()
    {
        Map.ClearMapFocusCache();
        (Map.EpisodeToFocus, Map.NeedToShowSiegeInfoDialog) = (Map.EpisodeOfPlayer, true);
        UIManager.Instance?.LoadScene(SceneNames.Map);
    }
}

/// <summary>A besieged place and its reward for each day. A press opens the dialog in which its siege is fought.</summary>
public sealed class GuildSiegeItem : ListCell
{
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] FigureView m_Guard = null!;
    [FromLayout] Label m_EpisodeName = null!;
    [FromLayout] Label m_BossName = null!;
    [FromLayout] Icon m_RewardIcon = null!;
    [FromLayout] Label m_RewardText = null!;

    EpisodeData m_EpisodeData = null!;

    public void SetInfo(EpisodeData episode)
    {
        m_EpisodeData = episode;
        m_Ground.Place = SiegeLook.GroundOf(episode);
        m_EpisodeName.Text = Localization.Get(episode.Name ?? "");
        UnitData? boss = SiegeLook.FindBoss(episode);
        m_Guard.Shown = boss?.TemplateName;
        m_Guard.Figure?.Mirrored = true;
        m_BossName.Text = boss is null ? "" : Localization.Format("boss_defender", Localization.Get(boss.Name ?? ""));
        m_RewardIcon.ShowReward(episode);
        m_RewardText.Text = Localization.Format("reward_quantity_per_day", UIHelper.FormatLongNumber(SiegeLook.RewardOf(episode).Amount));
    }

    void OnClick()
    {
        GuildEventsDialog dialog = Object.GetInParents<GuildEventsDialog>()!;
        dialog.Waiting.Hold();
        SiegeManager.Instance.TryUpdateSeasonMapInfo(() =>
        {
            dialog.Waiting.End();
            if (PlayerProfile.Instance.IsInGuild()) UIManager.Instance?.GetDialog<StartSiegeDialog>()?.Show(m_EpisodeData);
            else
            {
                Helper.NotifyGuildRequire();
                dialog.Hide();
            }
        });
    }
}
