using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tyrmoria.Sources;

/// <summary>
/// Expands the short sources in <c>content/balance</c> to the one balance document that the game reads. Values that follow from a rule are calculated here, so
/// the sources contain only what designers have decided.
/// </summary>
public static class BalanceSource
{
    /// <summary>Changes when a new document could not be read by an older game.</summary>
    const string Version = "1";

    public static JsonElement Expand()
    {
        using JsonDocument document = JsonDocument.Parse(ExpandText());
        return document.RootElement.Clone();
    }

    public static string ExpandText()
    {
        JsonObject balance = Tables();
        FixedIds.Apply(balance);
        string tables = balance.ToJsonString(s_Compact);
        // Not as one interpolated string: the runtime would keep the buffer of several megabytes in which it builds the string.
        return string.Concat(tables.AsSpan(0, tables.Length - 1), $",\"meta\":{{\"version\":\"{Version}\",\"revision\":{Revision(tables)}}}}}");
    }

    /// <summary>
    /// The first mistake in the files that game and server read, with its place; null if there is none. A player who has changed a file reads this message
    /// instead of an error that follows from the mistake.
    /// </summary>
    public static string? FindMistake()
    {
        try
        {
            if (Core.TextsFile.Shipped.Select(Core.TextsFile.Fault).FirstOrDefault(static fault => fault is not null) is { } fault) return fault;
            foreach (string file in ContentFolder.Files("server", "*.json").Append("ad_offers.json")) SourceFile.Parse(file);
            ExpandText();
            return null;
        }
        catch (Exception mistake) { return mistake.Message; }
    }

    /// <summary>
    /// All tables, rules and the configuration. Squads, loots and chests are collected while the other tables are made, so they are added last.
    /// </summary>
    static JsonObject Tables()
    {
        SquadSource squads = new();
        EquipmentSource equipment = new();
        LootSource loots = new(equipment);
        ChestSource chests = new(loots);
        CampaignSource campaign = new(squads, chests);
        MapSource map = new(campaign);
        OutsideMissions outside = new(campaign, squads);
        campaign.Sieges.AddMissions(outside);
        DungeonSource dungeons = new(outside);
        TowerSource tower = new(outside, campaign.Families);
        GuildMissionSource guild = new(squads, map);
        TestSource tests = new();
        EffectSource effects = new();
        JsonArray materials = MaterialSource.Materials();
        foreach (string words in ServerSource.LootsOfOffers()) loots.Of(words);

        return new JsonObject
        {
            ["units"] = UnitSource.Units(),
            ["abilities"] = AbilitySource.Abilities(),
            ["priority_modifiers"] = Rows("priority_modifiers"),
            ["attack_modifiers"] = Rows("attack_modifiers"),
            ["projectiles"] = effects.Projectiles,
            ["visual_effects"] = effects.Effects,
            ["sounds"] = SoundSource.Sounds(),

            ["sectors"] = campaign.Sectors,
            ["episodes"] = campaign.Episodes,
            ["missions"] = campaign.Missions,
            ["game_progress"] = ProgressSource.Progress(),
            ["dialogues"] = SmallTables.Dialogues(),
            ["dynamic_objects"] = Rows("dynamic_objects"),
            ["spawns"] = map.Spawns,

            ["dungeons"] = dungeons.Dungeons,
            ["dungeon_missions"] = dungeons.Depths,
            ["tower_stages"] = tower.Table,
            ["scout_missions"] = guild.Scouts(),
            ["boss_missions"] = guild.Bosses(),
            ["test_missions"] = tests.Missions,
            ["test_squads"] = tests.Squads,

            ["equipments"] = equipment.Equipments,
            ["equipment_attributes"] = equipment.Attributes,
            ["equipments_set"] = SmallTables.Sets(),
            ["materials"] = materials,
            ["soul_stones"] = SoulStoneSource.Stones(loots),

            ["main_quests"] = QuestSource.Main(),
            ["daily_quests"] = QuestSource.Daily(),
            ["repetitive_quests"] = QuestSource.Repetitive(),
            ["log_in_quests"] = QuestSource.LogIn(loots),
            ["alchemy_events"] = EventSource.Alchemy([.. materials.Select(static material => (string)material!["id"]!)]),
            ["field_of_dreams_events"] = EventSource.FieldOfDreams(),
            ["field_of_dreams_event_quests"] = EventSource.GardenQuests(),
            ["cashbox"] = ShopSource.Cashbox(),
            ["deals"] = ShopSource.Deals(loots),

            ["guild_countries"] = Rows("guild_countries"),
            ["guild_avatars"] = Rows("guild_avatars"),
            ["guild_chests"] = Rows("guild_chests"),
            ["avatars"] = Rows("avatars"),
            ["titles"] = Rows("titles"),
            ["mailbox"] = SmallTables.Letters(),
            ["helpers"] = SmallTables.Help(),
            ["timers"] = Rows("timers"),

            ["fuse_units"] = RuleSource.Fusing(),
            ["hero_decomposition"] = RuleSource.Releasing(loots),
            ["equipment_attributes_reroll"] = Rows("equipment_attributes_reroll"),
            ["mission_economic_zones"] = RuleSource.Zones(),
            ["config"] = ConfigSource.Config(),

            ["squads"] = squads.Table,
            ["lootboxes"] = chests.Table,
            ["loots"] = loots.Table,
        };
    }

    /// <summary>A table whose source needs no rule.</summary>
    static JsonArray Rows(string table) => SourceFile.Read(table).ToRows();

    /// <summary>A hash of the tables and the texts: players download both together, and only when the revision has changed.</summary>
    static int Revision(string tables)
    {
        using IncrementalHash hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (string text in Core.TextsFile.Shipped.Select(static file => ContentFolder.ReadText(file) ?? "").Prepend(tables))
            hash.AppendData(Encoding.UTF8.GetBytes(text));
        return BinaryPrimitives.ReadInt32BigEndian(hash.GetHashAndReset()) & int.MaxValue;
    }

    static readonly JsonSerializerOptions s_Compact = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
}
