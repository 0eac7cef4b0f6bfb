using System.Text.Json.Nodes;

namespace Tyrmoria.Game;

/// <summary>The place of a player or a guild in a list.</summary>
sealed class RatingItemInfo(JsonObject told, RatingDialog.TabType mode)
{
    public readonly RatingDialog.TabType Mode = mode;

    /// <summary>Below 0 without a place.</summary>
    public int Rank { get; private init; } = told.GetInt("rank", 0);
    public readonly string Name = told.ContainsKey("guild_id") ? Helper.GetGuildName(told.Get<string>("name"))
            : told.Get<string>("name") ?? told.Get<string>("player_name") ?? "",
        GuildName = Helper.GetGuildName(told.Get<string>("guild_name")), PlayerId = told.Get<string>("id") ?? "";

    /// <summary>Empty except in lists of guilds.</summary>
    public readonly string GuildId = told.Get<string>("guild_id") ?? "";
    public readonly string? AvatarId = told.Get<string>("avatar_id");

    /// <summary>Whether this player is simulated by the server.</summary>
    public readonly bool IsNeighbour = told.GetBool("is_neighbour", false);
    public readonly int PvpRating = told.GetInt("rating", 0);
    public readonly int Value = told.GetInt(mode switch { RatingDialog.TabType.Xp => "season_xp", RatingDialog.TabType.Boss => "stage", _ => "rating" }, 0);

    /// <summary>The member's share of the damage to a boss, in percent; null in all other lists.</summary>
    public float? Share { get; private init; }

    public static List<RatingItemInfo> ReadLeaders(JsonObject reply, RatingDialog.TabType mode)
    {
        List<RatingItemInfo> rows = [];
        reply.ReadEach("leaders", told => rows.Add(new RatingItemInfo(told, mode)));
        return [.. rows.OrderBy(static row => row.Rank < 0).ThenBy(static row => row.Rank)];
    }

    /// <summary>The member with the most damage first. Shares that look equal after rounding are sorted by id, so that their order never changes.</summary>
    public static List<RatingItemInfo> ReadShares(JsonObject stage)
    {
        List<(string Id, float Share, JsonObject Told)> shares = [];
        stage.ReadEach("players", told => shares.Add((told.Get<string>("id") ?? "", told.GetFloat("progress"), told)));
        return [.. shares.OrderByDescending(static one => MathF.Round(one.Share, 1)).ThenBy(static one => one.Id, StringComparer.Ordinal)
            .Select(static (one, i) => new RatingItemInfo(one.Told, RatingDialog.TabType.PvP) { Rank = i + 1, Share = one.Share })];
    }
}

sealed class RatingItem : ListCell
{
    const int Medals = 3;

    [FromLayout] Card m_FrameBack = null!;
    [FromLayout] Widget m_RatingBack = null!;
    [FromLayout] Label m_RatingText = null!;
    [FromLayout] PvpAvatarItem m_PvpAvatar = null!;
    [FromLayout] Icon m_GuildAvatar = null!;
    [FromLayout] Label m_UserName = null!;
    [FromLayout] Label m_GuildName = null!;
    [FromLayout] Label m_StageText = null!;
    [FromLayout] Icon m_ValueIcon = null!;
    [FromLayout] Label m_ValueText = null!;
    [FromLayout] Widget m_RewardPlace = null!;
    [FromLayout] BaseItemCell m_Reward = null!;

    RatingItemInfo m_ItemInfo = null!;

    static RatingData Rules => GameData.Instance.Rating;

    public void SetInfo(RatingItemInfo info)
    {
        m_ItemInfo = info;
        bool isXp = info.Mode == RatingDialog.TabType.Xp, isGuild = info.Mode == RatingDialog.TabType.Boss, isFirst = info.Rank is >= 1 and <= Medals;
        // The player's own row is gold, as in every list. The first three places have a star.
        m_FrameBack.Look = info.PlayerId.Length > 0 && info.PlayerId == PlayerProfile.Instance.ProfileId
            || info.GuildId.Length > 0 && info.GuildId == PlayerProfile.Instance.GuildId ? CardLook.Ready : CardLook.Plain;
        m_RatingBack.SetActive(isFirst);
        m_RatingText.Text = info.Rank < 0 ? Localization.Get("not_available_short") : UIHelper.FormatLongNumber(info.Rank);
        m_PvpAvatar.Object.SetActive(!isGuild);
        m_GuildAvatar.SetActive(isGuild);
        if (isGuild) m_GuildAvatar.ShowEmblem(info.AvatarId);
        else m_PvpAvatar.Show(info.AvatarId, 0, info.PvpRating);
        m_UserName.Text = info.Name;
        m_GuildName.Text = info.GuildName;
        m_GuildName.SetActive(info.GuildName.Length > 0);
        m_StageText.SetActive(isGuild || info.Share is not null);
        m_StageText.Text = Localization.Get(isGuild ? "world_boss_max_level" : "damage_percents");
        m_ValueIcon.Drawing = isGuild ? "i_mode_boss" : info.Share is not null ? "i_sword" : isXp ? "i_star" : "i_cup";
        m_ValueText.Text = ValueOf(info);
        int reward = isXp ? Rules.GetXpRewards(info.Rank) : 0;
        // Without a reward the place stays empty, so that the numbers of all rows are aligned.
        m_RewardPlace.SetActive(isXp);
        m_Reward.Object.SetActive(reward > 0);
        if (reward > 0) m_Reward.SetupItemContent(null, Rules.RewardMaterial, reward);
    }

    static string ValueOf(RatingItemInfo info) => info.Share is { } share ? BossLook.Share(share)
        : info is { Mode: RatingDialog.TabType.PvP, PvpRating: < 0 } ? Localization.Get("player_qualified") : UIHelper.FormatLongNumber(info.Value);

    void OnClickItem()
    {
        if (m_ItemInfo.PlayerId.Length > 0) UIManager.Instance?.GetDialog<ProfileCardDialog>()?.Show(m_ItemInfo.PlayerId);
        else if (m_ItemInfo.GuildId.Length > 0 && m_ItemInfo.GuildId != PlayerProfile.Instance.GuildId)
            UIManager.Instance?.GetDialog<GuildViewDialog>()?.ShowGuild(m_ItemInfo.GuildId);
    }
}
