using Tyrmoria.Core;

namespace Tyrmoria.Balance;

/// <summary>When quests of a week and a month begin anew.</summary>
public static class QuestTimers
{
    public const string Weekly = "weekly", Monthly = "monthly";

    public static IEnumerable<RepetitiveQuestData> Of(RepetitiveQuestType type) =>
        RepetitiveQuestsDataStorage.Instance.Records.Where(quest => quest.QuestType == type);
}
