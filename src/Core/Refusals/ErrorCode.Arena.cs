namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int ArenaClosed = 2500;
    /// <summary>The last season is over, and the next one hasn't begun.</summary>
    public const int ArenaPause = 2501;
    public const int NoSuchOpponent = 2521;
    public const int ArenaFightTooLate = 2534;

    public const int UnknownFight = 2541;
    public const int NobodyWatched = 2542;
    public const int FightOfOtherVersion = 2543;

    public const int AlreadyRevenged = 2544;
    /// <summary>The player who has attacked can't be found any more.</summary>
    public const int AttackerGone = 2488;
    /// <summary>Other codes against a revenge, for which the client shows the same text. Our server sends none of them.</summary>
    public static readonly int[] NoRevenge = [2545, 2546];
}
