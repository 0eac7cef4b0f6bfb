using System.Collections;

namespace Tyrmoria.Game;

/// <summary>The player's tasks and their rewards, one tab for each kind. It opens again on the tab last chosen.</summary>
[ScreenName("Quests")]
public sealed class QuestsDialog : BaseDialog
{
    public enum TabType { Daily = 0, Main = 1, Weekly = 2, Monthly = 3, Login = 4 }

    const float ClaimSeconds = 1.7f;

    [FromLayout] DialogTab[] m_Tabs = null!;
    [FromLayout] QuestView[] m_Views = null!;
    [FromLayout] RedPoint[] m_Notifications = null!;

    int m_TabIndex;

    /// <summary>The row that celebrates has to stay where it is.</summary>
    bool m_IsClaiming;

    static QuestsManager Quests => QuestsManager.Instance;

    public void Show(TabType tab)
    {
        m_TabIndex = (int)tab;
        Show();
    }

    /// <summary>Locked until a mission is won, and then it says which.</summary>
    protected internal override void Open(object? what)
    {
        if (Quests.IsQuestsAvailable()) Show();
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
        if (m_IsClaiming) return;
        for (int i = 0; i < m_Tabs.Length; i++)
        {
            m_Tabs[i].SetSelected(i == m_TabIndex);
            m_Views[i].Object.SetActive(i == m_TabIndex);
        }
        m_Views[m_TabIndex].ShowView();
        UpdateNotification();
    }

    public void UpdateNotification()
    {
        for (int i = 0; i < m_Notifications.Length; i++)
        {
            bool isWaiting = (TabType)i == TabType.Login ? Quests.IsLoginRewardWaiting() : QuestListView.Of((TabType)i).IsRewardWaiting();
            if (isWaiting) m_Notifications[i].Show();
            else m_Notifications[i].Hide();
        }
    }

    /// <summary>The reward is the player's when the answer comes; then the row celebrates, and whoever came with it is introduced.</summary>
    public void Claim(QuestItem row)
    {
        Waiting.Hold();
        m_IsClaiming = true;
        Quests.Claim(row.QuestInfo, (variant, heroes) =>
        {
            HideLoadingIndicator();
            Navigator.Current.AddGoldAnimated(variant.Gold);
            Navigator.Current.AddGemsAnimated(variant.Crystals);
            StartRoutine(Celebrate(row, heroes));
        });
    }

    IEnumerator Celebrate(QuestItem row, IReadOnlyList<UnitInfo> heroes)
    {
        row.PlayFx();
        // Whatever ends this routine gives the screen back.
        try { yield return Wait.Seconds(ClaimSeconds); }
        finally
        {
            row.StopFx();
            m_IsClaiming = false;
            Waiting.End();
        }
        UpdateView();
        if (PlayerProfile.Instance.WasLevelUpped && Navigator.Current.CanOpen("LevelUp")) Navigator.Current.Open("LevelUp");
        foreach (UnitInfo hero in heroes) UIManager.Instance?.GetDialog<NewHeroDialog>()?.Show(hero.GetData()!);
    }

    void OnProgress(QuestInfo quest)
    {
        if (!m_IsClaiming) m_Views[m_TabIndex].Refresh();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        QuestsManager.OnQuestRewardNotification += UpdateNotification;
        QuestsManager.OnProgressUpdated += OnProgress;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        QuestsManager.OnQuestRewardNotification -= UpdateNotification;
        QuestsManager.OnProgressUpdated -= OnProgress;
    }
}
