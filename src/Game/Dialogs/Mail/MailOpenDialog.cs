using System.Numerics;

namespace Tyrmoria.Game;

/// <summary>One letter, which unfolds out of its envelope, with arrows to the next and the previous one.</summary>
public sealed partial class MailOpenDialog : BaseDialog
{
    const float UnfoldSeconds = 0.4f, Folded = 0.34f;
    static readonly Length s_WithGifts = 212, s_Empty = 92;

    [FromLayout] Label m_Author = null!;
    [FromLayout] Label m_MailTitle = null!;
    [FromLayout] Label m_MailboxCounter = null!;
    [FromLayout] Label m_DateTimeText = null!;
    [FromLayout] Label m_ReasonText = null!;
    [FromLayout] Label m_BodyText = null!;
    [FromLayout] Icon m_SideImage = null!;
    [FromLayout] PlayerAvatar m_AvatarIcon = null!;
    [FromLayout] Paper m_Paper = null!;
    [FromLayout] Envelope m_Envelope = null!;
    [FromLayout] Widget m_Seal = null!;
    [FromLayout] ScrollView m_TextPanel = null!;
    [FromLayout] Widget m_RequestPanel = null!;
    [FromLayout] Label[] m_EntryInfoTexts = null!;
    [FromLayout] MailOpenRewardPanel m_RewardPanel = null!;
    [FromLayout] RoundButton m_ButtonNext = null!;
    [FromLayout] RoundButton m_ButtonPrev = null!;
    [FromLayout] Widget m_ButtonDelete = null!;
    [FromLayout] Widget m_ButtonAccept = null!;
    [FromLayout] Widget m_ButtonDecline = null!;
    [FromLayout] Widget m_ButtonClaim = null!;
    [FromLayout] Widget m_GoesToo = null!;

    List<MailInfo> m_MailInfos = [];
    int m_MailItemIndex;

    MailInfo Letter => m_MailInfos[m_MailItemIndex];

    protected override void InitDialog()
    {
        base.InitDialog();
        // No markup, because another player's name may stand there.
        m_Author.Markup = false;
        m_Paper.Pivot = new Vector2(0.5f, 1);
    }

    public void Show(List<MailInfo> letters, int index)
    {
        (m_MailInfos, m_MailItemIndex) = (letters, index);
        Show();
        TakeOut();
    }

    void OnClickNextMail() => Turn(1);
    void OnClickPrevMail() => Turn(-1);

    void Turn(int step)
    {
        if (m_MailItemIndex + step < 0 || m_MailItemIndex + step >= m_MailInfos.Count) return;
        m_MailItemIndex += step;
        TakeOut();
    }

    /// <summary>The sheet unfolds out of its envelope.</summary>
    void TakeOut()
    {
        UpdateView();
        SoundController.Instance?.PlaySound("Sounds/UI/letter_open");
        float unfolded = 0;
        m_Paper.Scale = new Vector2(1, Folded);
        Tweens.To(UnfoldSeconds, () => unfolded, value => m_Paper.Scale = new Vector2(1, Folded + (1 - Folded) * (unfolded = value)), 1)
            .WithEase(Ease.OutBack).InRealTime().OwnedBy(m_Paper);
        m_Seal.Scale = new Vector2(1.5f);
        m_Seal.ScaleTo(1, UnfoldSeconds).WithEase(Ease.OutBack).InRealTime().OwnedBy(m_Seal);
    }

    [Listens(typeof(MailManager), nameof(MailManager.OnMailLocalizationUpdated))]
    void UpdateView()
    {
        MailInfo letter = Letter;
        letter.MarkAsRead();
        (m_Author.Text, m_MailTitle.Text, m_DateTimeText.Text) = (letter.Author, letter.Title, letter.DateTimeToString());
        m_MailboxCounter.Text = $"{m_MailItemIndex + 1}/{m_MailInfos.Count}";
        m_ButtonPrev.Interactable = m_MailItemIndex > 0;
        m_ButtonNext.Interactable = m_MailItemIndex < m_MailInfos.Count - 1;

        SystemMailInfo? system = letter as SystemMailInfo;
        bool hasReward = letter.ContainsReward(), isRequest = !hasReward && system?.m_SystemType == MailboxMailType.GuildEntryRequest;
        m_SideImage.Drawing = system?.m_SystemType == MailboxMailType.BossReward && BossOf(system) is { } boss ? boss : "i_home";
        m_TextPanel.SetActive(!isRequest && letter.Body.Length > 0);
        m_ReasonText.SetActive(letter.Reason.Length > 0);
        m_ReasonText.Text = letter.Reason;
        m_BodyText.Text = letter.Body;
        m_TextPanel.ScrollPosition = 0;
        m_RequestPanel.SetActive(isRequest);
        if (isRequest) ShowApplicant(system!.m_MetaData);
        m_Envelope.Height = hasReward ? s_WithGifts : s_Empty;
        m_RewardPanel.Object.SetActive(hasReward);
        if (hasReward) m_RewardPanel.SetInfo(letter);
        m_ButtonClaim.SetActive(hasReward);
        m_GoesToo.SetActive(!letter.m_IsSaved && !letter.HasWords);
        m_ButtonAccept.SetActive(isRequest);
        m_ButtonDecline.SetActive(isRequest);
        m_ButtonDelete.SetActive(!hasReward && !isRequest);
    }

    static string? BossOf(SystemMailInfo letter) =>
        WorldBossMissionsDataStorage.Instance.GetById(letter.m_MetaData?["reference_id"]?.ToString()) is { } mission
            ? ResourcesHelper.GetSprite(DynamicObjectsDataStorage.Instance.GetById(mission.DynamicObjectId)?.GetIconPath()) : null;

    void ShowApplicant(System.Text.Json.Nodes.JsonObject? told)
    {
        m_AvatarIcon.Object.SetActive(told is not null);
        m_AvatarIcon.Show(told?["avatar_id"]?.ToString());
        (string Term, string Key)[] facts =
        [
            ("guild_entry_player_level", "level"), ("guild_entry_player_rank", "rank"), ("guild_entry_player_heroes", "heroes_owned")
        ];
        for (int i = 0; i < facts.Length; i++)
            m_EntryInfoTexts[i].Text = told is null ? "" : told.GetInt(facts[i].Key, 0) is >= 0 and var number
                ? $"{Localization.Get(facts[i].Term)} {UIHelper.FormatLongNumber(number)}" : Localization.Get("player_qualified");
    }

    /// <summary>Links in letters lead to web pages.</summary>
    void OnClickText()
    {
        if (m_BodyText.LinkAt(Interface.ToUnits(InputState.PointerPosition)) is { } link) PlatformPlugins.OpenUrl(link);
    }

    void OnClickDelete() => Delete(sendRequest: true);

    void Delete(bool sendRequest)
    {
        MailManager.Instance.DeleteMail(Letter, sendRequest);
        MailManager.Instance.UpdateNextMailExpireTime();
        Hide();
    }

    void OnClickClaim()
    {
        MailInfo letter = Letter;
        // Read before the claim: a letter that stays in the mailbox loses its chest.
        string? chest = letter.m_RewardLootboxId;
        Waiting.Hold();
        MailManager.Instance.Claim(letter, reward =>
        {
            Waiting.End();
            Hide();
            UIManager.Instance?.GetDialog<RewardDialog>()?.Show(reward, RewardSource.Mail, chest);
        }, () =>
        {
            Waiting.End();
            Hide();
            Navigator.Tell("mail_collect_error");
        });
    }

    void OnClickAccept() => Answer(GameRequest.GuildEntryAccept, "guild_player_accepted", error => error switch
    {
        ErrorCode.GuestInGuild => "player_in_guild_hint",
        ErrorCode.NoRoomForGuest => "guild_full_error",
        ErrorCode.MayNotAccept => "guild_no_permissions",
        _ => null,
    });

    void OnClickDecline() =>
        Answer(GameRequest.GuildEntryDecline, "guild_player_declined", error => error == ErrorCode.MayNotDecline ? "guild_no_permissions" : null);

    /// <param name="refusal">returns the text key for an error code of the server; null for an error that has nothing to do with guilds</param>
    void Answer(Action<string, NetworkRequest.CallbackResponseJson, NetworkRequest.ErrorHandler> send, string answered, Func<int, string?> refusal)
    {
        Waiting.Hold();
        send(Letter.Id, reply =>
        {
            Waiting.End();
            Delete(sendRequest: false);
            Navigator.Tell(reply.GetBool("is_gone", false) ? "player_in_guild_hint" : answered);
        }, error =>
        {
            if (refusal(error.m_ServerErrorCode) is not { } words) return false;
            Waiting.End();
            Navigator.Tell(words);
            // This request can't be answered any more, so the player may delete the letter.
            m_ButtonAccept.SetActive(false);
            m_ButtonDecline.SetActive(false);
            m_ButtonDelete.SetActive(true);
            if (error.m_ServerErrorCode == ErrorCode.GuestInGuild) Delete(sendRequest: false);
            return true;
        });
    }
}
