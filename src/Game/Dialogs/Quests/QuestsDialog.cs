using System.Collections;

namespace Tyrmoria.Game;

/// <summary>The player's tasks and their rewards, one tab for each kind. It opens again on the tab last chosen.</summary>
[ScreenName("Quests")]
public sealed partial class QuestsDialog : BaseDialog
{
    public enum TabType { Daily = 0, Main = 1, Weekly = 2, Monthly = 3, Login = 4 }

    const float ClaimSeconds = 1.7f;

    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] QuestView[] m_Views = null!;
    [FromLayout] RedPoint[] m_Notifications = null!;

    int m_TabIndex;

    /// <summary>
    /// The row whose reward was claimed a moment ago, or null. As long as it is set, "Go" buttons do nothing:
    /// a player who presses several times wants the next reward, not another screen.
    /// </summary>
    QuestItem? m_Celebrating;
    Routine? m_Celebration;
    readonly List<UnitInfo> m_NewHeroes = [];

    TabViews Tabs => field ??= new(m_Tabs, m_Views, OnClickTab);

    static QuestsManager Quests => QuestsManager.Instance;

    public void Show(TabType tab)
    {
        m_TabIndex = (int)tab;
        Show();
    }

    /// <summary>Opens the dialog, or tells which mission has to be won first.</summary>
    protected internal override void Open(object? what)
    {
        if (Quests.IsQuestsAvailable())
        {
            if (what == NextDeed.Called && !IsRewardWaiting(m_TabIndex))
                m_TabIndex = Math.Max(0, Array.FindIndex(m_Tabs, tab => IsRewardWaiting(Array.IndexOf(m_Tabs, tab))));
            Show();
        }
        else Navigator.Current.Toast(MissionsDataStorage.Instance.OpensAfter(GameData.Instance.PlayerData.QuestsRequiredMission));
    }

    protected override void OnShow()
    {
        base.OnShow();
        UpdateView();
    }

    void OnClickTab(int index)
    {
        if (index == m_TabIndex) return;
        m_TabIndex = index;
        UpdateView();
    }

    public QuestView GetView(TabType tab) => m_Views[(int)tab];

    void UpdateView()
    {
        Tabs.Select(m_TabIndex);
        m_Views[m_TabIndex].ShowView();
        UpdateNotification();
    }

    protected internal override void Renew()
    {
        m_Views[m_TabIndex].Renew();
        UpdateNotification();
    }

    [Listens(typeof(QuestsManager), nameof(QuestsManager.OnQuestRewardNotification))]
    public void UpdateNotification()
    {
        for (int i = 0; i < m_Notifications.Length; i++)
        {
            if (IsRewardWaiting(i)) m_Notifications[i].Show();
            else m_Notifications[i].Hide();
        }
    }

    static bool IsRewardWaiting(int tab) => (TabType)tab == TabType.Login ? Quests.IsLoginRewardWaiting() : QuestListView.Of((TabType)tab).IsRewardWaiting();

    /// <summary>Claims all waiting rewards at once.</summary>
    internal void ClaimAll(QuestsSystem system)
    {
        Waiting.Hold();
        Quests.ClaimAll(system, given =>
        {
            Waiting.End();
            if (m_Views[m_TabIndex] is QuestListView list) list.StaysInOrder = true;
            Renew();
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(given, RewardSource.Undefined);
        }, TellOfLetter);
    }

    void TellOfLetter()
    {
        Waiting.End("quests_by_letter");
        UpdateView();
    }

    /// <summary>
    /// The player gets the reward when the server's reply arrives. The next reward moves up to its place at once.
    /// New heroes among the rewards are introduced when the player stops claiming.
    /// </summary>
    public void Claim(QuestItem row)
    {
        if (Quests.SystemOf(row.QuestInfo.Data) is var system && system.AreSeveralWaiting())
        {
            ClaimAll(system);
            return;
        }
        Waiting.Hold();
        Quests.Claim(row.QuestInfo, (variant, heroes) =>
        {
            Waiting.End();
            Navigator.Current.AddGoldAnimated(variant.Gold);
            Navigator.Current.AddGemsAnimated(variant.Crystals);
            m_NewHeroes.AddRange(heroes);
            StopCelebrating();
            m_Celebrating = row;
            (m_Views[m_TabIndex] as QuestListView)?.ShowClaimed(row.QuestInfo);
            UpdateNotification();
            m_Celebration = StartRoutine(Celebrate(row));
        }, TellOfLetter);
    }

    public void Go(QuestItem row)
    {
        if (m_Celebrating is not null) return;
        if (m_Views[m_TabIndex] is QuestListView list) list.StaysInOrder = false;
        QuestWays.Go(row.QuestInfo.Data);
    }

    IEnumerator Celebrate(QuestItem row)
    {
        row.PlayFx();
        yield return Wait.Seconds(ClaimSeconds);
        TellNews();
    }

    void StopCelebrating()
    {
        m_Celebration?.Stop();
        m_Celebrating?.StopFx();
        m_Celebrating = null;
    }

    void TellNews()
    {
        StopCelebrating();
        if (PlayerProfile.Instance.WasLevelUpped && Navigator.Current.CanOpen("LevelUp")) Navigator.Current.Open("LevelUp");
        UnitInfo[] heroes = [.. m_NewHeroes];
        m_NewHeroes.Clear();
        foreach (UnitInfo hero in heroes) UIManager.Instance?.GetDialog<NewHeroDialog>()?.Show(hero.GetData()!);
    }

    protected override void OnHide()
    {
        base.OnHide();
        if (m_Celebrating is not null) TellNews();
    }

    [Listens(typeof(QuestsManager), nameof(QuestsManager.OnProgressUpdated))]
    void OnProgress() => m_Views[m_TabIndex].Refresh();
}
