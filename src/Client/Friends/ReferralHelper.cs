namespace Tyrmoria.Client;

/// <summary>Invitations to the game, and the gift for players who have got the game from a partner.</summary>
public static class ReferralHelper
{
    public static IReferralService? Service
    {
        get;
        set
        {
            field = value;
            ServerConfig.HasReferrals = value is not null;
        }
    }

    /// <summary>The game came from a partner, who gives a chest to players that have completed the first missions.</summary>
    public static bool IsFromPartner { get; set; }

    public static bool IsHuaweiRewardPending() => IsFromPartner && PlayerProfile.Instance is { IsInited: true, IsHuaweiRewardClaimed: false } player
        && player.IsMissionCompleted(Constants.Mission6Id, MissionDifficulty.Normal);
}
