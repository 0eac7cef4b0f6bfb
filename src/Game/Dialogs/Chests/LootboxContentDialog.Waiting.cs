namespace Tyrmoria.Game;

/// <summary>The part for free chests. Their contents can be seen at any time, but they can be opened only after a waiting time.</summary>
public sealed partial class LootboxContentDialog
{
    [FromLayout] Widget m_WaitingGroup = null!;
    [FromLayout] CustomProgress m_ViewsProgress = null!;
    [FromLayout] Button m_ButtonOpen = null!;
    [FromLayout] Countdown m_OpenText = null!;

    AdRewardInfo? m_AdChest;

    public void ShowAdLootbox(AdRewardInfo chest)
    {
        if (LootboxesDataStorage.Instance.GetById(chest.Data.m_LootboxId) is not { } lootbox) return;
        ShowLootboxContent(lootbox);
        m_AdChest = chest;
        ShowWaiting(chest);
    }

    [Listens(typeof(AdRewardInfo), nameof(AdRewardInfo.OnRewardInfoUpdated))]
    void ShowWaiting(AdRewardInfo chest)
    {
        if (chest != m_AdChest) return;
        MakeRoom();
        m_WaitingGroup.SetActive(true);
        m_ViewsProgress.Object.SetActive(chest.Data.m_ViewsRequired > 1);
        m_ViewsProgress.SetProgress(chest.WatchedAdsCounter, chest.Data.m_ViewsRequired, showText: true);
        m_ButtonOpen.Style = chest.IsAdAvailable() ? ButtonStyle.Go : ButtonStyle.Asleep;
        if (chest.IsAdAvailable()) m_OpenText.Stop(Localization.Get("btn_open"));
        else m_OpenText.Show(chest.NextWatchTime, over: () => ShowWaiting(chest), static left => Localization.Format("free_in", UIHelper.TimeLeft(left)));
    }

    void ForgetWaiting()
    {
        m_AdChest = null;
        m_WaitingGroup.SetActive(false);
        m_OpenText.Stop();
    }
}
