namespace Tyrmoria.Game;

/// <summary>The part for chests of the castle. A thawed chest is opened for free, any other one for crystals.</summary>
public sealed partial class LootboxContentDialog
{
    const float LineRoom = 36;

    [FromLayout] Countdown m_ThawText = null!;

    LootboxInfo? m_CastleChest;

    void ShowCastleChest(LootboxInfo chest)
    {
        if (chest.m_Data is not { } lootbox) return;
        ShowLootboxContent(lootbox);
        m_CastleChest = chest;
        ShowThawing(chest);
    }

    /// <summary>Called for any chest: when another one is ready, this one may begin to thaw.</summary>
    [Listens(typeof(LootboxInfo), nameof(LootboxInfo.OnStateChanged))]
    void OnCastleChestChanged(LootboxInfo _) => Renew();

    protected internal override void Renew()
    {
        if (m_CastleChest is { } chest) ShowThawing(chest);
    }

    void ShowThawing(LootboxInfo chest)
    {
        PlayerProfile.Instance.GoOnThawing();
        LootboxState state = chest.GetState();
        bool costs = state != LootboxState.Opened;
        MakeRoom(costs ? LineRoom : 0);
        if (state == LootboxState.Opening) m_Lootbox.SetOpening();
        else if (state == LootboxState.Opened) m_Lootbox.SetOpened();
        m_WaitingGroup.SetActive(!costs);
        m_ViewsProgress.Object.SetActive(false);
        m_ButtonBuy.Object.SetActive(costs);
        ((Widget)m_ThawText.Object).SetActive(costs);
        m_ButtonOpen.Style = ButtonStyle.Go;
        m_OpenText.Stop(Localization.Get("lootbox_open"));
        if (!costs) return;
        m_Buy = () => Hurry(chest);
        (m_ButtonBuy.Text, m_ButtonBuy.Style) = (Localization.Get("lootbox_open_now"), ButtonStyle.Pay);
        m_ButtonBuy.Show(Cost.Gems(chest.GetInstantOpenPrice()));
        if (state == LootboxState.Closed) m_ThawText.Stop(Localization.Get("lootbox_one_at_a_time"));
        else m_ThawText.Show(chest.GetTimeToOpen, over: () => ShowThawing(chest), left =>
        {
            m_ButtonBuy.Show(Cost.Gems(LootboxInfo.CalculateInstantOpenPrice(left)));
            return Localization.Format("lootbox_thawed_in", UIHelper.TimeLeft(left));
        });
    }

    void Hurry(LootboxInfo chest) =>
        SpendCrystalsDialog.Ask(() => Cost.Gems(chest.GetInstantOpenPrice()), Localization.Get(chest.m_Data?.Name ?? ""), () => OpenCastleChest(chest),
            deed: "lootbox_open_now");

    void OpenCastleChest(LootboxInfo chest)
    {
        if (UIManager.Instance?.GetDialog<LootboxOpenDialog>()?.TryShow(chest) == true) Hide();
    }

    void OnClickOpen()
    {
        if (m_AdChest is { } waiting) FreeChest.Open(waiting, this, opened: Hide);
        else if (m_CastleChest is { } chest) OpenCastleChest(chest);
    }

    void ForgetCastleChest()
    {
        m_CastleChest = null;
        ((Widget)m_ThawText.Object).SetActive(false);
        m_ThawText.Stop();
    }
}
