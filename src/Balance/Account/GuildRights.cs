using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>What a member may do in the guild.</summary>
public static class GuildRights
{
    extension(GuildRole role)
    {
        /// <summary>True for the leader and the officers.</summary>
        public bool MayManage => role is GuildRole.Owner or GuildRole.Officer;

        /// <summary>A member can exclude only members with a lower role.</summary>
        public bool MayExclude(GuildRole other) => role == GuildRole.Owner ? other != GuildRole.Owner : role == GuildRole.Officer && other == GuildRole.Member;
    }
}
