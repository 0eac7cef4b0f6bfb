using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>An interrupted dungeon battle as it was kept. It lay on a disk: nothing in it is taken for granted.</summary>
static class DungeonSave
{
    public static bool IsUsable(JsonObject state, int stages) =>
        Stage(state) is int stage && stage >= 1 && stage <= stages && Squads(state).Any(CanFight);

    public static int Stage(JsonObject state) => state["stage"].AsInt(0);

    public static IEnumerable<JsonObject> Squads(JsonObject state) => (state["squads"] as JsonArray)?.OfType<JsonObject>() ?? [];

    public static bool CanFight(JsonObject squad) => squad["heroDbId"].AsText() is { Length: > 0 } && (squad["hp"] is null || squad["hp"].AsFloat(0) > 0);
}
