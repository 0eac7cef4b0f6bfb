using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>A schedule for resets and seasons.</summary>
public sealed class TimerData : IDataStorageObject
{
    public string Id { get; private set; } = null!;

    /// <summary>A cron expression of five fields, or of six with the seconds in front.</summary>
    public string? Format { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Format = json.TextOrNone("cron");
        return true;
    }
}

public sealed class TimersDataStorage() : BaseDataStorage<TimerData, TimersDataStorage>("timers");
