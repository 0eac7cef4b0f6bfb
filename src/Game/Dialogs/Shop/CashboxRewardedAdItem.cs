/*
 * Fills one cell of a shelf with a chest: picture, name, progress, and either a free button or a
 * countdown. InitItem sets the sizes and hands over to UpdateItem, which also runs when the
 * chest's event is raised and when the countdown ends. The click methods use the chest kept in
 * m_AdInfo, so InitItem has to come before them.
 */
namespace Tyrmoria.Game;

/// <summary>A free chest, for which the player only has to wait.</summary>
public sealed partial class CashboxRewardedAdItem : Behaviour
{
    [FromLayout] LightSpot m_Light = null!;
    [FromLayout] Icon m_LootboxIcon = null!;
    [FromLayout] Label m_LootboxName = null!;
    [FromLayout] CustomProgress m_ProgressBar = null!;
    [FromLayout] Widget m_TimerBackground = null!;
    [FromLayout] Countdown m_TimerText = null!;
    [FromLayout] Widget m_FreeButton = null!;

    AdRewardInfo? m_AdInfo;

    public void InitItem(AdRewardInfo chest, float picture)
    {
        (m_LootboxIcon.Side, m_Light.Side) = (picture, picture * ShopScrollItem.LightShare);
        UpdateItem(chest);
    }

    [Listens(typeof(AdRewardInfo), nameof(AdRewardInfo.OnRewardInfoUpdated))]
    void UpdateItem(AdRewardInfo chest)
    {
        // The event is raised for every chest, also for those of other cells.
        if (m_AdInfo is not null && m_AdInfo != chest) return;
        m_AdInfo = chest;
        LootboxData? lootbox = LootboxesDataStorage.Instance.GetById(chest.Data.m_LootboxId);
        m_LootboxIcon.Drawing = ResourcesHelper.GetSprite(lootbox?.GetIconPath());
        m_LootboxName.Text = Localization.Get(lootbox?.Name ?? "");
        // A bar for a single view would tell nothing: with 1 required it is hidden, with 3 it
        // shows the counter against 3.
        m_ProgressBar.Object.SetActive(chest.Data.m_ViewsRequired > 1);
        m_ProgressBar.SetProgress(chest.WatchedAdsCounter, chest.Data.m_ViewsRequired, showText: true);
        m_FreeButton.SetActive(chest.IsAdAvailable());
        m_TimerBackground.SetActive(!chest.IsAdAvailable());
        if (!chest.IsAdAvailable()) m_TimerText.Show(chest.NextWatchTime, over: Ripen);
    }

    /// <summary>
    /// At the end of the countdown, availability is asked again, so the button can replace the
    /// timer. The red points belong to the dialog and need their own update.
    /// </summary>
    void Ripen()
    {
        UpdateItem(m_AdInfo!);
        Object.GetInParents<ShopDialog>()?.UpdateNotifications();
    }

    void OnClickItem() => UIManager.Instance?.GetDialog<LootboxContentDialog>()?.ShowAdLootbox(m_AdInfo!);

    void OnClickFree() => FreeChest.Open(m_AdInfo!, Object.GetInParents<ShopDialog>()!);
}
