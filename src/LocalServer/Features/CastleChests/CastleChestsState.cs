using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

/// <summary>Chests that victories have left in the castle, where they open with time.</summary>
[StoredAs("castle_chests")]
public sealed class CastleChestsState : PlayerPart
{
    public List<CastleChest> Chests { get; init; } = [];

    /// <summary>The number of chests that the player has ever had. It is also the id of the latest one.</summary>
    public int Found { get; set; }

    internal override void CatchUp(ActionContext context) => GoOn(context.Now);

    internal void GoOn(DateTime now, bool hasChanged = false) => Thawing.GoOn([.. Chests.OrderBy(static chest => chest.Slot)], now, hasChanged);

    /// <summary>A player who has never had a chest isn't told of any: the castle has no places for them yet.</summary>
    internal override void Tell(JsonObject profile, PlayerState player, DateTime now)
    {
        if (Found > 0) profile["lootboxes"] = Wire.List(Chests, static chest => chest.Tell());
    }

    /// <summary>Draws the chest that a victory brings: mostly none, and never more than there is room for.</summary>
    internal CastleChest? Draw(MissionData mission, MissionDifficulty difficulty, Random dice, DateTime now)
    {
        GoOn(now);
        int slot = Enumerable.Range(0, Constants.MaxLootboxesSlots).FirstOrDefault(slot => !Chests.Exists(chest => chest.Slot == slot), -1);
        if (slot < 0 || Pick(mission, difficulty, dice) is not { } lootbox) return null;
        CastleChest chest = new() { Id = $"{++Found}", Slot = slot, Lootbox = lootbox };
        Chests.Add(chest);
        GoOn(now, hasChanged: true);
        return chest;
    }

    string? Pick(MissionData mission, MissionDifficulty difficulty, Random dice)
    {
        JsonObject rules = VictoryExtras.Rules.Part("castle_chests"), first = rules.Part("first");
        if (Found == 0)
            return mission.GetMissionNumber() >= MissionsDataStorage.Instance.GetById(first.Text("from"))!.GetMissionNumber() ? first.Text("chest") : null;
        JsonObject victory = rules.Part(difficulty.ToString()), which = victory.Part("which");
        return dice.NextDouble() < victory.Number("chance")
            ? Weighted.Pick([.. which.Select(static chest => chest.Key)], chest => (float)which.Number(chest), dice) : null;
    }
}

public sealed class CastleChest : IFrozenChest
{
    public required string Id { get; init; }
    public int Slot { get; init; }
    public required string Lootbox { get; init; }

    public DateTime? OpenEnd { get; set; }

    internal LootboxData Data => LootboxesDataStorage.Instance.GetById(Lootbox)!;

    TimeSpan IFrozenChest.OpenTime => Data.OpenTime;
    internal TimeSpan TimeToOpen(DateTime now) => OpenEnd - now ?? Data.OpenTime;

    internal JsonObject Tell()
    {
        JsonObject chest = new() { ["id"] = Id, ["reference_id"] = Lootbox, ["slot"] = Slot };
        if (OpenEnd is { } end) chest["open_end_time"] = Wire.Time(end);
        return chest;
    }
}

partial class PlayerState { public CastleChestsState CastleChests => Part<CastleChestsState>(); }
