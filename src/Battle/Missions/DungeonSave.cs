using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>An interrupted dungeon battle as it was kept. It lay on a disk: nothing in it is taken for granted.</summary>
static class DungeonSave
{
    public static bool IsUsable(JsonObject state, int stages) =>
        Stage(state) >= 1 && Stage(state) <= stages && Squads(state).Any(CanFight);

    public static int Stage(JsonObject state) => state["stage"].AsInt(0);

    public static IEnumerable<JsonObject> Squads(JsonObject state) => (state["squads"] as JsonArray)?.OfType<JsonObject>() ?? [];

    public static IAbilityInfo Ability(JsonObject entry) =>
        new SavedAbility(entry["refId"].AsText() ?? "", entry["level"].AsInt(1), Math.Max(entry["cd"].AsFloat(0), 0));

    public static bool CanFight(JsonObject squad) => squad["heroDbId"].AsText() is { Length: > 0 } && (squad["hp"] is null || squad["hp"].AsFloat(0) > 0);

    /// <summary>Goes on with the cooldown that it had.</summary>
    sealed class SavedAbility(string dataId, int level, float cooldown) : IAbilityInfo
    {
        public string DataId() => dataId;
        public int Level() => level;
        public float CooldownPreset() => cooldown;
    }
}
