using System.Text.Json.Nodes;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>A find of the scouts: its enemies and how hurt they are, what they may leave behind, and the button that begins the fight.</summary>
[ScreenName(Screen)]
public sealed partial class ScoutMissionDialog : BaseDialog
{
    /// <summary>Opens with the id of a find, the player's own or one of the guild.</summary>
    public const string Screen = "ScoutMission";

    /// <summary>Raised when the server reports that the find is completed.</summary>
    public static event Action<ScoutMissionInfo>? OnNotifiedMissionCompleted;

    [FromLayout] Label m_TitleText = null!;
    [FromLayout] PlacePainting m_Ground = null!;
    [FromLayout] FigureView[] m_Figures = null!;
    [FromLayout] Button m_HelpButton = null!;
    [FromLayout] CustomProgress m_MissionProgress = null!;
    [FromLayout] MarkerBar m_MarkerBar = null!;
    [FromLayout] Label m_ProgressText = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] Widget m_MissionInfoGroup = null!;
    [FromLayout] MissionStageItem[] m_Stages = null!;
    [FromLayout] BaseItemCell m_GoldReward = null!;
    [FromLayout] Label m_GoldChance = null!;
    [FromLayout] PotentialLootItem[] m_PotentialLoot = null!;
    [FromLayout] PowerAgainstPower m_PowerView = null!;
    [FromLayout] Label m_TriesText = null!;
    [FromLayout] PriceButton m_ToBattle = null!;

    ScoutMissionInfo m_MissionInfo = null!;
    ScoutMissionMode m_MissionMode;

    static PlayerProfile Player => PlayerProfile.Instance;

    protected internal override void Open(object? what)
    {
        if (ScoutManager.Instance.GetScoutMission(what as string) is { } own) Show(own);
        else if (ScoutManager.Instance.GetScoutSharedMission(what as string) is { } shared) Show(shared);
        else Navigator.Tell("scout_mission_is_over");
    }

    public void Show(ScoutMissionInfo? mission) => ShowMissionInfo(mission, ScoutMissionMode.Mission);
    public void Show(ScoutSharedInfo? shared) => ShowMissionInfo(shared?.MissionInfo, ScoutMissionMode.SharedMission);

    void ShowMissionInfo(ScoutMissionInfo? mission, ScoutMissionMode mode)
    {
        if (mission?.m_MissionData is null) return;
        if (!Player.IsInGuild())
        {
            Helper.NotifyGuildRequire();
            return;
        }
        (m_MissionInfo, m_MissionMode) = (mission, mode);
        m_HelpButton.SetActive(mode == ScoutMissionMode.Mission);
        ShowHelpButton();
        Show();
        UpdateMissionView();
        if (!IsForOthers) return;
        // Other members of the guild may have fought there meanwhile.
        Waiting.Hold(m_MissionInfoGroup);
        LoadMission(Waiting.End);
    }

    bool IsForOthers => m_MissionInfo.IsShared || m_MissionMode == ScoutMissionMode.SharedMission;

    protected internal override void AskAgain()
    {
        if (IsForOthers && Player.IsInGuild()) LoadMission(static () => { });
    }

    void ShowHelpButton()
    {
        m_HelpButton.Interactable = !m_MissionInfo.IsShared;
        m_HelpButton.Text = Localization.Get(m_MissionInfo.IsShared ? "scout_mission_shared" : "call_for_help");
    }

    void LoadMission(Action answered)
    {
        ScoutMissionInfo mission = m_MissionInfo;
        GameRequest.UpdateScoutMissionInfo(mission.m_Id!, reply =>
        {
            answered();
            mission.UpdateMissionHp(reply["squads"] as JsonObject, reply.GetFloat("damage", 0));
            mission.HearFighter(reply);
            // The find's time may have ended before the reply.
            if (IsShown()) UpdateMissionView();
        }, OnInfoRefused);
    }

    void UpdateMissionView()
    {
        ScoutMissionData data = m_MissionInfo.m_MissionData!;
        m_TitleText.Text = NameOf(m_MissionInfo);
        float left = 100 - m_MissionInfo.Damage;
        m_MissionProgress.SetProgress(left, 100, showText: false);
        m_MarkerBar.SetProgress(left / 100);
        m_ProgressText.Text = $"{Localization.Get("mission_progress")} {(m_MissionInfo.Damage / 100).ToString("0%", Localization.Habits)}";
        // The bar below shows what is left.
        if (m_MissionInfo.Damage > 0) m_ProgressText.Text += $"  ·  {Localization.Format("world_boss_hp", (left / 100).ToString("0%", Localization.Habits))}";
        ShowEnemies(data);
        m_TimerText.Show(m_MissionInfo.GetTimeToMissionEnd, OnTimeIsOver,
            static left => Localization.Format("mission_available_time", UIHelper.TimeLeft(left)));
        ShowAttempts();
        LootboxData? chest = LootboxesDataStorage.Instance.GetById(data.LootboxId);
        int more = PotentialLootItem.GoldOf(chest);
        m_GoldReward.SetupCurrencyContent(isGold: true, data.Gold + more);
        if (more > 0) m_GoldReward.SetApproximatelyAmount();
        PotentialLootItem.ShowChance(m_GoldChance, 1);
        PotentialLootItem.Show(chest, m_PotentialLoot, hasGold: false);
    }

    /// <summary>The name, with the guild level from which on scouts find it. The level of its enemies is a different one.</summary>
    internal static string NameOf(ScoutMissionInfo mission) =>
        $"{Localization.Get(mission.m_MissionData?.Name ?? "")} {Localization.Format("mission_lvl", mission.m_MissionData?.RequiredGuildLevel ?? 0)}";

    void ShowEnemies(ScoutMissionData data)
    {
        MissionHp left = m_MissionInfo.MissionHp;
        m_Stages.Show([.. data.Squads.Index()], (view, stage) => view.Show(stage.Item, stage.Index, left.GetStage(stage.Index)));
        m_PowerView.Show(Player.GetArmy(PlayerArmyType.Default)?.GetPower() ?? 0,
            data.Squads.LastOrDefault()?.Sum(static squad => squad.GetSquadPower()) ?? 0);
        m_Ground.Place = ResourcesHelper.GetBattleBackground(data.Background);
        // The enemies of the present stage who are still alive, the strongest first.
        UnitData[] awake = [.. (left.GetStage(left.CurrentStageIndex)?.Squads ?? [])
            .Where(static squad => squad.Hero.Hp() > 0).OrderByDescending(static squad => squad.GetSquadPower())
            .Select(static squad => UnitsDataStorage.Instance.GetById(squad.HeroId)).OfType<UnitData>().Distinct()];
        for (int i = 0; i < m_Figures.Length; i++)
        {
            m_Figures[i].SetActive(i < awake.Length);
            m_Figures[i].Shown = i < awake.Length ? awake[i].TemplateName : null;
        }
    }

    void ShowAttempts()
    {
        int free = m_MissionInfo.FreeAttemptsAs(m_MissionMode), price = m_MissionInfo.PriceAs(m_MissionMode);
        m_TriesText.SetActive(free > 0);
        m_TriesText.Text = Localization.Format("free_mission_attempts", free);
        m_ToBattle.ShowFight(price, m_MissionInfo.Fighter);
    }

    protected internal override void Renew()
    {
        if (Player.IsInGuild()) UpdateMissionView();
    }

    void OnTimeIsOver()
    {
        Navigator.Tell("scout_mission_is_over");
        Waiting.End();
        Hide();
    }

    protected override void OnHide()
    {
        m_TimerText.Stop();
        base.OnHide();
    }
}
