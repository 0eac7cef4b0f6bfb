namespace Tyrmoria.Core;

/// <summary>Who a letter is from.</summary>
public enum MailType { Unknown = -1, System, Report, User }

/// <summary>What a letter of the game itself is about.</summary>
public enum MailboxMailType
{
    Unknown = -1, EpisodeRewardNormal, ScoutReward, PvpSeasonReward, PvpDailyReward, EpisodeRewardHard, GuildEntryRequest,
    GuildEntryAccept, GuildEntryDecline, DungeonReward, BossReward, GuildChest, GameUpdate, RatingXpReward, SiegeReward,
    TechSupport, MonthlyReward, MaintenanceStart, MaintenanceEnd, HeroWeekend, DonatorGratitude, ReferralReward, WelcomeBonus, QuestReward
}
