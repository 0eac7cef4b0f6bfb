using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Client;
using Tyrmoria.Core;
using Tyrmoria.Engine;

namespace Tyrmoria.Game;

/// <summary>Somebody's place in a list of the Hall of Fame.</summary>
sealed class RatingItemInfo(JsonObject told, RatingDialog.TabType mode)
{
    public readonly RatingDialog.TabType Mode = mode;

    /// <summary>Below 0 without a place.</summary>
    public readonly int Rank = told.GetInt("rank", 0);
    public readonly string Name = told.Get<string>("name") ?? told.Get<string>("player_name") ?? "", GuildName = told.Get<string>("guild_name") ?? "", PlayerId = told.Get<string>("id") ?? "";
    public readonly string? AvatarId = told.Get<string>("avatar_id");
    public readonly int PvpRating = told.GetInt("rating", 0);
    public readonly int Value = told.GetInt(mode == RatingDialog.TabType.Xp ? "season_xp" : "rating", 0);
}

sealed class RatingItem : ListCell
{
    const int Medals = 3;

    [FromLayout] Card m_FrameBack = null!;
    [FromLayout] Widget m_RatingBack = null!;
    [FromLayout] Label m_RatingText = null!;
    [FromLayout] PvpAvatarItem m_PvpAvatar = null!;
    [FromLayout] Label m_UserName = null!;
    [FromLayout] Label m_GuildName = null!;
    [FromLayout] Icon m_ValueIcon = null!;
    [FromLayout] Label m_ValueText = null!;
    [FromLayout] BaseItemCell m_Reward = null!;

    RatingItemInfo m_ItemInfo = null!;

    static RatingData Rules => GameData.Instance.Rating;

    public void SetInfo(RatingItemInfo info)
    {
        m_ItemInfo = info;
        bool isXp = info.Mode == RatingDialog.TabType.Xp, isFirst = info.Rank is >= 1 and <= Medals;
        m_FrameBack.Look = isFirst ? CardLook.Ready : CardLook.Plain;
        m_RatingBack.SetActive(isFirst);
        m_RatingText.Text = info.Rank < 0 ? Localization.Get("not_available_short") : UIHelper.FormatLongNumber(info.Rank);
        m_PvpAvatar.Show(info.AvatarId, 0, info.PvpRating);
        m_UserName.Text = info.Name;
        m_GuildName.Text = info.GuildName;
        m_GuildName.SetActive(info.GuildName.Length > 0);
        m_ValueIcon.Drawing = isXp ? "i_star" : "i_cup";
        m_ValueText.Text = !isXp && info.PvpRating < 0 ? Localization.Get("player_qualified") : UIHelper.FormatLongNumber(info.Value);
        int reward = isXp ? Rules.GetXpRewards(info.Rank) : 0;
        m_Reward.Object.SetActive(reward > 0);
        if (reward > 0) m_Reward.SetupItemContent(null, Rules.RewardMaterial, reward);
    }

    void OnClickItem()
    {
        if (m_ItemInfo.PlayerId.Length > 0) UIManager.Instance?.GetDialog<ProfileCardDialog>()?.Show(m_ItemInfo.PlayerId);
    }
}
