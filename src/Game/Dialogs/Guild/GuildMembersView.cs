namespace Tyrmoria.Game;

/// <summary>The tabs of the list of members. Each shows something else about them.</summary>
public enum GuildMembersView { Online = 0, Rank = 1, Keys = 2, Manage = 3, Officers = 4 }

static class GuildMembersOrder
{
    /// <summary>Members who are equal are sorted by id, so that their order never changes. The leader isn't listed among possible officers.</summary>
    public static List<GuildMemberInfo> Sort(this GuildMembersView mode, IEnumerable<GuildMemberInfo> members) =>
        [.. Ordered(mode, members).ThenBy(static member => member.m_Id, StringComparer.Ordinal)];

    static IOrderedEnumerable<GuildMemberInfo> Ordered(GuildMembersView mode, IEnumerable<GuildMemberInfo> members) => mode switch
    {
        GuildMembersView.Rank => members.OrderByDescending(static member => member.m_Rank).ThenByDescending(static member => member.m_Level),
        GuildMembersView.Keys => members.OrderByDescending(static member => member.m_TotalChestKeys),
        GuildMembersView.Manage => members.OrderBy(static member => member.m_LastOnline),
        GuildMembersView.Officers => members.Where(static member => member.GuildRole != GuildRole.Owner)
            .OrderByDescending(static member => member.GuildRole == GuildRole.Officer).ThenByDescending(static member => member.m_Level),
        _ => members.OrderByDescending(static member => member.m_IsOnline).ThenByDescending(static member => member.m_LastOnline),
    };
}
