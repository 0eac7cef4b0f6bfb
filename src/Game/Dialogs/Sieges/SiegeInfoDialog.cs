using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>
/// A place of the map: its defender, the guild that holds it, its reward, and the
/// way to the siege. The dialog stands at the side where it doesn't cover the place.
/// </summary>
[ScreenName(Map.SiegeInfoScreen)]
public sealed class SiegeInfoDialog : BaseDialog
{
    /// <summary>For places beyond this share of the map's width, the dialog stands at the left: they lie where it usually is.</summary>
    const float FarRight = 0.8f;

    [FromLayout] Label m_EpisodeNameText = null!;
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] Widget m_NextEpisodeButton = null!;
    [FromLayout] Widget m_PrevEpisodeButton = null!;
    [FromLayout] Widget m_SiegeView = null!;
    [FromLayout] FigureView m_BossIcon = null!;
    [FromLayout] Icon m_BossRaceIcon = null!;
    [FromLayout] Label m_BossNameText = null!;
    [FromLayout] Icon m_GuildUnderControlIcon = null!;
    [FromLayout] Label m_GuildNameText = null!;
    [FromLayout] Widget m_OwnSiege = null!;
    [FromLayout] Icon m_RewardIcon = null!;
    [FromLayout] Label m_RewardText = null!;
    [FromLayout] ScrollView m_DescriptionScrollRect = null!;
    [FromLayout] Label m_EpisodeDescText = null!;
    [FromLayout] Button m_Mission = null!;
    [FromLayout] Button m_Besiege = null!;

    EpisodeData m_EpisodeData = null!;

    /// <summary>The map's zoom before the dialog changed it; null while it has not.</summary>
    float? m_PrevCameraZoom;

    static SiegeManager Sieges => SiegeManager.Instance;
    static GlobalData Rules => GameData.Instance.Global;

    protected internal override void Open(object? what)
    {
        if (what is EpisodeData episode) Show(episode);
    }

    public void Show(EpisodeData episode)
    {
        if (!PlayerProfile.Instance.IsInGuild())
        {
            LeaveWithoutGuild();
            return;
        }
        if (SiegeLook.FindBoss(episode) is not { } boss)
        {
            Hide();
            return;
        }
        m_EpisodeData = episode;
        if (!IsShown()) Show();
        UpdateEpisodeInfo(boss);
        Waiting.Hold(m_SiegeView);
        Ask(Waiting.End);
    }

    /// <summary>Loads the present sieges: other members of the guild may have begun some since the map was opened.</summary>
    void Ask(Action answered) => Sieges.UpdateForMap(() =>
    {
        answered();
        m_SiegeView.SetActive(Sieges.IsSiegeActive());
        MapCanvas.ShowBesieged();
        // A player who has lost the guild was told so already.
        if (!PlayerProfile.Instance.IsInGuild()) Hide();
        else if (!Sieges.IsSiegeActive()) Navigator.Tell("siege_is_not_active");
        else if (IsShown() && SiegeLook.FindBoss(m_EpisodeData) is { } boss) UpdateSiegeInfo(boss);
    });

    protected internal override void AskAgain()
    {
        if (Sieges.IsSiegeActive()) Ask(static () => { });
    }

    void LeaveWithoutGuild()
    {
        Helper.NotifyGuildRequire();
        Hide();
    }

    void UpdateEpisodeInfo(UnitData boss)
    {
        m_EpisodeNameText.Text = Localization.Get(m_EpisodeData.Name ?? "");
        m_DescriptionScrollRect.ScrollPosition = 0;
        m_Ground.Place = SiegeLook.GroundOf(m_EpisodeData);
        m_BossIcon.Shown = boss.TemplateName;
        m_PrevEpisodeButton.SetActive(m_EpisodeData.GetPreviousEpisode() is not null);
        m_NextEpisodeButton.SetActive(m_EpisodeData.GetNextEpisode() is not null);
        MissionData? mission = MapEpisode.MissionAt(m_EpisodeData);
        m_Mission.SetActive(mission is not null);
        // Only one button is green: the one to the mission if there is one here, otherwise the one to the siege.
        m_Besiege.Style = mission is null ? ButtonStyle.Go : ButtonStyle.Plain;
        if (mission is not null) m_Mission.Text = Localization.Format("btn_to_mission", mission.GetMissionNumber());
        if (!string.IsNullOrEmpty(m_EpisodeData.NextEpisodeId) && m_EpisodeData.GetNextEpisode() is null)
            Log.Warning($"After episode '{m_EpisodeData.Id}' comes one that doesn't exist");
        if (Map.Instance?.GetEpisode(m_EpisodeData.Id) is not { } place) return;
        Map.Instance.ShowOnly(m_EpisodeData.Id);
        FocusCameraOnEpisode(place);
    }

    void UpdateSiegeInfo(UnitData boss)
    {
        (string reward, int amount) = SiegeLook.RewardOf(m_EpisodeData);
        m_RewardText.Text = Localization.Format("ep_reward", reward, UIHelper.FormatLongNumber(amount));
        m_RewardIcon.ShowReward(m_EpisodeData);
        m_GuildUnderControlIcon.ShowHolder(m_EpisodeData.Id);
        m_GuildNameText.Text = Sieges.GetEpisodeSiegeInfo(m_EpisodeData.Id)?.m_ControlGuildName is { Length: > 0 } holder
            ? Localization.Format("guild_under_control", holder) : Localization.Get("guild_under_control_none");
        m_OwnSiege.SetActive(Sieges.IsEpisodeUnderSiege(m_EpisodeData.Id));
        m_BossRaceIcon.ShowRace(boss);
        m_BossNameText.Text = Localization.Format("boss_defender", Localization.Get(boss.Name ?? ""));
        string now = Localization.Format("current_damage_multiplier_step", "×" + SiegeLook.FactorFor(Sieges.EpisodesUnderAttack));
        string all = Localization.Format("damage_multiplier_change_hint", [.. Rules.SiegeDamageScalings.Select(SiegeLook.Factor)]);
        m_EpisodeDescText.Text = $"{now}\n{all}";
    }

    /// <summary>Zooms in on the place and centres it in the part of the window that the dialog leaves free.</summary>
    void FocusCameraOnEpisode(MapEpisode place)
    {
        PageFrame page = (PageFrame)Home;
        MapData map = GameData.Instance.Map;
        page.Dock = place.EpisodeCenter.X > map.Origin.X + FarRight * map.SizeX ? Edges.Left : Edges.Right;
        MapCamera view = Map.Instance!.m_MapCamera;
        m_PrevCameraZoom ??= view.Camera.OrthographicSize;
        view.SetZoom(view.MinOrthoSize);
        float covered = page.DockedWidth / Interface.Size.X * Screen.Width, free = Screen.Width - covered;
        Vector2 middle = new((page.Dock == Edges.Left ? covered : 0) + free / 2, Screen.Height / 2f);
        view.SetPosition(view.Camera.Position + place.EpisodeCenter - view.Camera.ScreenToWorld(middle));
    }

    protected override void OnHide()
    {
        Map.Instance?.ShowOnly(null);
        if (m_PrevCameraZoom is { } zoom) Map.Instance?.m_MapCamera.SetZoom(zoom);
        m_PrevCameraZoom = null;
        base.OnHide();
    }

    void OnClickNextEpisode() => Show(m_EpisodeData.GetNextEpisode()!);
    void OnClickPrevEpisode() => Show(m_EpisodeData.GetPreviousEpisode()!);

    void OnClickMission()
    {
        if (MapEpisode.MissionAt(m_EpisodeData) is { } mission) MapEpisode.BeginMission(mission);
    }

    void OnClickSiegeRatings()
    {
        if (PlayerProfile.Instance.IsInGuild()) UIManager.Instance?.GetDialog<SiegeRatingsDialog>()?.Show(m_EpisodeData.Id);
        else LeaveWithoutGuild();
    }

    void OnClickSiege()
    {
        if (PlayerProfile.Instance.IsInGuild()) UIManager.Instance?.GetDialog<StartSiegeDialog>()?.Show(m_EpisodeData);
        else LeaveWithoutGuild();
    }

    /// <summary>The player may have opened the siege above this dialog, and the guild's numbers may have changed.</summary>
    protected internal override void Renew()
    {
        if (IsShown()) Show(m_EpisodeData);
    }
}
