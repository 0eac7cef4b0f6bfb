using System.Collections;

namespace Tyrmoria.Game;

/// <summary>
/// Opens a chest card by card: it bursts, throws out one thing after the other, and in the end all of them lie side by side. The
/// rewards are booked as soon as they are known; only the counters of gold and crystals wait until the player has seen the cards.
/// </summary>
public sealed partial class LootboxOpenDialog : BaseDialog
{
    /// <summary>Timeout in seconds: if the animation of the opening chest hasn't ended by then, the cards follow anyway.</summary>
    const float LongestUnboxing = 4;

    [FromLayout] LootboxAnimator m_Lootbox = null!;
    [FromLayout] LootboxCard m_Card = null!;
    [FromLayout] Counter m_Counter = null!;
    [FromLayout] Widget m_TapHint = null!;
    [FromLayout] Widget m_ButtonSkip = null!;

    /// <summary>The cards still to come; null until the contents are known.</summary>
    Queue<LootboxContentItemInfo>? m_Content;
    readonly List<UnitInfo> m_NewHeroes = [];
    readonly List<LootboxContentItemInfo> m_Received = [];
    Routine? m_Opening, m_CardShowing;

    /// <summary>Called when the player has seen the card on the screen.</summary>
    Action? m_CardAction;

    /// <summary>Number of the present opening. A reply for an earlier one is ignored.</summary>
    int m_Openings;

    /// <param name="reward">the contents of the chest, which are booked already</param>
    public void Show(string? lootboxId, PaymentResult reward)
    {
        Show();
        Prepare(lootboxId);
        Fill(reward);
    }

    /// <summary>Opens a chest of the castle. If it hasn't thawed yet, the rest of the time costs crystals.</summary>
    /// <returns>false if the player has too few crystals; a notice says so</returns>
    public bool TryShow(LootboxInfo chest)
    {
        if (!PlayerProfile.Instance.EnoughGems(chest.GetInstantOpenPrice(), redirectToShopOnFail: true)) return false;
        Show();
        Prepare(chest.m_Data?.Id);
        int opening = m_Openings;
        bool isOpened = PlayerProfile.Instance.TryOpenLootbox(chest, content =>
        {
            if (opening == m_Openings) Fill(content);
        });
        if (!isOpened) Hide();
        return isOpened;
    }

    /// <summary>Claims the chest that is attached to a letter, and opens it.</summary>
    /// <param name="claimed">called when the letter has been claimed, with the rewards, which are booked already</param>
    public void Show(MailInfo letter, Action<PaymentResult>? claimed = null)
    {
        Show();
        Prepare(letter.m_RewardLootboxId);
        int opening = m_Openings;
        MailManager.Instance.Claim(letter, reward =>
        {
            if (opening == m_Openings) Fill(reward);
            claimed?.Invoke(reward);
        }, () =>
        {
            if (opening == m_Openings) Hide();
            Navigator.Tell("mail_collect_error");
        });
    }

    /// <summary>Removes the cards of the chest that was shown before. The player keeps its contents.</summary>
    protected override void OnShow()
    {
        base.OnShow();
        Forget();
    }

    void Prepare(string? lootboxId)
    {
        if (LootboxesDataStorage.Instance.GetById(lootboxId) is { } lootbox) m_Lootbox.Show(lootbox);
        m_Lootbox.Object.SetActive(true);
        m_Lootbox.SetUnboxing();
        m_Opening = StartRoutine(Open());
    }

    void Fill(PaymentResult reward)
    {
        List<LootboxContentItemInfo> cards = reward.GetAll();
        if (cards.Count == 0)
        {
            Hide();
            return;
        }
        Helper.LootboxItemsSort(cards, isRareFirst: false);
        m_NewHeroes.AddRange(reward.m_NewHeroes);
        m_Received.AddRange(cards);
        ResourcesHUD? hud = UIManager.Instance?.ResourcesHud;
        hud?.Expect(HudResourceType.Gold, reward.Gold);
        hud?.Expect(HudResourceType.Crystals, reward.Crystals);
        BuildSummary(cards);
        m_Content = new(cards);
    }

    IEnumerator Open()
    {
        yield return null;
        double latest = GameTime.RealtimeSinceStartup + LongestUnboxing;
        while (!m_Lootbox.IsFinishedUnboxingAnim() && GameTime.RealtimeSinceStartup < latest)
        {
            if (m_Content is not null && !m_Counter.ActiveSelf) ShowControls();
            yield return null;
        }
        if (m_Content is null)
        {
            ShowLoadingIndicator();
            yield return Wait.Until(() => m_Content is not null);
            HideLoadingIndicator();
        }
        ShowControls();
        m_Opening = null;
        TryShowNextContentItem();
    }

    void ShowControls()
    {
        UpdateCounter(m_Content!.Count);
        m_TapHint.SetActive(true);
        m_ButtonSkip.SetActive(true);
    }

    void UpdateCounter(int left)
    {
        m_Counter.SetActive(left > 0);
        m_Counter.Text = $"{left}";
    }

    void OnClick()
    {
        if (IsSummaryShown)
        {
            if (m_Look.IsOver || m_Look.Lasted >= LongestLook) Hide();
        }
        else if (m_Opening is null) TryShowNextContentItem();
        else if (m_Lootbox.IsFinishedUnboxingAnim()) LeaveIfNothingComes();
        else m_Lootbox.SetUnboxingAnimationFinished();
    }

    /// <summary>The player may leave before the reply arrives, and gets the contents all the same.</summary>
    void LeaveIfNothingComes()
    {
        if (m_Content is null) Hide();
    }

    protected internal override void OnClickAndroidBackButton()
    {
        if (IsSummaryShown) Hide();
        else SkipCardAnimations();
    }

    protected override void OnHide()
    {
        base.OnHide();
        UnitData? called = SoulCall.FindCalled(m_Received);
        Forget();
        SoulCall.OpenPageOf(called);
    }

    void Forget()
    {
        m_Openings++;
        StopAllRoutines();
        m_Opening = m_CardShowing = null;
        m_Content = null;
        m_CardAction = null;
        m_NewHeroes.Clear();
        m_Received.Clear();
        UIManager.Instance?.ResourcesHud?.Settle();
        m_Lootbox.Object.SetActive(false);
        m_Card.Object.SetActive(false);
        foreach (Widget part in (ReadOnlySpan<Widget>)[m_Counter, m_TapHint, m_ButtonSkip]) part.SetActive(false);
        HideSummary();
    }
}
