using System.Text.Json.Nodes;
using Tyrmoria.Sources;

namespace Tyrmoria.LocalServer;

static class MapChestActions
{
    [Answers("MAP.CHESTS.LIST")]
    public static JsonObject List(ActionContext context)
    {
        MapChestsState chests = context.Player.MapChests;
        chests.Refresh(context);
        return new JsonObject { ["chests"] = Wire.Texts(chests.Places) };
    }

    [Answers("MAP.CHESTS.GET")]
    public static JsonObject Open(ActionContext context)
    {
        MapChestsState chests = context.Player.MapChests;
        string place = context.Payload.Text("spawn_id");
        chests.Refresh(context);
        if (!chests.Places.Remove(place) || SpawnsDataStorage.Instance.GetById(place) is not { } spawn)
            throw new RefusedException(ErrorCode.NoSuchChest, "no chest lies there any more");

        JsonObject source = MapChestsState.Source.Value;
        string? sector = EpisodesDataStorage.Instance.GetById(spawn.EpisodeId)?.SectorId;
        JsonObject chest = spawn.IsOnWater ? source.Part("barrel") : source.Part("chests").First(part => FixedIds.Of(part.Key) == sector).Value.Record();
        Reward reward = new() { Gold = Between(chest, "gold", context.Dice), Crystals = Between(chest, "crystals", context.Dice) };
        reward.AddByChance(chest.Part("loot"), context.Dice);
        return new JsonObject { ["reward"] = reward.Give(context.Player) };
    }

    static int Between(JsonObject chest, string key, Random dice) =>
        chest[key] is JsonArray { Count: 2 } range ? dice.Next((int)range[0]!, (int)range[1]! + 1) : 0;
}
