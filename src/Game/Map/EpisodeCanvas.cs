using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Tyrmoria.Game;

/// <summary>
/// What the map shows at an episode. The episode with the player's next mission has the coin of the campaign. All others have the shield of the guild that
/// holds the place, because a siege is all that they lead to.
/// </summary>
sealed class EpisodeCanvas : BehaviourOn<Widget>
{
    [FromLayout] Widget m_Mark = null!;
    [FromLayout] MissionMark m_NextMission = null!;
    [FromLayout] Widget m_Shield = null!;
    [FromLayout] Plaque m_NumberPlate = null!;
    [FromLayout] Label m_EpisodeNumber = null!;
    [FromLayout] Widget m_Won = null!;
    [FromLayout] Widget m_Details = null!;
    [FromLayout] Label m_Name = null!;
    [FromLayout] Label m_Waits = null!;
    [FromLayout] Widget m_GlowRing = null!;
    [FromLayout] Widget m_SiegeMark = null!;
    /// <summary>The shield, and a small one below the coin.</summary>
    [FromLayout] Icon[] m_GuildIcon = null!;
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

    /// <summary>How visible the details are, from 0 to 1. From afar only the mark on the road can be read.</summary>
    public float Detail { private get; set; }

    void ShowHUD()
    {
        Object.SetActive(true);
        string number = m_CurrentEpisode!.Number.ToString(CultureInfo.InvariantCulture);
        MissionData? next = MapEpisode.MissionAt(m_CurrentEpisode);
        bool isNext = next is not null;
        m_Waits.Text = next is null ? "" : MissionStory.Warn(next, MissionDifficulty.Normal);
        m_Waits.SetActive(m_Waits.Text.Length > 0);
        m_NextMission.SetActive(isNext);
        m_GuildIcon[^1].SetActive(isNext);
        m_Shield.SetActive(!isNext);
        m_NextMission.Show(number, MissionLook.Open, isBoss: false);
        m_EpisodeNumber.Text = number;
        m_Won.SetActive(m_CurrentEpisode.GetLastMission() is { } last && PlayerProfile.Instance.IsMissionCompleted(last.Id, MissionDifficulty.Normal));
        SetSiegeState();
    }

    /// <summary>The mark lies on the road, everything else hangs below it.</summary>
    protected override void LateUpdate()
    {
        Home.Position = new Vector2(0, (Home.Size.Y - m_Mark.Size.Y) / 2);
        const float FadeSeconds = 0.15f;
        float wanted = Detail > 0 && IsNameWhole() ? 1 : 0, step = GameTime.UnscaledDeltaTime / FadeSeconds;
        m_Whole = m_Whole is { } now ? now + Math.Clamp(wanted - now, -step, step) : wanted;
        m_Details.Alpha = Detail * m_Whole.Value;
    }

    /// <summary>How visible the name is, from 0 to 1. Null before the first frame, in which the name appears without fading.</summary>
    float? m_Whole;

    /// <summary>
    /// Whether the whole name can be seen. A name that is cut off by the window's edge or lies under a button is hidden until the map is moved.
    /// </summary>
    bool IsNameWhole()
    {
        if (Map.Instance?.m_MapCamera.Camera is not { } camera) return true;
        SKRect name = m_Name.WorldBox;
        Vector2 upper = Interface.ToUnits(camera.NodesToScreen(new(name.Left, name.Top)));
        Vector2 lower = Interface.ToUnits(camera.NodesToScreen(new(name.Right, name.Bottom)));
        SKRect seen = new(upper.X, upper.Y, lower.X, lower.Y);
        return SKRect.Create(Interface.Size.X, Interface.Size.Y).Contains(seen) && MapCanvas.LeavesFree(seen);
    }

    /// <summary>Shows which guild holds the place, and whether it can be attacked now.</summary>
    void SetSiegeState()
    {
        if (m_CurrentEpisode is not { } episode) return;
        bool isActive = SiegeManager.Instance.IsSiegeActive();
        foreach (Icon guild in m_GuildIcon) guild.ShowHolder(episode.Id);
        m_NumberPlate.Tone = SiegeLook.IsOwn(episode.Id) ? "button-pay" : "page-bottom";
        m_RewardIcon.ShowReward(episode);
        bool isOurs = isActive && SiegeManager.Instance.IsEpisodeUnderSiege(episode.Id);
        m_GlowRing.SetActive(isOurs);
        m_SiegeMark.SetActive(isOurs);
        m_LockItem.SetActive(!isActive);
        // The reward and the padlock are grey until the next siege. The guild's emblem isn't, so that the winners see it there.
        m_RewardIcon.Tint = m_LockItem.Tint = isActive ? SKColors.White : SKColors.Gray;
    }

    protected override void OnCreated() => MapCanvas.OnSiegeStateChange += SetSiegeState;
    protected override void OnDestroyed() => MapCanvas.OnSiegeStateChange -= SetSiegeState;
}
