namespace Tyrmoria.Game;

/// <summary>Opens a free chest. The player only has to wait until it is available.</summary>
static class FreeChest
{
    /// <param name="over">the dialog that is locked until the reply arrives</param>
    /// <param name="opened">runs before its contents are shown</param>
    public static void Open(AdRewardInfo chest, BaseDialog over, Action? opened = null)
    {
        if (!chest.IsAdAvailable())
        {
            Navigator.Tell("unavailable_general");
            return;
        }
        over.Waiting.Hold();
        int before = chest.WatchedAdsCounter;
        AdsManager.Instance.ShowChestAd(chest.Data.m_LootboxId!, given =>
        {
            over.Waiting.End();
            if (given is not null)
            {
                opened?.Invoke();
                UIManager.Instance?.GetDialog<RewardDialog>()?.Show(given, RewardSource.Ad, chest.Data.m_LootboxId);
            }
            else if (chest.WatchedAdsCounter == before) Navigator.Tell("ad_watch_fail");
        });
    }
}
