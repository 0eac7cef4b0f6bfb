using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>Where the steps of a player's quests are kept: the server's books, and the client's.</summary>
public interface IQuestBook
{
    int AccountLevel { get; }
    bool IsMissionWon(string? missionId);

    /// <summary>It was still closed when the day began.</summary>
    bool IsNewToday(QuestData quest);

    int GetSteps(QuestData quest, QuestVariantData variant);
    void SetSteps(QuestData quest, QuestVariantData variant, int steps);

    bool IsClaimed(QuestData quest, QuestVariantData variant);
    void SetClaimed(QuestData quest, QuestVariantData variant);

    /// <summary>Nothing is done, nothing claimed.</summary>
    void Restart(QuestData quest);
}

/// <summary>What a deed adds to which quests, and what follows from a claim. The one place that counts, for client and server.</summary>
public static class QuestCounting
{
    /// <summary>Main quests all count; of daily, weekly and monthly ones only the first with the goal.</summary>
    public static void Count(this IQuestBook book, Deed deed)
    {
        foreach ((QuestGoalMain goal, int value1, int value2) in deed.Main)
            foreach (MainQuestData quest in MainQuestsDataStorage.Instance.Records)
                if (quest.Goal == goal) Step(book, quest, value1, value2);

        // Also before it opens: heroes had been called that very day, and the quest that came in the evening said "0/1".
        if (deed.Daily != QuestGoalDaily.NoQuest)
            Step(book, DailyQuestsDataStorage.Instance.Records.FirstOrDefault(quest => quest.Goal == deed.Daily), 1, 0, isEarly: true);

        if (deed.Repetitive.Goal == QuestGoalRepetitive.NoQuest) return;
        foreach (RepetitiveQuestType type in (RepetitiveQuestType[])[RepetitiveQuestType.Weekly, RepetitiveQuestType.Monthly])
            Step(book, RepetitiveQuestsDataStorage.Instance.Records.FirstOrDefault(quest => quest.QuestType == type && quest.Goal == deed.Repetitive.Goal),
                deed.Repetitive.Value, 0);
    }

    public static bool IsOpen(this IQuestBook book, QuestData quest) => book.AccountLevel >= quest.RequiredPlayerLevel && book.IsMissionWon(quest.MissionId);

    /// <summary>The variant that is worked on, or waits to be claimed; none when all of the quest is done.</summary>
    public static QuestVariantData? Current(this IQuestBook book, QuestData quest) => quest.Variants.Find(variant => !book.IsClaimed(quest, variant));

    /// <summary>The current variant can be claimed.</summary>
    public static bool IsReady(this IQuestBook book, QuestData quest) =>
        book.IsOpen(quest) && book.Current(quest) is { } variant && book.GetSteps(quest, variant) >= variant.Steps;

    /// <summary>The current variant is claimed: the last one of a day counts as a deed, the last one of a week or month begins them all anew.</summary>
    public static void Claim(this IQuestBook book, QuestData quest)
    {
        if (book.Current(quest) is not { } variant) return;
        book.SetClaimed(quest, variant);
        if (quest is DailyQuestData { Goal: QuestGoalDaily.CompleteAllDailyQuests }) book.Count(Deed.DayClaimed);
        else if (quest is DailyQuestData)
        {
            // What has opened since the morning is a gift: nobody is farther from the end of his day because he won a mission.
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
    /// The time of these quests is over. Whatever could be claimed is, as if the player had pressed, and goes to him by letter; then all begin anew.
    /// </summary>
    public static List<QuestVariantData> End(this IQuestBook book, IReadOnlyCollection<QuestData> quests)
    {
        List<QuestVariantData> earned = [];
        int most = quests.Sum(static quest => quest.Variants.Count);
        // The last claim of a day earns one more.
        while (earned.Count < most && quests.FirstOrDefault(quest => book.IsReady(quest)) is { } ready)
        {
            earned.Add(book.Current(ready)!);
            book.Claim(ready);
        }
        foreach (QuestData quest in quests) book.Restart(quest);
        return earned;
    }

    /// <param name="isEarly">counts for a closed quest as well</param>
    static void Step(IQuestBook book, QuestData? quest, int value1, int value2, bool isEarly = false)
    {
        if (quest is null || (!isEarly && !book.IsOpen(quest))) return;
        foreach (QuestVariantData variant in quest.Variants)
            if (variant.GoalValue1 == value1 && variant.GoalValue2 == value2 && !book.IsClaimed(quest, variant)
                && book.GetSteps(quest, variant) is var steps && steps < variant.Steps)
                book.SetSteps(quest, variant, steps + 1);
    }
}
