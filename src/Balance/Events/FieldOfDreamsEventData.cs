/*
 * Describes an event's texts, its picture, the wait for a free hammer and the purchase of hammers.
 * Init copies these values from the JSON and accepts each record. When a player last took a free
 * hammer is not stored here; the caller passes it to GetNextFreeHammerTime.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The event in which hammers open slots.</summary>
public sealed class FieldOfDreamsEventData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? Description { get; private set; }

    /// <summary>Seconds until the next free hammer.</summary>
    public int FreeHammerCooldown { get; private set; }

    public int HammerPurchasePrice { get; private set; }
    public int HammerPurchaseAmount { get; private set; }
    public string? m_EventSpritePath { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
        // With 3600, a hammer taken at 10:00 makes the next one free at 11:00. AddSeconds keeps
        // the DateTime's kind, so compare the result with a clock of the same kind.
        FreeHammerCooldown = json.GetInt("free_hammer_time_s");
        HammerPurchasePrice = json.GetInt("hammer_purchase_price");
        HammerPurchaseAmount = json.GetInt("hammer_purchase_amount");
        m_EventSpritePath = json.TextOrNone("art");
        return true;
    }

    /// <param name="last">when the last free hammer was taken</param>
    public DateTime GetNextFreeHammerTime(DateTime last) => last.AddSeconds(FreeHammerCooldown);

    public string? GetEventSpritePath() => m_EventSpritePath;
}

public sealed class FieldOfDreamsEventDataStorage()
    : BaseDataStorage<FieldOfDreamsEventData, FieldOfDreamsEventDataStorage>("field_of_dreams_events");
