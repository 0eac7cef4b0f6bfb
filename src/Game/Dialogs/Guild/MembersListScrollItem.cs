using System.Globalization;

namespace Tyrmoria.Game;

/// <summary>A member of a guild as a row, with the values that belong to the chosen tab.</summary>
public sealed class MembersListScrollItem : ListCell
{
    [FromLayout] Card m_FrameBack = null!;
    [FromLayout] PvpAvatarItem m_Avatar = null!;
    [FromLayout] Label m_MemberName = null!;
    [FromLayout] Label m_RoleText = null!;
    [FromLayout] Label m_SortField = null!;
    [FromLayout] Widget m_RankGroup = null!;
    [FromLayout] Label m_RankText = null!;
    [FromLayout] Widget m_KeysGroup = null!;
    [FromLayout] Label m_TotalKeys = null!;
    [FromLayout] Label m_CurrentKeys = null!;
    [FromLayout] Widget m_FireMemberButton = null!;
    [FromLayout] Widget m_PlaceOfficerButton = null!;
    [FromLayout] Widget m_DismissOfficerButton = null!;

    GuildMemberInfo m_Info = null!;

    static PlayerProfile Player => PlayerProfile.Instance;

    public void SetInfo(GuildMemberInfo userInfo, GuildMembersView sortMode)
    {
        m_Info = userInfo;
        m_FrameBack.Look = userInfo.m_Id == Player.ProfileId ? CardLook.Ready : CardLook.Plain;
        m_Avatar.Show(userInfo.m_Avatar, userInfo.m_Level, userInfo.m_Rank);
        m_MemberName.Text = userInfo.m_Name ?? "";
        m_RoleText.Text = userInfo.GuildRole switch
        {
            GuildRole.Member => Localization.Get("guild_role_member"),
            GuildRole.Owner => Localization.Get("guild_role_owner"),
            GuildRole.Officer => Localization.Get("guild_role_officer"),
            _ => "",
        };
        bool isRanked = sortMode == GuildMembersView.Rank && userInfo.m_Rank >= 0;
        m_RankGroup.SetActive(isRanked);
        m_RankText.Text = UIHelper.FormatLongNumber(userInfo.m_Rank);
        m_KeysGroup.SetActive(sortMode == GuildMembersView.Keys);
        m_TotalKeys.Text = UIHelper.FormatLongNumber(userInfo.m_TotalChestKeys);
        m_CurrentKeys.Text = UIHelper.FormatLongNumber(userInfo.m_CurrentChestKeys);
        m_SortField.SetActive(!isRanked && sortMode != GuildMembersView.Keys);
        if (sortMode == GuildMembersView.Rank) (m_SortField.Text, m_SortField.Tone) = (Localization.Get("player_qualified"), "soft");
        else m_SortField.ShowLastSeen(userInfo.m_IsOnline, userInfo.m_LastOnline);
        bool mayExclude = userInfo.m_Id != Player.ProfileId && Player.GuildRole.MayExclude(userInfo.GuildRole);
        m_FireMemberButton.SetActive(sortMode == GuildMembersView.Manage && mayExclude);
        m_PlaceOfficerButton.SetActive(sortMode == GuildMembersView.Officers && userInfo.GuildRole != GuildRole.Officer);
        m_DismissOfficerButton.SetActive(sortMode == GuildMembersView.Officers && userInfo.GuildRole == GuildRole.Officer);
    }

    GuildMembersDialog? Dialog => Object.GetInParents<GuildMembersDialog>();

    void OnClickItem()
    {
        if (m_Info.m_Id is { Length: > 0 } id) UIManager.Instance?.GetDialog<ProfileCardDialog>()?.Show(id);
    }

    void OnClickFire() => Dialog?.Exclude(m_Info);
    void OnPlaceOfficer() => Dialog?.PlaceOfficer(m_Info);
    void OnDismissOfficer() => Dialog?.DismissOfficer(m_Info);
}
