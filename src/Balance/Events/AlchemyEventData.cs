/*
 * Describes an alchemy event: its texts and picture, its free reagent, its recipes and its rewards
 * for points. Init reads the whole record and builds an AlchemyEventCase or AlchemyEventReward
 * from each element of the two lists, then sorts the rewards. A player's own progress is not kept
 * here, so GetNextFreeReagentTime has to be given the time of the last free reagent.
 */
using System.Text.Json;

namespace Tyrmoria.Balance;

/// <summary>The event in which materials become chests and points.</summary>
public sealed class AlchemyEventData : IDataStorageObject
{
    public string Id { get; private set; } = null!;
    public string? Name { get; private set; }
    public string? Description { get; private set; }
    public string? FreeReagentId { get; private set; }
    public int FreeReagentAmount { get; private set; }
    public float FreeReagentCooldownTimeSec { get; private set; }
    /// <summary>
    /// Empty rather than null before Init, so a loop over it needs no null check.
    /// </summary>
    public AlchemyEventCase[] Cases { get; private set; } = [];

    /// <summary>The lowest score first.</summary>
    public AlchemyEventReward[] Rewards { get; private set; } = [];

    public string? m_EventSpritePath { get; private set; }

    public bool Init(JsonElement json)
    {
        Id = json.TextOrNone("id")!;
        Name = json.TextOrNone("name");
        Description = json.TextOrNone("description");
        FreeReagentId = json.TextOrNone("free_reagent");
        FreeReagentAmount = json.GetInt("free_reagent_amount");
        FreeReagentCooldownTimeSec = json.GetFloat("free_reagent_time_s");
        Cases = json.Objects("alchemy_cases", static element => new AlchemyEventCase(element));
        Rewards = json.Objects("rewards", static element => new AlchemyEventReward(element));
        // The order in the source doesn't matter: rewards for 300, 100 and 200 points end up as
        // 100, 200, 300. Array.Sort is not stable, so rewards with equal points may come out in
        // either order.
        Array.Sort(Rewards, static (a, b) => a.RequiredPoints.CompareTo(b.RequiredPoints));
        m_EventSpritePath = json.TextOrNone("art");
        return true;
    }

    /// <param name="last">when the last free reagent was taken</param>
    public DateTime GetNextFreeReagentTime(DateTime last) => last.AddSeconds(FreeReagentCooldownTimeSec);

    public string? GetEventSpritePath() => m_EventSpritePath;
}

/// <summary>One recipe.</summary>
public sealed class AlchemyEventCase(JsonElement json)
{
    /// <summary>
    /// The JSON element is used only in these initializers, so the finished object holds no
    /// reference to it. Using it in a method would make the compiler store it, and with it a tie to
    /// the lifetime of its document.
    /// </summary>
    public readonly string? Id = json.TextOrNone("id");
    public readonly string? SourceMaterialId = json.TextOrNone("source_material");
    public readonly int SourceMaterialAmount = json.GetInt("source_amount");
    public readonly string? ReagentMaterialId = json.TextOrNone("reagent_material");
    public readonly int ReagentMaterialAmount = json.GetInt("reagent_amount");
    public readonly string? LootboxId = json.TextOrNone("lootbox");
    public readonly int AlchemyPoints = json.GetInt("points");
    public readonly int ReagentPurchasePrice = json.GetInt("reagent_purchase_price");
    public readonly int ReagentPurchaseAmount = json.GetInt("reagent_purchase_amount");
}

/// <summary>
/// The material and the equipment are separate and both may be null, so check each before use.
/// </summary>
public sealed class AlchemyEventReward(JsonElement json)
{
    public readonly string? Id = json.TextOrNone("id");
    public readonly int RequiredPoints = json.GetInt("points");
    public readonly string? RewardMaterialId = json.TextOrNone("material");
    public readonly int RewardMaterialAmount = json.GetInt("material_amount");
    public readonly string? RewardEquipmentId = json.TextOrNone("equipment");
}

public sealed class AlchemyEventsDataStorage() : BaseDataStorage<AlchemyEventData, AlchemyEventsDataStorage>("alchemy_events");
