using System.Collections;

namespace Tyrmoria.Game;

/// <summary>
/// Opens a chest card by card: it bursts, throws out one thing after the other, and in the end all of them lie side by side. The player
/// has everything as soon as it is known; only the counters leave out what hasn't been seen.
/// </summary>
public sealed partial class LootboxOpenDialog : BaseDialog
{
    /// <summary>A chest that never opens is passed over.</summary>
    const float LongestUnboxing = 4;

    [FromLayout] LootboxAnimator m_Lootbox = null!;
    [FromLayout] LootboxCard m_Card = null!;
    [FromLayout] Counter m_Counter = null!;
    [FromLayout] Widget m_TapHint = null!;
    [FromLayout] Widget m_ButtonSkip = null!;

    /// <summary>The cards still to come; none while nobody knows what is in the chest.</summary>
    Queue<LootboxContentItemInfo>? m_Content;
    readonly List<UnitInfo> m_NewHeroes = [];
    readonly List<LootboxContentItemInfo> m_Received = [];
    Routine? m_Opening, m_CardShowing;

    /// <summary>What has been seen when the card on the screen has.</summary>
    Action? m_CardAction;

    /// <summary>Tells answers for this chest from those for one that was closed.</summary>
    int m_Openings;

    /// <param name="reward">what was in it, booked already</param>
    public void Show(string? lootboxId, PaymentResult reward)
    {
        Show();
        Prepare(lootboxId);
        Fill(reward);
    }

    /// <summary>One that stands in the castle. What is left of its time costs crystals.</summary>
    /// <returns>false when the player has too few of them: he was told so</returns>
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

    /// <summary>Asks for the chest that lies in a letter.</summary>
    /// <param name="claimed">the letter is dealt with; gets what is booked already</param>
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

    /// <summary>Whatever was on the screen is replaced: its cards, not what the player has got.</summary>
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
            if (m_Look.IsOver) Hide();
        }
        else if (m_Opening is null) TryShowNextContentItem();
        else if (m_Lootbox.IsFinishedUnboxingAnim()) LeaveIfNothingComes();
        else m_Lootbox.SetUnboxingAnimationFinished();
    }

    /// <summary>Nobody has to wait for an answer: what it brings will be his all the same.</summary>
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
