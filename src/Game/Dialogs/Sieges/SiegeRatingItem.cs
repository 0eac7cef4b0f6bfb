/*
 * Fills one row of a siege rating, for guilds and members alike. SetInfo sets every part anew, as
 * a row may have shown another entry before, and keeps the entry for OnClickItem, which opens the
 * matching profile.
 */
using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>A row in the rating of a siege: a guild, or a member of the player's guild.</summary>
public sealed class SiegeRatingItem : ListCell
{
    const int Medals = 3;

    [FromLayout] Card m_FrameBack = null!;
    [FromLayout] Icon m_RatingBack = null!;
    [FromLayout] Label m_RatingText = null!;
    [FromLayout] PvpAvatarItem m_Avatar = null!;
    [FromLayout] Icon m_Emblem = null!;
    [FromLayout] Label m_NameText = null!;
    [FromLayout] Label m_DamageValueText = null!;

    SiegeRatingInfo m_Info = null!;

    /// <param name="place">from 0</param>
    public void SetInfo(SiegeRatingInfo info, int place)
    {
        m_Info = info;
        // Only one guild can win. Among members three have a medal.
        bool isFirst = place < (info.IsGuild ? 1 : Medals);
        m_FrameBack.Look = (info.IsGuild ? info.GuildId == PlayerProfile.Instance.GuildId : info.PlayerId == PlayerProfile.Instance.ProfileId)
            ? CardLook.Ready : CardLook.Plain;
        // Place 2 still gets this backing among members, since 2 < 3, but not among guilds, where
        // only place 0 does.
        m_RatingBack.SetActive(isFirst);
        m_RatingText.Text = (place + 1).ToString(CultureInfo.InvariantCulture);
        m_Avatar.Object.SetActive(!info.IsGuild);
        m_Emblem.SetActive(info.IsGuild);
        if (info.IsGuild) m_Emblem.ShowEmblem(info.GuildAvatar);
        else m_Avatar.Show(info.AvatarId, 0, info.Rating);
        m_NameText.Text = info.Name;
        m_DamageValueText.Text = UIHelper.FormatLongNumber(info.Damage);
    }

    void OnClickItem()
    {
        // A member's row leads to the player's card. A guild's row leads to the guild, except for
        // the player's own, where a click does nothing.
        if (m_Info.PlayerId.Length > 0) UIManager.Instance?.GetDialog<ProfileCardDialog>()?.Show(m_Info.PlayerId);
        else if (m_Info.IsGuild && m_Info.GuildId != PlayerProfile.Instance.GuildId)
            UIManager.Instance?.GetDialog<GuildViewDialog>()?.ShowGuild(m_Info.GuildId);
    }
}
