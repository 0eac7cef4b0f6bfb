namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int NoSuchGuild = 20001;
    public const int NotInGuild = 2731;

    // Refusals to found a guild or to change its rules.
    public const int GuildNameTaken = 2710;
    public const int WrongGuildName = 2715;
    public const int WrongMotto = 2716;
    public const int FounderInGuild = 2718;
    public const int FounderHasToWait = 10076;
    public const int WrongNewMotto = 2754;

    // Refusals to join a guild.
    public const int GuildFull = 2723;
    public const int GuildPrivate = 2724;
    /// <summary>The player has left another guild too recently. The refusal says when the player may join.</summary>
    public const int GuestHasToWait = 11084;

    // Refusals to ask for entry.
    public const int EntryInGuild = 2802;
    public const int EntryFull = 2803;
    public const int EntryNotAsked = 2804;
    public const int EntryPending = 2805;

    // Refusals to answer somebody who has asked for entry.
    public const int MayNotAccept = 2812;
    public const int NoRoomForGuest = 2813;
    public const int GuestInGuild = 2814;
    public const int MayNotDecline = 2822;

    // Refusals to appoint or exclude a member.
    public const int MayNotAppoint = 2745;
    public const int NoSuchMember = 2746;
    public const int AlreadyOfficer = 2747;
    public const int NoMemberToDismiss = 2748;
    public const int NoOfficer = 2749;
    public const int MayNotExclude = 2831;
    public const int NobodyToExclude = 2832;
    public const int ExcludeHigher = 2834;
}
