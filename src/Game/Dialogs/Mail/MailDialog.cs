namespace Tyrmoria.Game;

/// <summary>The mailbox: a row for each letter, and what can be done with several of them at once.</summary>
[ScreenName("Mail")]
public sealed partial class MailDialog : BaseDialog
{
    const string Chat = "ChatHttp";

    [FromLayout] MailToolsPanel m_ToolsPanel = null!;
    [FromLayout] Widget m_NoMailInfoContainer = null!;
    [FromLayout] Widget m_ClaimAllButtonPanel = null!;
    [FromLayout] Widget m_ReadAll = null!;
    [FromLayout] Widget m_ButtonChat = null!;
    [FromLayout] RecyclingList m_Scroller = null!;

    bool m_IsWaiting;

    /// <summary>
    /// Sequence numbers of the oldest letter that was loaded since the mailbox was opened, and of
    /// the one before which older letters were requested last: the same request isn't sent twice.
    /// </summary>
    long m_Oldest, m_AskedBefore;

    /// <summary>The day on which the shown letters were loaded. Each day may bring new ones.</summary>
    DateTime m_Day;

    static MailManager Mail => MailManager.Instance;

    /// <summary>The letters shown, in the order of the list.</summary>
    public List<MailInfo> ScrollData { get; private set; } = [];

    protected override void OnShow()
    {
        base.OnShow();
        ScrollData = [];
        m_Scroller.ClearCells();
        ShowTools();
        m_ClaimAllButtonPanel.SetActive(false);
        BeginAnew();
    }

    /// <summary>Loads the letters anew on a new day, but not while the player reads one or has selected some.</summary>
    protected internal override void Renew()
    {
        bool isBusy = UIManager.Instance?.GetTopDialog() != this || ScrollData.Exists(static letter => letter.IsSelected);
        if (m_Day != ServerTime.UtcNow.Date && !isBusy) BeginAnew();
    }

    void BeginAnew()
    {
        m_Day = ServerTime.UtcNow.Date;
        m_Oldest = m_AskedBefore = long.MaxValue;
        m_NoMailInfoContainer.SetActive(false);
        UpdateMail(-1);
    }

    /// <param name="lastSeq">sequence number of the oldest known letter, to load those before it; -1 loads the mailbox anew</param>
    void UpdateMail(long lastSeq)
    {
        m_IsWaiting = true;
        Waiting.Load(ScrollData.Count == 0 ? m_Scroller : null);
        Mail.TryUpdateMail(lastSeq);
    }

    [Listens(typeof(MailManager), nameof(MailManager.OnMailUpdated))]
    void InitView()
    {
        if (m_IsWaiting) Waiting.End();
        m_IsWaiting = false;
        RefreshScroll();
    }

    [Listens(typeof(MailManager), nameof(MailManager.OnMailDeleted))]
    void RefreshScroll()
    {
        if (!IsShown() || m_IsWaiting) return;
        ScrollData = [.. Mail.GetMailContent().Values];
        if (ScrollData.Count > 0) m_Oldest = Math.Min(m_Oldest, ScrollData[^1].m_Seq);
        m_NoMailInfoContainer.SetActive(ScrollData.Count == 0 && !HasOlder);
        m_ClaimAllButtonPanel.SetActive(ScrollData.Exists(static letter => letter.ContainsReward()));
        ShowTools();
        float position = m_Scroller.ScrollPosition;
        m_Scroller.Show<MailItem, MailInfo>(ScrollData, static (row, letter) => row.SetInfo(letter));
        m_Scroller.ScrollPosition = position;
    }

    bool HasOlder => m_Oldest != m_AskedBefore && ScrollData.Count < Mail.TotalCounter;

    /// <summary>
    /// Loads older letters when the end of the list is visible: the player has scrolled there, or so many letters are gone that the rest fits into the view.
    /// </summary>
    protected override void Update()
    {
        if (m_IsWaiting || IsLocked() || !HasOlder || m_Scroller.ScrollPosition < m_Scroller.Farthest) return;
        m_AskedBefore = m_Oldest;
        UpdateMail(m_Oldest);
    }

    public void OnClickScrollItem(MailItem item)
    {
        DeselectScrollItems();
        UIManager.Instance?.GetDialog<MailOpenDialog>()?.Show(ScrollData, item.DataIndex);
    }

    public void DeselectScrollItems()
    {
        foreach (MailInfo letter in ScrollData.Where(static letter => letter.IsSelected)) letter.DeselectMail();
    }

    void OnClickToChat()
    {
        Hide();
        Navigator.Current.Open(Chat);
    }

    void OnClickClaimAll()
    {
        Waiting.Hold();
        m_ClaimAllButtonPanel.SetActive(false);
        Mail.ClaimAll(reward =>
        {
            Waiting.End();
            RefreshScroll();
            // All rewards may have expired.
            if (reward.GetAll().Count == 0) Navigator.Tell("mail_collect_error");
            else UIManager.Instance?.GetDialog<RewardDialog>()?.Show(reward, RewardSource.Mail);
        });
    }

    /// <summary>Below the list are the buttons for the selected letters, or else those for all letters.</summary>
    void ShowTools()
    {
        m_ToolsPanel.Show(ScrollData);
        // There is no room for it beside the buttons for selected letters.
        m_ButtonChat.SetActive(!m_ToolsPanel.Object.ActiveSelf && Navigator.Current.CanOpen(Chat));
        m_ReadAll.SetActive(!m_ToolsPanel.Object.ActiveSelf && ScrollData.Exists(static letter => !letter.IsRead));
    }

    void OnClickReadAll() => Mail.MarkAsRead(ScrollData);

    [Listens(typeof(MailInfo), nameof(MailInfo.OnMailSelected))]
    [Listens(typeof(MailInfo), nameof(MailInfo.OnMailRead))]
    void OnMailChanged(MailInfo letter)
    {
        ShowTools();
        RefreshRows();
    }

    [Listens(typeof(MailManager), nameof(MailManager.OnMailLocalizationUpdated))]
    void RefreshRows() => m_Scroller.RefreshCells();
}

/// <summary>Appears below the list while letters are chosen.</summary>
public sealed class MailToolsPanel : Behaviour
{
    [FromLayout] Label m_Chosen = null!;

    MailDialog Dialog => Object.GetInParents<MailDialog>()!;

    public void Show(List<MailInfo> letters)
    {
        int chosen = letters.Count(static letter => letter.IsSelected);
        Object.SetActive(chosen > 0);
        m_Chosen.Text = Localization.Format("mail_chosen", chosen);
    }

    void OnClickCancel() => Dialog.DeselectScrollItems();

    void OnClickMarkAsRead()
    {
        MailManager.Instance.MarkAsRead(Dialog.ScrollData.Where(static letter => letter.IsSelected));
        Dialog.DeselectScrollItems();
    }
}
