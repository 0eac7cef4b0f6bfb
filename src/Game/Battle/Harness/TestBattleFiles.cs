using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Balance;
using Tyrmoria.Battle;
using Tyrmoria.Core;

namespace Tyrmoria.Game;

/// <summary>
/// A battle that a tester has written down: the balance of the last start, an army and a mission. Whatever is wrong with a
/// file is told; nothing else is fought instead.
/// </summary>
static class TestBattleFiles
{
    static readonly string s_Squads = Path.GetFileName(TestArmies.FilePath);

    /// <summary>All that a battle reads, in the order of their references.</summary>
    static readonly IDataStorage[] Storages =
    [
        SquadsDataStorage.Instance, EpisodesDataStorage.Instance, SectorsDataStorage.Instance, MissionsDataStorage.Instance, UnitsDataStorage.Instance,
        AttackModifiersStorage.Instance, ProjectilesDataStorage.Instance, VFxDataStorage.Instance, DungeonMissionsDataStorage.Instance,
        ScoutMissionsDataStorage.Instance, WorldBossMissionsDataStorage.Instance, AbilityPriorityModifierDataStorage.Instance,
        AbilitiesDataStorage.Instance, SoundsDataStorage.Instance, StoryDialoguesDataStorage.Instance,
    ];

    /// <exception cref="FormatException">A file is missing or says something that can't be fought.</exception>
    public static TestBattle Read()
    {
        LoadBalance();
        TestMissionConfig mission = new(Parse<JsonObject>(TestMissionConfig.FilePath, "fields in { }"));
        return new(mission, ReadArmy(Parse<JsonArray>(TestArmies.FilePath, "a list of heroes")), mission.ForceAutoBattle);
    }

    static void LoadBalance()
    {
        using JsonDocument balance = JsonDocument.Parse(ReadFile(Constants.BalanceLocalFilePath));
        DataStorageManager.Instance.ResetAll();
        // Records keep pieces of their elements, which end with the document.
        JsonElement root = balance.RootElement.Clone();
        foreach (IDataStorage storage in Storages)
            storage.Init(root.TryGetProperty(storage.GetDeployName(), out JsonElement table) ? table : throw new FormatException($"The balance has no '{storage.GetDeployName()}'"));
        GameData.Instance.Init(root.GetProperty("config"));
    }

    public static List<ISquad> ReadArmy(JsonArray heroes)
    {
        foreach (JsonNode? hero in heroes)
        {
            Need(hero, "hero", "reference_id", "level", "rank", "fieldCellIndex", "abilities");
            foreach (JsonNode? ability in hero!["abilities"] as JsonArray ?? throw new FormatException($"{s_Squads}: the abilities of a hero are a list"))
                Need(ability, "ability", "reference_id", "level");
        }
        return TestArmies.Read(heroes);
    }

    static void Need(JsonNode? item, string what, params ReadOnlySpan<string> keys)
    {
        foreach (string key in keys)
            if ((item as JsonObject)?[key] is null) throw new FormatException($"{s_Squads}: one {what} has no '{key}'");
    }

    static T Parse<T>(string path, string expected) where T : JsonNode
    {
        try { return JsonNode.Parse(ReadFile(path)) as T ?? throw new FormatException($"{Path.GetFileName(path)}: expected {expected}"); }
        catch (JsonException fault) { throw new FormatException($"{Path.GetFileName(path)}: {fault.Message}"); }
    }

    static string ReadFile(string path)
    {
        try { return File.ReadAllText(path); }
        catch (IOException fault) { throw new FormatException(fault.Message); }
    }
}
