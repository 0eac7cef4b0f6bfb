using System.Globalization;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A world boss before the fight: the health that the guild has left it, its helpers, and the price of the next try.</summary>
[ScreenName(Screen)]
public sealed class WorldBossMissionDialog : BaseDialog
{
    public const string Screen = "WorldBossMission";

    /// <summary>Number of members whose names are shown. Many may be fighting there at the same time.</summary>
    const int NamesShown = 3;

    [FromLayout] Label m_TitleText = null!;
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] FigureView m_Boss = null!;
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] EnemyUnitScrollItem[] m_Enemies = null!;
    [FromLayout] Widget m_InfoGroup = null!;
    [FromLayout] Label m_BossInfoText = null!;
    [FromLayout] CustomProgress m_MissionProgress = null!;
    [FromLayout] MarkerBar m_MarkerBar = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] Countdown m_TriesText = null!;
    [FromLayout] Label m_HintText = null!;
    [FromLayout] Widget m_GainGroup = null!;
    [FromLayout] ResultThingsRow m_Gain = null!;
    [FromLayout] PriceButton m_ToBattle = null!;

    public WorldBossMissionInfo? BossMissionInfo { get; private set; }

    /// <param name="what">the boss, or its id. Nothing opens if the boss has left meanwhile</param>
    protected internal override void Open(object? what)
    {
        WorldBossMissionInfo? info = what as WorldBossMissionInfo ?? WorldBossesManager.Instance.GetMissionInfo(what as string);
        if (info is not null) Show(info);
    }

    public void Show(WorldBossMissionInfo? info)
    {
        if (info?.Data is not { } data || !info.IsAvailable() || info.MissionEndTime <= ServerTime.UtcNow)
        {
            TellGone();
            return;
        }
        BossMissionInfo = info;
        Show();
        FillView(info, data);
        Waiting.Hold(m_InfoGroup);
        Ask(info, Waiting.End);
    }

    void Ask(WorldBossMissionInfo info, Action answered) => GameRequest.GetWorldBossInfo(info.Id!, reply =>
    {
        answered();
        info.UpdateInfo(reply.Needed("world_boss"));
        info.Hear(reply);
        if (BossMissionInfo != info) return;
        FillMissionInfo(info);
    }, error => error.m_ServerErrorCode switch
    {
        ErrorCode.NoSuchBoss => Leave(TellGone),
        ErrorCode.BossWithoutGuild => Leave(static () => Helper.ClearGuildWithAlert()),
        _ => false,
    });

    protected internal override void AskAgain()
    {
        if (BossMissionInfo is { } info) Ask(info, static () => { });
    }

    protected internal override void Renew()
    {
        if (BossMissionInfo is { Data: { } data } info) FillView(info, data);
    }

    static void TellGone() => Navigator.Tell("mission_unavailable");

    /// <returns>always true: the error has been handled</returns>
    bool Leave(Action tell)
    {
        Waiting.End();
        tell();
        Hide();
        return true;
    }

    void FillView(WorldBossMissionInfo info, WorldBossMissionData data)
    {
        m_TitleText.Text = Localization.Get(data.Name ?? "");
        m_DescriptionText.Text = Localization.Get(data.Description ?? "");
        m_Ground.Place = ResourcesHelper.GetBattleBackground(data.Background);
        m_Boss.Shown = BossLook.FigureOf(data);
        m_Boss.Figure?.Mirrored = true;
        m_Enemies.Show(BossLook.Enemies(data), static (view, enemy) => view.UpdateInfo(enemy));
        int free = info.GetFreeAttemptsLeft();
        // Tells the price that follows the free tries, so that players can save their crystals for the last fights.
        if (free > 0) m_TriesText.Stop(Localization.Format("world_boss_free_tries", free, GameData.Instance.GuildData.GetWorldBossAttemptPrice(0)));
        // Without a free try the player sees when the next boss comes, and can wait instead of paying.
        // If there is a free try against another boss, the time is hidden: a mark in the list leads there.
        else if (WorldBossesManager.Instance.IsFreeFightAvailable()) m_TriesText.Stop("");
        else m_TriesText.Show(WorldBossesManager.NextBoss, () => m_TriesText.Stop(""),
            static left => Localization.Format("world_boss_next_free", UIHelper.TimeLeft(left)));
        m_ToBattle.ShowFight(info.GetPrice());
        m_TimerText.Show(info.MissionEndTime, () => Leave(TellGone), static left => Localization.Format("mission_available_time", UIHelper.TimeLeft(left)));
    }

    void FillMissionInfo(WorldBossMissionInfo info)
    {
        IEnumerable<string> friends = info.Fighters.Take(NamesShown);
        if (info.Fighters.Count > NamesShown) friends = friends.Append($"+{info.Fighters.Count - NamesShown}");
        m_HintText.Text = info.Fighters.Count == 0 ? Localization.Get("world_boss_hint")
            : Localization.Format("world_boss_friends_fight", UIHelper.EscapeRichText(UIHelper.List(friends)));
        // The player sees the reward before paying for the next try.
        ResultThing[] things = info.Gain is { } gain ? ResultThing.EachFall(gain) : [];
        m_GainGroup.SetActive(things.Length > 0);
        m_Gain.Show(things);
        // The enemies grow with each fall of the boss, so they are shown with the values of its present level.
        m_Enemies.Show(BossLook.Enemies(info.MissionHp.Squads), static (view, enemy) => view.UpdateInfo(enemy));
        float left = 100 - info.Progress;
        m_MissionProgress.SetProgress(left, 100, showText: false);
        m_MarkerBar.SetProgress(left / 100);
        string level = UIHelper.SetTextColor(info.CurrentBossLevel.ToString(CultureInfo.InvariantCulture), TextColors.Yellow, withOutline: true);
        m_BossInfoText.Text =
            $"{Localization.Format("current_world_boss_level", level)} {Localization.Format("remaining_world_boss_hp", BossLook.HealthLeft(info.Progress))}";
    }

    void OnClickToBattle()
    {
        if (BossMissionInfo is not { } info || !PlayerProfile.Instance.EnoughGems(info.GetPrice(), redirectToShopOnFail: true)) return;
        Waiting.Hold();
        GameRequest.WorldBossMissionStartCheck(info.Id!, _ =>
        {
            Waiting.End();
            Battles.Begin(new WorldBossMissionConfig(info, info.GetPrice()));
        }, error =>
        {
            if (error.m_ServerErrorCode == ErrorCode.BossTaken) return Waiting.End("world_boss_mission_token_taken");
            if (error.m_ServerErrorCode == ErrorCode.BossWithoutGuild)
            {
                Waiting.End();
                Helper.ClearGuildWithAlert(Hide);
                return true;
            }
            return WorldBossKind.IsGone(error) && Waiting.End("mission_unavailable", Hide);
        });
    }

    void OnClickRatings()
    {
        if (BossMissionInfo is { } info) UIManager.Instance?.GetDialog<WorldBossRatingsDialog>()?.Show(info);
    }

    protected override void OnHide()
    {
        m_TimerText.Stop();
        m_TriesText.Stop();
        base.OnHide();
    }
}
