namespace Tyrmoria.Core;

partial class ErrorCode
{
    /// <summary>Nobody defends the place.</summary>
    public const int NoSuchSiege = 2901;
    /// <summary>Other codes for a place that stays closed, for which the client shows the same text. Our server sends none of them.</summary>
    public static readonly int[] NoPlaceToSiege = [2003, 2902];
    public const int SiegeWithoutGuild = 2903;
    /// <summary>The fight was begun in a siege that is over, or for a guild that the player has left.</summary>
    public const int SiegeFightTooLate = 2906;
    public const int MayNotBesiege = 2907;
    public const int NoSiegeSeason = 2910;
    public const int NoSiegeNow = 2911;
    public const int SiegeIsOver = 2912;
    public const int TooManySieges = 11468;
    /// <summary>The player has joined the guild during the siege.</summary>
    public const int TooNewForSiege = 20060;
}
