namespace Tyrmoria.Core;

/// <summary>The reminders for a player who is using another window. The numbers are part of the stored settings' keys.</summary>
public enum LocalNotificationTypes { PvPSeasonCompleted, WorldBossAppears, LoginQuestReward, WorldBossEnd, SiegeEnd, MailExpire, Count }
