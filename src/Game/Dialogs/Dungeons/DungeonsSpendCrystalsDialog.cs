namespace Tyrmoria.Game;

/// <summary>Asks before crystals are spent on one more attempt, or on a dungeon that is closed today.</summary>
public sealed class DungeonsSpendCrystalsDialog : BaseDialog
{
    [FromLayout] Label m_DescriptionText = null!;
    [FromLayout] PriceButton m_PriceText = null!;

    /// <summary>The dungeon to open; null when an attempt is bought.</summary>
    DungeonInfo? m_Dungeon;

    static DungeonsManager Dungeons => DungeonsManager.Instance;
    static PlayerProfile Player => PlayerProfile.Instance;
    int Price => m_Dungeon is null ? Dungeons.GetBuyAttemptsPrice() : GameData.Instance.Dungeons.UnlockDungeonPrice;

    public void ShowBuyAttempt() => Show(null);

    public void ShowUnlockDungeon(DungeonInfo dungeonInfo) => Show(dungeonInfo);

    void Show(DungeonInfo? dungeon)
    {
        m_Dungeon = dungeon;
        Show();
        m_PriceText.Text = Localization.Get(dungeon is null ? "btn_buy" : "btn_unlock");
        ShowTerms();
    }

    void ShowTerms()
    {
        m_DescriptionText.Text = m_Dungeon is null ? Localization.Get("out_of_attempts_hard_mission") : DescribeUnlocking(m_Dungeon);
        m_PriceText.Show(Cost.Gems(Price));
    }

    /// <summary>Says that some attempts come with the dungeon, so that a player without any doesn't buy one first.</summary>
    static string DescribeUnlocking(DungeonInfo dungeon)
    {
        TimeSpan open = Helper.ParseGameTimer(GameData.Instance.Dungeons.ResetTimer!) - ServerTime.UtcNow;
        return Localization.Format("unlock_dungeon_description", Localization.Get(dungeon.Data?.Name ?? ""), UIHelper.TimeLeft(open))
            + $"\n{Localization.Format("unlock_dungeon_tries", DungeonsConfigData.BonusAttemptsOnUnlock)}";
    }

    /// <summary>
    /// Whether there is nothing to buy any more, because a new day has opened the dungeon
    /// or brought new attempts. If so, the player is told, and the dialog closes.
    /// </summary>
    bool IsNeedless()
    {
        int attempts = Dungeons.GetAvailableAttempts();
        if (m_Dungeon is null ? attempts <= 0 : !m_Dungeon.IsAvailable()) return false;
        if (m_Dungeon is null) Navigator.Current.Toast(Localization.Format("attempts_amount", attempts));
        else Navigator.Tell("dungeon_is_available_hint");
        Hide();
        return true;
    }

    protected internal override void Renew()
    {
        if (!IsNeedless()) ShowTerms();
    }

    void OnClickUnlock()
    {
        if (!m_PriceText.IsSeen || IsNeedless() || !Player.EnoughGems(Price, redirectToShopOnFail: true)) return;
        if (m_Dungeon is null) Dungeons.BuyAttempt();
        else if (Player.TrySpendGems(Price)) Dungeons.UnlockDungeon(m_Dungeon);
        Hide();
    }
}
