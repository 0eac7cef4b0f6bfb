namespace Tyrmoria.Core;

partial class ErrorCode
{
    public const int BossWithoutGuild = 2771;
    /// <summary>Like <see cref="BossWithoutGuild"/>, for the request that the game sends at its start.</summary>
    public const int NoGuildForBosses = 20000;
    /// <summary>The player looks at a boss that has left.</summary>
    public const int NoSuchBoss = 2780;
    /// <summary>The player wants to fight a boss that has left.</summary>
    public const int BossGone = 2781;
    public const int BossBeaten = 2783;
    public const int BossTaken = 2784;
    public const int BossFightTooLate = 2792;
    public const int NoBossRatings = 2799;
}
