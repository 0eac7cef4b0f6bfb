/*
 * Turns a running dungeon battle into JSON and reads it back. DungeonMissionConfig asks IsUsable
 * first and only then takes the stage; its TryResume goes through Squads and CanFight again to
 * find a hero that the player still has. The readers replace missing values with defaults instead
 * of throwing, so a new field needs a default too.
 */
using System.Text.Json.Nodes;

namespace Tyrmoria.Battle;

/// <summary>The save of a dungeon battle, written at the start of each stage. It comes from a disk, so nothing in it is taken for granted.</summary>
public static class DungeonSave
{
    /// <param name="token">the server's name for this battle</param>
    public static JsonObject Write(Contexts contexts, string token, string? serverId) => new()
    {
        ["stage"] = contexts.gameState.stage.Current,
        ["missionId"] = ((DungeonMissionConfig)contexts.meta.missionConfig.value).Data.Id,
        ["token"] = token,
        ["serverId"] = serverId,
        ["statistics"] = contexts.gameState.statistics.Value?.ToJson(writePower: false),
        ["squads"] =
            new JsonArray([.. contexts.meta.groups.value.PlayerLiveUnits.Where(static unit => unit.hasPlayerDataId).Select(unit => Write(contexts, unit))]),
    };

    /// <summary>
    /// The unit must have a player id, which the caller filters for, and also health, a field cell
    /// and mana, which are read unchecked.
    /// </summary>
    static JsonObject Write(Contexts contexts, UnitEntity unit)
    {
        JsonObject squad = new()
        {
            ["heroDbId"] = unit.playerDataId.Value, ["hp"] = unit.health.Value, ["fieldCell"] = unit.fieldCell.Index, ["mana"] = unit.mana.Value
        };
        // Abilities that stem from an impact are left out, since the save holds no impacts. OfType
        // also drops ids without an entity.
        if (unit.hasAbilities)
            squad["abilities"] = new JsonArray([.. unit.abilities.List.Select(contexts.ability.GetEntityWithId)
                .OfType<AbilityEntity>().Where(static ability => !ability.hasSourceImpact).Select(Write)]);
        return squad;
    }

    static JsonObject Write(AbilityEntity ability) =>
        new() { ["refId"] = ability.abilityInfo.Data.Id, ["level"] = ability.abilityInfo.Level, ["cd"] = ability.hasCooldown ? ability.cooldown.Value : 0 };

    /// <summary>
    /// With 3 stages, a saved stage of 0 or 4 is refused, and so is a save whose squads are all
    /// dead.
    /// </summary>
    public static bool IsUsable(JsonObject state, int stages) =>
        Stage(state) >= 1 && Stage(state) <= stages && Squads(state).Any(CanFight);

    /// <summary>
    /// A missing stage reads as 0, which IsUsable refuses.
    /// </summary>
    public static int Stage(JsonObject state) => state["stage"].AsInt(0);

    public static IEnumerable<JsonObject> Squads(JsonObject state) => (state["squads"] as JsonArray)?.OfType<JsonObject>() ?? [];

    /// <summary>
    /// A missing level becomes 1, and a negative cooldown becomes 0.
    /// </summary>
    public static IAbilityInfo Ability(JsonObject entry) =>
        new SavedAbility(entry["refId"].AsText() ?? "", entry["level"].AsInt(1), Math.Max(entry["cd"].AsFloat(0), 0));

    /// <summary>
    /// A squad without an "hp" entry can fight; one with 0 can't.
    /// </summary>
    public static bool CanFight(JsonObject squad) => squad["heroDbId"].AsText() is { Length: > 0 } && (squad["hp"] is null || squad["hp"].AsFloat(0) > 0);

    /// <summary>An ability that continues with the cooldown that it had.</summary>
    sealed class SavedAbility(string dataId, int level, float cooldown) : IAbilityInfo
    {
        public string DataId() => dataId;
        public int Level() => level;
        public float CooldownPreset() => cooldown;
    }
}
