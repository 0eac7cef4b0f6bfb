namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int ScoutWithoutGuild = 2409;
    /// <summary>As <see cref="ScoutWithoutGuild"/>, when players ask what their own scouts have found.</summary>
    public const int NoGuildForScouts = 20110;
    public const int NoScouts = 2415;
    public const int NoFinds = 2416;
    /// <summary>The player looks at a find whose enemies are beaten already.</summary>
    public const int FindCompleted = 2436;
    /// <summary>Like <see cref="FindCompleted"/>, but the find was deleted since.</summary>
    public const int FindForgotten = 20096;
    /// <summary>The player wants to fight at a find whose enemies are beaten already, or to share it.</summary>
    public const int FindBeaten = 2419;
    public const int FindGone = 2421;
    public const int FindTaken = 2424;
    public const int FindTooOld = 2425;
    public const int FindFightTooLate = 2428;
}
