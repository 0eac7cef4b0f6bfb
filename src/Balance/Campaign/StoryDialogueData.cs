using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>One line of a story scene, and the line that follows.</summary>
public sealed class StoryDialogueData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? m_UnitId { get; private set; }
    public string? Text { get; private set; }
    public bool IsUnitOnLeftSide { get; private set; }

    /// <summary>Whether the speaker stays on the scene after the line.</summary>
    public bool StayOnScene { get; private set; }

    public string? NextDialogueId { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        m_UnitId = json.TextOrNone("unit_id");
        Text = json.TextOrNone("text");
        IsUnitOnLeftSide = json.GetBool("is_on_left_side");
        StayOnScene = json.GetBool("stay_on_scene", true);
        NextDialogueId = json.TextOrNone("next");
        return true;
    }

    public string? GetUnitName() => UnitsDataStorage.Instance.GetById(m_UnitId)?.Name;
}

public sealed class StoryDialoguesDataStorage() : BaseDataStorage<StoryDialogueData, StoryDialoguesDataStorage>("dialogues");
