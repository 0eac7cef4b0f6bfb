using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>When weekly and monthly quests restart.</summary>
public static class QuestTimers
{
    public const string Weekly = "weekly", Monthly = "monthly";

    public static IEnumerable<RepetitiveQuestData> Of(RepetitiveQuestType type) =>
        RepetitiveQuestsDataStorage.Instance.Records.Where(quest => quest.QuestType == type);

    /// <summary>How many days of the first week or month were over when the player began the game; 0 if that week or month has ended.</summary>
    public static int DaysBefore(RepetitiveQuestType type, DateTime came, DateTime now)
    {
        bool isWeek = type == RepetitiveQuestType.Weekly;
        DateTime end = Helper.ParseGameTimer(isWeek ? Weekly : Monthly, came);
        return end <= now ? 0 : (int)(came - (isWeek ? end.AddDays(-7) : end.AddMonths(-1))).TotalDays;
    }
}
