namespace Tyrmoria.Client;

/// <summary>A letter of the game itself. It is written here, in the player's language; the server only says which one it is and what it is about.</summary>
public sealed class SystemMailInfo : MailInfo
{
    readonly MailboxData m_Record;
    string? m_MissedTitleKey, m_MissedTextKey;

    public SystemMailInfo(JsonObject json, MailboxData record) : base(json)
    {
        m_Record = record;
        m_MetaData = json.Get<JsonObject>("meta");
        Author = Localization.Get("system_mail_author");
        if (m_SystemType == MailboxMailType.GuildEntryRequest) Author = Meta("player_name") ?? "";
        Title = CreateTitle();
        Body = CreateBody();
    }

    public override MailType MailType => MailType.System;
    public override bool HasWords => m_Record.HasWords;
    public override bool StaysToBeRead => m_Record.StaysToBeRead(IsRead);
    public MailboxMailType m_SystemType => m_Record.MailType;

    /// <summary>What the letter is about; each kind knows its own keys.</summary>
    public JsonObject? m_MetaData { get; }

    string RecordTitle => Localization.Get(m_Record.Title ?? "");
    string RecordText => Localization.Get(m_Record.Text ?? "");

    /// <summary>Also shown when the gifts are claimed and a star keeps the letter.</summary>
    public override string Reason => Body.Length > 0 || (!ContainsReward() && !IsOnlyForGifts) ? ""
        : m_SystemType == MailboxMailType.ScoutReward && Meta("player_name") is { } winner ? Localization.Format("mail_scout_reward_by", winner)
        : Meta("fights") is { } fights ? Localization.Format(m_Record.Text ?? "", fights, Meta("held")) : RecordText;

    bool IsOnlyForGifts => m_SystemType is not (MailboxMailType.GuildEntryRequest or MailboxMailType.TechSupport or MailboxMailType.HeroWeekend);

    string? Meta(string key) => m_MetaData?[key]?.ToString() is { Length: > 0 } text ? text : null;

    string CreateTitle() => m_SystemType switch
    {
        MailboxMailType.EpisodeRewardNormal or MailboxMailType.EpisodeRewardHard or MailboxMailType.SiegeReward =>
            About(EpisodesDataStorage.Instance.GetById(Meta("episode_id"))?.Name),
        MailboxMailType.ScoutReward => About(ScoutMissionsDataStorage.Instance.GetById(Meta("mission_id"))?.Name),
        MailboxMailType.BossReward => About(WorldBossMissionsDataStorage.Instance.GetById(Meta("reference_id"))?.Name),
        MailboxMailType.PvpSeasonReward or MailboxMailType.PvpDailyReward when m_MetaData is not null =>
            Titled(Meta("player_name") ?? Localization.Get(Meta("name") ?? "")),
        MailboxMailType.PvpSeasonReward or MailboxMailType.PvpDailyReward => m_Record.Title ?? "",
        MailboxMailType.GuildEntryRequest or MailboxMailType.GuildEntryAccept or MailboxMailType.GuildEntryDecline =>
            Meta("guild_name") is { } guild ? Titled(Helper.GetGuildName(guild)) : m_Record.Title ?? "",
        MailboxMailType.GuildChest => Meta("guild_chest") is { } chest ? Titled(ChestName(chest)) : m_Record.Title ?? "",
        MailboxMailType.TechSupport => Fetch(Meta("title") ?? m_Record.Title, out m_MissedTitleKey),
        MailboxMailType.HeroWeekend =>
            Meta("title") is { } title && Localization.Get(title) is { Length: > 0 } own ? own : IsWeekendComplete ? "" : RecordTitle,
        MailboxMailType.ReferralReward => Meta("title") is { } title ? Localization.Get(title) : "",
        _ => RecordTitle,
    };

    /// <summary>Without a name, the title is the bare term.</summary>
    string About(string? name) => name is null ? m_Record.Title ?? "" : Titled(Localization.Get(name));

    string Titled(string name) => Localization.Format(m_Record.Title ?? "", name);

    static string ChestName(string chest) =>
        LootboxesDataStorage.Instance.GetById(GuildChestsDataStorage.Instance.GetById(chest)?.LootboxId) is { Name: { } name } ? Localization.Get(name) : "";

    string CreateBody() => m_SystemType switch
    {
        MailboxMailType.GuildEntryAccept or MailboxMailType.GuildEntryDecline or MailboxMailType.MaintenanceEnd or MailboxMailType.ReferralReward => RecordText,
        MailboxMailType.GameUpdate => Meta("version") is { } version ? Localization.Get($"mail_update_{version}_text") : RecordText,
        MailboxMailType.TechSupport => Fetch(Meta("text") ?? m_Record.Text, out m_MissedTextKey),
        MailboxMailType.MaintenanceStart => Localization.Format(m_Record.Text ?? "", LocalTime("from"), LocalTime("to")),
        MailboxMailType.HeroWeekend => WeekendText(),
        _ => "",
    };

    string LocalTime(string key) => m_MetaData?.GetTime(key, ServerTime.UtcNow).ToLocalTime().ToString(Localization.Habits) ?? "";

    /// <summary>The weekend has a complete text of its own, which names no heroes: then title and text of the record aren't used.</summary>
    bool IsWeekendComplete => Meta("text") is { } text && (Localization.Get(text).Length == 0 || m_MetaData!["heroes"] is not JsonArray);

    string WeekendText()
    {
        if (Meta("text") is not { } term) return RecordText;
        if (IsWeekendComplete) return Localization.Get(term);
        object[] heroes =
            [.. m_MetaData!["heroes"]!.AsArray().Select(static id => (object)Localization.Get(UnitsDataStorage.Instance.GetById(id?.ToString())?.Name ?? ""))];
        return Localization.Format(term, heroes) is { Length: > 0 } text ? text : RecordText;
    }

    /// <summary>Answers of the support are written after the game was released, so their texts may have to be downloaded.</summary>
    static string Fetch(string? term, out string? missed)
    {
        missed = Localization.TryGet(term, out string text) ? null : term;
        return text;
    }

    public override void UpdateLocalization()
    {
        if (m_MissedTitleKey is not null) Title = Fetch(m_MissedTitleKey, out m_MissedTitleKey);
        if (m_MissedTextKey is not null) Body = Fetch(m_MissedTextKey, out m_MissedTextKey);
    }
}
