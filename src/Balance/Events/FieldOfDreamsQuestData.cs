using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A small quest that earns a hammer.</summary>
public sealed class FieldOfDreamsQuestData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Description { get; private set; }
    public FODEventQuestType QuestType { get; private set; }

    /// <summary>The quest's position in the cycle, counted from 0.</summary>
    public int OrderNumber { get; private set; }

    public int GoalValue { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Description = json.TextOrNone("description");
        QuestType = json.Name("poi_type", FODEventQuestType.Unknown);
        OrderNumber = json.GetInt("local_order");
        GoalValue = json.GetInt("value_x");
        return true;
    }

    public bool IsCompleted(int progress) => progress >= GoalValue;

    /// <summary>The quest's progress after a deed. Client and server both count with this method.</summary>
    public int Advance(int progress, (FODEventQuestType Kind, int Value) deed) =>
        deed.Kind == QuestType ? (int)Math.Min(GoalValue, (long)progress + deed.Value) : progress;
}

public sealed class FieldOfDreamsQuestsDataStorage()
    : BaseDataStorage<FieldOfDreamsQuestData, FieldOfDreamsQuestsDataStorage>("field_of_dreams_event_quests")
{
    /// <summary>After the last quest the cycle begins again.</summary>
    public FieldOfDreamsQuestData? GetQuestDataByOrder(int questOrderNumber)
    {
        int order = questOrderNumber < Records.Count ? questOrderNumber : 0;
        foreach (FieldOfDreamsQuestData quest in Records)
            if (quest.OrderNumber == order) return quest;
        return null;
    }
}
