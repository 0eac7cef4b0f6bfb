using System.Collections;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>A quest as a row of a list.</summary>
public sealed class QuestItem : ListCell
{
    const float ClaimSeconds = 1.7f;

    [FromLayout] QuestItemView m_View = null!;

    IQuestBook? m_Book;

    public QuestModel? QuestInfo { get; private set; }

    protected override void OnCreated() => m_View.Button.Click.Add(OnClick);

    public void SetInfo(QuestModel quest, IQuestBook book)
    {
        m_Book = book;
        QuestInfo = quest;
        m_View.SetInfo(quest);
    }

    public override void RefreshCellView() => m_View.SetInfo(QuestInfo!);

    void OnClick()
    {
        if (QuestInfo!.State == QuestState.Ready) StartRoutine(DoClaimReward(QuestInfo));
        else m_Book?.Go(QuestInfo);
    }

    /// <summary>The row celebrates, then the reward is granted. Nothing else can be pressed meanwhile.</summary>
    IEnumerator DoClaimReward(QuestModel quest)
    {
        UIManager manager = UIManager.Instance!;
        manager.ShowGlobalLockPanel();
        m_View.PlayFx();
        // Whatever ends this routine gives the screen back.
        try { yield return Wait.Seconds(ClaimSeconds); }
        finally
        {
            m_View.StopFx();
            manager.HideGlobalLockPanel();
        }
        m_Book?.Claim(quest);
        Object.GetInParents<QuestsDialog>()?.UpdateView();
    }
}

/// <summary>How a quest looks: what to do, how far it is, what it gives, and one button.</summary>
public sealed class QuestItemView : Behaviour
{
    [FromLayout] Card m_Frame = null!;
    [FromLayout] Icon m_Icon = null!;
    [FromLayout] Label m_QuestName = null!;
    [FromLayout] Label m_QuestDesc = null!;
    [FromLayout] Label m_QuestCount = null!;
    [FromLayout] Bar m_QuestProgress = null!;
    [FromLayout] Label m_TextDone = null!;
    [FromLayout] Label m_ButtonText = null!;
    [FromLayout] Button m_ButtonGoDone = null!;
    [FromLayout] EffectView m_MainFX = null!;
    [FromLayout] BaseItemCell[] m_RewardItems = null!;

    readonly List<ItemLook> m_RewardsData = [];

    public Button Button => m_ButtonGoDone;

    public void PlayFx() => m_MainFX.Play();
    public void StopFx() => m_MainFX.Stop();

    public void SetInfo(QuestModel quest)
    {
        bool isReady = quest.State == QuestState.Ready, isClaimed = quest.IsClaimed;
        m_Frame.Look = isClaimed ? CardLook.Done : isReady ? CardLook.Ready : CardLook.Plain;
        m_Frame.Alpha = isClaimed ? 0.75f : 1;
        m_Icon.Drawing = quest.Icon;
        m_QuestName.Text = quest.Name;
        m_QuestDesc.Text = quest.Description;
        m_QuestCount.Text = isClaimed ? "" : $"{quest.StepsDone}/{quest.Steps}";
        m_QuestProgress.SetActive(!isClaimed);
        m_QuestProgress.Value = (float)quest.StepsDone / quest.Steps;
        m_QuestProgress.Tone = isReady ? "bar-health" : "bar";
        m_TextDone.SetActive(isClaimed);
        m_ButtonGoDone.SetActive(isReady || (quest.CanGo && !isClaimed));
        m_ButtonGoDone.Style = isReady ? ButtonStyle.Go : ButtonStyle.Plain;
        m_ButtonText.Text = Localization.Get(isReady ? "btn_collect" : "btn_go");
        SetupRewards(isClaimed ? [] : quest.Rewards);
    }

    void SetupRewards(IReadOnlyList<ItemLook> rewards)
    {
        m_RewardsData.Clear();
        m_RewardsData.AddRange(rewards);
        for (int i = 0; i < m_RewardItems.Length; i++)
        {
            bool isShown = i < rewards.Count;
            m_RewardItems[i].Object.SetActive(isShown);
            if (isShown) m_RewardItems[i].Show(rewards[i]);
        }
    }

    void OnClickReward(BaseItemCell cell) =>
        Object.GetInParents<QuestsDialog>()?.ShowInfoPopup(m_RewardsData[Array.IndexOf(m_RewardItems, cell)], (Widget)cell.Object);
}
