using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Tyrmoria.LocalServer;

/// <summary>
/// A player's field of slabs, the hammers and the quest that earns the next one. Each run begins with the first quest and a new field. But a field on which the
/// player has already begun to dig stays until its top prize is found. Hammers stay as well.
/// </summary>
[StoredAs("garden")]
public sealed class GardenState : PlayerPart
{
    /// <summary>The start of the run to which the field belongs.</summary>
    public DateTime Begun { get; set; }
    public int Hammers { get; set; }

    /// <summary>When the last free hammer was taken.</summary>
    public DateTime Collected { get; set; }

    /// <summary>How many fields were ever laid: each has another top prize.</summary>
    public int Fields { get; set; }
    public List<Slab> Slabs { get; set; } = [];
    public Slab Top { get; set; } = new();

    /// <summary>The number of the quest in its cycle, and its progress.</summary>
    [JsonPropertyName("Errand")]
    public int QuestNumber { get; set; }
    public int Steps { get; set; }

    internal FieldOfDreamsQuestData Quest => FieldOfDreamsQuestsDataStorage.Instance.GetQuestDataByOrder(QuestNumber)!;

    internal override void Begin(PlayerState player, DateTime now) => Collected = player.CreatedAt.AddDays(-1);

    internal GardenState Of(EventRun run, ActionContext context)
    {
        if (Begun == run.Start) return this;
        // The player has earned this hammer in the last run, but not claimed it in time.
        if (Begun != default && Quest.IsCompleted(Steps)) Hammers++;
        (Begun, QuestNumber, Steps) = (run.Start, 0, 0);
        Hammers += (int)EventRuns.Rules.Number("hammers");
        // A field stays if the player has begun to dig on it and not found its top prize yet.
        if (!Slabs.Exists(static slab => slab.IsOpen) || !Slabs.Contains(Top)) GardenField.Lay(this, context);
        return this;
    }

    internal void Tell(JsonObject run)
    {
        run["lastHammerCollect"] = Wire.Time(Collected);
        run["hammers"] = Hammers;
        run["slots"] = Wire.List(Slabs.Index().Where(static slab => slab.Item.IsOpen),
            static slab => new() { ["i"] = slab.Index, ["reward"] = slab.Item.Tell() });
        run["topReward"] = Top.Tell();
        run["hammerQuest"] = new JsonObject { ["ref_id"] = Quest.Id, ["x"] = Steps };
    }
}

/// <summary>What lies under a slab: gold, crystals, some of a material, or an item.</summary>
public sealed record Slab
{
    public bool IsOpen { get; set; }
    public int Gold { get; set; }
    public int Crystals { get; set; }
    public string? Material { get; set; }
    public int Amount { get; set; }
    public string? Equipment { get; set; }

    internal JsonObject Tell()
    {
        JsonObject told = new() { ["gold"] = Gold, ["crystals"] = Crystals };
        if (Material is not null) told["material"] = new JsonObject { ["id"] = Material, ["amount"] = Amount };
        if (Equipment is not null) told["equipment_id"] = Equipment;
        return told;
    }
}

partial class PlayerState
{
    public GardenState Garden => Part<GardenState>();

    /// <summary>Counts only after the player has opened the garden in this run: before that the client knows no quest either.</summary>
    void CountHammerQuest(Deed deed)
    {
        if (deed.HammerQuest.Kind == FODEventQuestType.Unknown || EventRuns.Running(GameEventType.FieldOfDreams, Now)?.Start != Garden.Begun) return;
        Garden.Steps = Garden.Quest.Advance(Garden.Steps, deed.HammerQuest);
    }
}
