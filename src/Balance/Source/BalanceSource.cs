/*
 * Builds the balance document in three steps: the tables made from sources, then empty arrays for
 * the tables without content, then the fixed ids. Only after that is the text hashed into a
 * revision and stored under "meta" beside the version. Expand parses the finished text once more,
 * for callers that want JSON elements instead of text.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Balance;

/// <summary>
/// Expands the short sources in <c>content/balance</c> to the one balance document that the game reads. What follows from
/// a rule stands in the rule, here; what somebody decided stands in the sources.
/// </summary>
public static class BalanceSource
{
    /// <summary>Changes when a new document could not be read by an older game.</summary>
    const string Version = "1";

    public static JsonElement Expand()
    {
        using JsonDocument document = JsonDocument.Parse(ExpandText());
        // The clone outlives the document, which is disposed on return; an element that still
        // belonged to it would be unusable.
        return document.RootElement.Clone();
    }

    public static string ExpandText()
    {
        // The order matters. FixedIds must run before the hash so that its changes count towards
        // the revision, and "meta" comes last because the revision cannot be part of the text it
        // is computed from.
        JsonObject balance = Tables();
        foreach (string table in s_StillEmpty) balance[table] = new JsonArray();
        FixedIds.Apply(balance);
        balance["meta"] = new JsonObject { ["version"] = Version, ["revision"] = Revision(balance.ToJsonString(s_Compact)) };
        return balance.ToJsonString(s_Compact);
    }

    /// <summary>
    /// The entries are evaluated from top to bottom, so squads.Table is read after the three
    /// campaign tables. Whatever the campaign adds to the shared SquadSource must be there by then.
    /// </summary>
    static JsonObject Tables()
    {
        SquadSource squads = new();
        CampaignSource campaign = new(squads);
        return new JsonObject
        {
            ["units"] = UnitSource.Units(),
            ["abilities"] = AbilitySource.Abilities(),
            ["priority_modifiers"] = Rows("priority_modifiers"),
            ["attack_modifiers"] = Rows("attack_modifiers"),
            ["projectiles"] = Rows("projectiles"),
            ["visual_effects"] = Rows("visual_effects"),
            ["sounds"] = SoundSource.Sounds(),
            ["sectors"] = campaign.Sectors,
            ["episodes"] = campaign.Episodes,
            ["missions"] = campaign.Missions,
            ["squads"] = squads.Table,
            ["timers"] = Rows("timers"),
            ["config"] = ConfigSource.Config(),
        };
    }

    /// <summary>
    /// BaseDataStorage.Init rejects a table that is missing, so these are written as empty arrays.
    /// Take a name out once Tables supplies its rows, or the empty array replaces them.
    /// </summary>
    static readonly string[] s_StillEmpty =
    [
        "equipments", "soul_stones", "materials", "cashbox", "lootboxes", "loots", "dynamic_objects", "spawns", "scout_missions",
        "main_quests", "daily_quests", "repetitive_quests", "log_in_quests", "test_squads", "test_missions", "mailbox",
        "guild_countries", "guild_avatars", "boss_missions", "guild_chests", "dialogues", "game_progress", "helpers", "deals",
        "alchemy_events", "field_of_dreams_events", "field_of_dreams_event_quests", "equipments_set", "equipment_attributes",
        "dungeon_missions", "dungeons", "avatars", "tower_stages",
        "fuse_units", "equipment_attributes_reroll", "mission_economic_zones", "hero_decomposition"
    ];

    /// <summary>A table whose source needs no rule.</summary>
    static JsonArray Rows(string table) => SourceFile.Read(table).ToRows();

    /// <summary>
    /// Takes the first four bytes of the SHA-256 hash and clears the sign bit, so the result is
    /// never negative: FF 00 00 01 becomes 7F 00 00 01, which is 2130706433. The fixed byte order
    /// gives the same number on each machine.
    /// </summary>
    static int Revision(string text) =>
        BinaryPrimitives.ReadInt32BigEndian(SHA256.HashData(Encoding.UTF8.GetBytes(text))) & int.MaxValue;

    static readonly JsonSerializerOptions s_Compact = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
}
