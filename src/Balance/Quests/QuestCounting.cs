using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>Where the steps of a player's quests are kept: the server's books, and the client's.</summary>
public interface IQuestBook
{
    int AccountLevel { get; }
    bool IsMissionWon(string? missionId);

    int GetSteps(QuestData quest, QuestVariantData variant);
    void SetSteps(QuestData quest, QuestVariantData variant, int steps);
}

/// <summary>What a deed adds to which quests. The one place that counts, for client and server.</summary>
public static class QuestCounting
{
    /// <summary>Main quests all count; of daily, weekly and monthly ones only the first with the goal.</summary>
    public static void Count(this IQuestBook book, Deed deed)
    {
        foreach ((QuestGoalMain goal, int value1, int value2) in deed.Main)
            foreach (MainQuestData quest in MainQuestsDataStorage.Instance.Records)
                if (quest.Goal == goal) Step(book, quest, value1, value2);

        if (deed.Daily != QuestGoalDaily.NoQuest) Step(book, DailyQuestsDataStorage.Instance.Records.FirstOrDefault(quest => quest.Goal == deed.Daily), 1, 0);

        if (deed.Repetitive.Goal == QuestGoalRepetitive.NoQuest) return;
        foreach (RepetitiveQuestType type in (RepetitiveQuestType[])[RepetitiveQuestType.Weekly, RepetitiveQuestType.Monthly])
            Step(book, RepetitiveQuestsDataStorage.Instance.Records.FirstOrDefault(quest => quest.QuestType == type && quest.Goal == deed.Repetitive.Goal), deed.Repetitive.Value, 0);
    }

    public static bool IsOpen(this IQuestBook book, QuestData quest) => book.AccountLevel >= quest.RequiredPlayerLevel && book.IsMissionWon(quest.MissionId);

    static void Step(IQuestBook book, QuestData? quest, int value1, int value2)
    {
        if (quest is null || !book.IsOpen(quest)) return;
        foreach (QuestVariantData variant in quest.Variants)
            if (variant.GoalValue1 == value1 && variant.GoalValue2 == value2 && book.GetSteps(quest, variant) is var steps && steps < variant.Steps)
                book.SetSteps(quest, variant, steps + 1);
    }
}
