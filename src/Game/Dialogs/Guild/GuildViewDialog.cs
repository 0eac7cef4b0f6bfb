namespace Tyrmoria.Game;

/// <summary>The page of a guild. Other players can join it here, and its members find everything that they share.</summary>
[ScreenName("GuildView")]
public sealed partial class GuildViewDialog : GuildDialog
{
    [FromLayout] Widget m_Content = null!;
    [FromLayout] Widget m_Closed = null!;
    [FromLayout] Icon m_Emblem = null!;
    [FromLayout] Icon m_Flag = null!;
    [FromLayout] Label m_CountryName = null!;
    [FromLayout] Label m_GuildName = null!;
    [FromLayout] Label m_Motto = null!;
    [FromLayout] Label m_LeaderName = null!;
    [FromLayout] Label m_MembersCount = null!;
    [FromLayout] Label m_RequiredLevel = null!;
    [FromLayout] Label m_PrivacyText = null!;
    [FromLayout] Label m_LocalTime = null!;
    [FromLayout] Label m_TotalPower = null!;
    [FromLayout] Widget m_GiftGroup = null!;
    [FromLayout] Icon m_GiftIcon = null!;
    [FromLayout] Label m_GiftName = null!;
    [FromLayout] CustomProgress m_GiftProgress = null!;
    [FromLayout] Widget m_Greeting = null!;
    [FromLayout] Label m_GreetingTitle = null!;
    [FromLayout] Label m_GuildLevel = null!;
    [FromLayout] Icon m_CoinIcon = null!;
    [FromLayout] CustomProgress m_CoinProgress = null!;
    [FromLayout] Widget m_LeaveButton = null!;
    [FromLayout] Button m_JoinButton = null!;
    [FromLayout] Widget m_NoEntry = null!;
    [FromLayout] Widget m_SettingsButton = null!;
    [FromLayout] Widget m_EventsButton = null!;
    [FromLayout] TimedRedPoint m_EventsNotification = null!;

    GuildInfo? m_Info;

    /// <summary>Number of keys up to which the bar of the guild's chest has been filled on the screen.</summary>
    int m_ShownKeys;

    /// <summary>The player's present role in this guild; None in any other guild.</summary>
    GuildRole Role => Player.IsInGuild() && m_Info?.Id == Player.GuildId ? Player.GuildRole : GuildRole.None;

    /// <param name="what">the id of a guild; null for the player's own</param>
    protected internal override void Open(object? what) => ShowGuild(what as string);

    public void ShowPlayerGuild() => ShowGuild(null);

    /// <summary>Shows a guild; null stands for the player's own. If there is none, the list of guilds opens instead.</summary>
    public void ShowGuild(string? guildId)
    {
        guildId ??= Player.GuildId;
        if (string.IsNullOrEmpty(guildId))
        {
            UIManager.Instance?.ShowDialog(typeof(GuildChooseDialog));
            return;
        }
        Show();
        m_ShownKeys = 0;
        m_Greeting.SetActive(false);
        m_Content.SetActive(true);
        m_Closed.SetActive(false);
        Player.TryPostHeroesPower();
        Load(guildId, m_Content);
    }

    /// <summary>Loads the guild again after its members have changed.</summary>
    public void Reload()
    {
        if (IsShown() && m_Info?.Id is { } id) Load(id);
    }

    /// <summary>Updates the buttons: the player may be able to join now, or no longer, and the tasks that a mark points to may be done.</summary>
    protected internal override void Renew()
    {
        if (m_Content.ActiveSelf && m_Info is { } guild) ShowButtons(guild);
    }

    protected internal override void AskAgain()
    {
        if (m_Content.ActiveSelf && m_Info?.Id is { } id) Ask(id, static () => { });
    }

    /// <param name="view">hidden until the reply arrives, because nothing of this guild has been loaded yet</param>
    void Load(string guildId, Widget? view = null)
    {
        Waiting.Hold(view);
        Ask(guildId, Waiting.End);
    }

    void Ask(string guildId, Action answered) => GameRequest.GuildGetInfo(guildId, reply =>
    {
        if (GuildManager.HearExclusion(reply, Hide))
        {
            // Nothing has filled the page, or only the guild that the player has lost.
            m_Content.SetActive(false);
            answered();
            return;
        }
        m_Info = GuildManager.ReadGuild(reply);
        if (GuildManager.Instance.HearEntry(reply, m_Info)) Greet();
        if (Player.IsInGuild() && reply.ContainsKey("own_role")) Player.SetGuildRole((GuildRole)reply.GetInt("own_role"));
        Fill(m_Info);
        answered();
    }, error =>
    {
        if (!Refusals((ErrorCode.NoSuchGuild, "unavailable_general", null))(error)) return false;
        // The guild may have been closed while its page was open.
        m_Content.SetActive(false);
        m_Closed.SetActive(true);
        return true;
    });

    void Fill(GuildInfo guild)
    {
        m_Emblem.ShowEmblem(guild.AvatarId);
        m_Flag.ShowCountry(m_CountryName, guild.CountryId);
        m_GuildName.Text = guild.Name ?? "";
        FillRules(guild);
        UIHelper.LongTextOutput(m_LeaderName, guild.LeaderName ?? "");
        m_MembersCount.Text = $"{guild.MembersCount}/{Rules.MaxMembers}";
        m_TotalPower.Text = UIHelper.FormatPower(guild.TotalPower);
        ShowGift(guild);
        ShowLevel(guild);
        ShowButtons(guild);
    }

    /// <summary>Shows those values that the leader can change.</summary>
    void FillRules(GuildInfo guild)
    {
        m_LocalTime.Text = ServerTime.UtcNow.AddHours(guild.TimeZone).ToString("t", Localization.Habits);
        m_Motto.Text = GuildLook.MottoOf(guild);
        m_RequiredLevel.Text = Localization.Format("guild_from_level", guild.RequiredLevel);
        m_PrivacyText.ShowPrivacy(guild.Privacy);
    }

    void ShowGift(GuildInfo guild)
    {
        GuildChestsData? chest = GuildChestsDataStorage.Instance.GetById(guild.ChestId);
        LootboxData? lootbox = LootboxOf(chest);
        m_GiftGroup.SetActive(lootbox is not null && !m_Greeting.ActiveSelf);
        if (lootbox is null) return;
        m_GiftIcon.Drawing = ResourcesHelper.GetSprite(lootbox.GetIconPath());
        m_GiftName.Text = Localization.Get(lootbox.Name ?? "");
        // The bar goes on from the number of keys that it shows already. Otherwise it would start empty and without its number at each update, twice a minute.
        int needed = chest!.Keys, start = m_ShownKeys <= guild.Keys ? m_ShownKeys : 0;
        m_ShownKeys = guild.Keys;
        if (needed > 0 && guild.Keys > start)
            m_GiftProgress.SetProgressAnimated(start, guild.Keys, needed, (float)(guild.Keys - start) / needed, CustomProgress.TextViewModeAnimated.ShowOnEnd);
        else m_GiftProgress.SetProgress(needed > 0 ? guild.Keys : 0, Math.Max(needed, 1), showText: true);
        m_GiftProgress.SetValueText(Localization.Format("gift_points", needed > 0 ? $"{guild.Keys}/{needed}" : "0/0"));
    }

    static LootboxData? LootboxOf(GuildChestsData? chest) => LootboxesDataStorage.Instance.GetById(chest?.LootboxId);

    void ShowLevel(GuildInfo guild)
    {
        m_GuildLevel.Text = Localization.Format("player_level", guild.GuildLevel);
        m_CoinIcon.Drawing = ResourcesHelper.GetSprite(MaterialsDataStorage.Instance.GuildLevelCoin?.GetIconPath());
        if (guild.IsMaxLevel())
        {
            m_CoinProgress.SetMaxState(showText: true);
            m_CoinProgress.SetValueText(Localization.Get("guild_max_lvl"));
        }
        else m_CoinProgress.SetProgress(guild.GuildLevelCoins, Rules.GetCoinsToLevelUpAmount(guild.GuildLevel), showText: true);
    }

    void ShowButtons(GuildInfo guild)
    {
        m_LeaveButton.SetActive(Role != GuildRole.None);
        m_SettingsButton.SetActive(Role == GuildRole.Owner);
        m_EventsButton.SetActive(Role != GuildRole.None);
        SetNotification();
        m_JoinButton.SetActive(!Player.IsInGuild() && guild.Privacy != GuildPrivacyType.Private);
        m_NoEntry.SetActive(!Player.IsInGuild() && guild.Privacy == GuildPrivacyType.Private);
        m_JoinButton.Text = Localization.Get(IsAsked(guild) ? "application_guild_btn" : "join_guild_btn");
        m_JoinButton.Style = IsAsked(guild) && GuildManager.Instance.HasAsked(guild) ? ButtonStyle.Asleep : ButtonStyle.Go;
    }

    /// <summary>Whether the player has to apply, because the guild isn't open to everybody or is full.</summary>
    static bool IsAsked(GuildInfo guild) => guild.Privacy != GuildPrivacyType.Open || guild.IsFull;

    /// <summary>Shows a mark as long as something can be done for the guild, or with it.</summary>
    void SetNotification() => m_EventsNotification.Show(GuildEventsDialog.GetExpiredTimer());

    void OnClickEvents() => UIManager.Instance?.GetDialog<GuildEventsDialog>()?.Show(GuildEventsDialog.MostUrgent);

    [Listens(typeof(GuildInfo), nameof(GuildInfo.OnGuildSettingsUpdated))]
    void OnSettingsUpdated(GuildInfo guild)
    {
        if (m_Info is null || guild.Id != m_Info.Id) return;
        m_Info = guild;
        FillRules(guild);
        // The price of the next change depends on the present number of members, so the guild is loaded again.
        AskAgain();
    }

    void OnMembersClick()
    {
        if (m_Info?.Id is { } id) UIManager.Instance?.GetDialog<GuildMembersDialog>()?.Show(id);
    }

    void OnGuildListClick()
    {
        Hide();
        UIManager.Instance?.ShowDialog(typeof(GuildChooseDialog));
    }

    void OnClickGuildSettings()
    {
        if (Role == GuildRole.Owner && m_Info is not null) UIManager.Instance?.GetDialog<GuildSettingsDialog>()?.Show(m_Info);
    }

    void OnClickGuildChest()
    {
        if (LootboxOf(GuildChestsDataStorage.Instance.GetById(m_Info?.ChestId)) is { } lootbox) Navigator.Current.Open("LootboxContent", lootbox);
    }

    void OnClickInfo() => ShowHelp();
}
