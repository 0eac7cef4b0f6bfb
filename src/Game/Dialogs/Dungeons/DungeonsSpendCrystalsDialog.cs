namespace Tyrmoria.Game;

/// <summary>Asks before crystals are spent on one more attempt, or on a dungeon that is closed today.</summary>
public sealed class DungeonsSpendCrystalsDialog : BaseDialog
{
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] PriceButton m_PriceText = null!;

    /// <summary>The one to open; none when an attempt is bought.</summary>
    DungeonInfo? m_Dungeon;

    static DungeonsManager Dungeons => DungeonsManager.Instance;
    static PlayerProfile Player => PlayerProfile.Instance;
    static int UnlockPrice => GameData.Instance.Dungeons.UnlockDungeonPrice;

    public void ShowBuyAttempt() => Show(null, Localization.Get("out_of_attempts_hard_mission"), "btn_buy", Dungeons.GetBuyAttemptsPrice());

    public void ShowUnlockDungeon(DungeonInfo dungeonInfo) =>
        Show(dungeonInfo, Localization.Format("unlock_dungeon_description", Localization.Get(dungeonInfo.Data?.Name ?? "")), "btn_unlock", UnlockPrice);

    void Show(DungeonInfo? dungeon, string description, string button, int price)
    {
        m_Dungeon = dungeon;
        Show();
        m_DescriptionText.Text = description;
        m_PriceText.Text = Localization.Get(button);
        m_PriceText.Show(Cost.Gems(price));
    }

    void OnClickUnlock()
    {
        if (!m_PriceText.IsSeen) return;
        if (m_Dungeon is { } dungeon) Unlock(dungeon);
        else if (Player.EnoughGems(Dungeons.GetBuyAttemptsPrice(), redirectToShopOnFail: true) && Dungeons.BuyAttempt()) Hide();
    }

    void Unlock(DungeonInfo dungeon)
    {
        Dungeons.TryRefreshDungeons();
        if (dungeon.IsAvailable())
        {
            Navigator.Tell("dungeon_is_available_hint");
            Hide();
        }
        else if (Player.TrySpendGems(UnlockPrice, redirectToShopOnFail: true))
        {
            Dungeons.UnlockDungeon(dungeon);
            Hide();
        }
    }
}
