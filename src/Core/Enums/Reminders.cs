namespace Tyrmoria.Core;

/// <summary>What a player in another window may be reminded of. The numbers are part of the stored settings' keys.</summary>
public enum LocalNotificationTypes { PvPSeasonCompleted, WorldBossAppears, LoginQuestReward, WorldBossEnd, SiegeEnd, MailExpire, Count }
