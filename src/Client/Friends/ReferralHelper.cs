namespace Tyrmoria.Client;

/// <summary>Invitations, and the welcome of a partner who sells the game.</summary>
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

    /// <summary>The game came from a partner who gives a chest to those who have begun.</summary>
    public static bool IsFromPartner { get; set; }

    public static bool IsHuaweiRewardPending() => IsFromPartner && PlayerProfile.Instance is { IsInited: true, IsHuaweiRewardClaimed: false } player
        && player.IsMissionCompleted(Constants.Mission6Id, MissionDifficulty.Normal);
}
