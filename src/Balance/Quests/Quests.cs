/*
 * Defines the records and storages of the daily, main and repetitive quest tables. A storage
 * creates a record for each table row and calls its Init, which reads its own fields and then
 * passes the row on to QuestData. That result is returned unchanged, because the storage keeps a
 * record only when Init returns true.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

public sealed class DailyQuestData : QuestData
{
    public QuestGoalDaily Goal { get; private set; }

    public override bool Init(JsonElement json)
    {
        Goal = json.RequiredNumber<QuestGoalDaily>("goal");
        return base.Init(json);
    }
}

public sealed class MainQuestData : QuestData
{
    public QuestGoalMain Goal { get; private set; }

    public override bool Init(JsonElement json)
    {
        Goal = json.RequiredNumber<QuestGoalMain>("goal");
        return base.Init(json);
    }
}

/// <summary>A quest of a week or of a month.</summary>
public sealed class RepetitiveQuestData : QuestData
{
    public RepetitiveQuestType QuestType { get; private set; }
    public QuestGoalRepetitive Goal { get; private set; }

    public override bool Init(JsonElement json)
    {
        // QuestTimers.Of compares this value to pick the quests of a week or of a month.
        QuestType = json.RequiredNumber<RepetitiveQuestType>("kind");
        Goal = json.RequiredNumber<QuestGoalRepetitive>("goal");
        return base.Init(json);
    }
}

public sealed class DailyQuestsDataStorage() : BaseDataStorage<DailyQuestData, DailyQuestsDataStorage>("daily_quests");

public sealed class MainQuestsDataStorage() : BaseDataStorage<MainQuestData, MainQuestsDataStorage>("main_quests");

public sealed class RepetitiveQuestsDataStorage() : BaseDataStorage<RepetitiveQuestData, RepetitiveQuestsDataStorage>("repetitive_quests");
