using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>Stores a player's progress in the quests. Client and server each have their own implementation.</summary>
public interface IQuestBook
{
    int AccountLevel { get; }
    bool IsMissionWon(string? missionId);

    /// <summary>Whether the quest was still closed when the day began.</summary>
    bool IsNewToday(QuestData quest);

    int GetSteps(QuestData quest, QuestVariantData variant);
    void SetSteps(QuestData quest, QuestVariantData variant, int steps);

    bool IsClaimed(QuestData quest, QuestVariantData variant);
    void SetClaimed(QuestData quest, QuestVariantData variant);

    /// <summary>Resets the steps and claims of the quest.</summary>
    void Restart(QuestData quest);
}

/// <summary>Counts deeds for the quests and handles claims. Client and server both use this class, so that they never differ.</summary>
public static class QuestCounting
{
    /// <summary>Every main quest with the goal counts. Of the daily, weekly and monthly quests only the first one with the goal counts.</summary>
    public static void Count(this IQuestBook book, Deed deed)
    {
        foreach ((QuestGoalMain goal, int value1, int value2) in deed.Main)
            foreach (MainQuestData quest in MainQuestsDataStorage.Instance.Records)
                if (quest.Goal == goal) Step(book, quest, value1, value2);

        // Deeds count also before a daily quest opens. Otherwise a quest that opens in
        // the evening would say "0/1" although the player has done the deed that day.
        if (deed.Daily != QuestGoalDaily.NoQuest)
            Step(book, DailyQuestsDataStorage.Instance.Records.FirstOrDefault(quest => quest.Goal == deed.Daily), 1, 0, isEarly: true);

        if (deed.Repetitive.Goal == QuestGoalRepetitive.NoQuest) return;
        foreach (RepetitiveQuestType type in (RepetitiveQuestType[])[RepetitiveQuestType.Weekly, RepetitiveQuestType.Monthly])
            Step(book, RepetitiveQuestsDataStorage.Instance.Records.FirstOrDefault(quest => quest.QuestType == type && quest.Goal == deed.Repetitive.Goal),
                deed.Repetitive.Value, 0);
    }

    public static bool IsOpen(this IQuestBook book, QuestData quest) => book.AccountLevel >= quest.RequiredPlayerLevel && book.IsMissionWon(quest.MissionId);

    /// <summary>The variant that the player is working on or can claim; null if all of them are claimed.</summary>
    public static QuestVariantData? Current(this IQuestBook book, QuestData quest) => quest.Variants.Find(variant => !book.IsClaimed(quest, variant));

    /// <summary>Whether the current variant can be claimed.</summary>
    public static bool IsReady(this IQuestBook book, QuestData quest) =>
        book.IsOpen(quest) && book.Current(quest) is { } variant && book.GetSteps(quest, variant) >= variant.Steps;

    /// <summary>Claims the current variant. The last claim of a day counts as a deed; the last one of a week or month restarts its quests.</summary>
    public static void Claim(this IQuestBook book, QuestData quest)
    {
        if (book.Current(quest) is not { } variant) return;
        book.SetClaimed(quest, variant);
        if (quest is DailyQuestData { Goal: QuestGoalDaily.CompleteAllDailyQuests }) book.Count(Deed.DayClaimed);
        else if (quest is DailyQuestData)
        {
            // Quests that have opened today don't count for finishing the day. Otherwise a player who wins a mission would be farther from the day's reward.
            if (!DailyQuestsDataStorage.Instance.Records.Any(other => other.Goal != QuestGoalDaily.CompleteAllDailyQuests
                && book.IsOpen(other) && !book.IsNewToday(other) && book.Current(other) is not null))
                book.Count(Deed.AllDailyQuestsClaimed);
        }
        else if (quest is RepetitiveQuestData { QuestType: var type })
        {
            RepetitiveQuestData[] round = [.. RepetitiveQuestsDataStorage.Instance.Records.Where(other => other.QuestType == type)];
            if (round.All(other => book.Current(other) is null)) Array.ForEach(round, book.Restart);
        }
    }

    /// <summary>
    /// Ends the period of these quests. Every variant that is ready is claimed for the player, so that its reward can come by letter. Then all quests restart.
    /// </summary>
    public static List<QuestVariantData> End(this IQuestBook book, IReadOnlyCollection<QuestData> quests)
    {
        List<QuestVariantData> earned = [];
        int most = quests.Sum(static quest => quest.Variants.Count);
        // Claiming the last quest of a day makes another one ready, so each step searches all quests again.
        while (earned.Count < most && quests.FirstOrDefault(quest => book.IsReady(quest)) is { } ready)
        {
            earned.Add(book.Current(ready)!);
            book.Claim(ready);
        }
        foreach (QuestData quest in quests) book.Restart(quest);
        return earned;
    }

    /// <param name="isEarly">whether a closed quest counts the deed as well</param>
    static void Step(IQuestBook book, QuestData? quest, int value1, int value2, bool isEarly = false)
    {
        if (quest is null || (!isEarly && !book.IsOpen(quest))) return;
        foreach (QuestVariantData variant in quest.Variants)
            if (variant.GoalValue1 == value1 && variant.GoalValue2 == value2 && !book.IsClaimed(quest, variant)
                && book.GetSteps(quest, variant) is var steps && steps < variant.Steps)
                book.SetSteps(quest, variant, steps + 1);
    }
}
