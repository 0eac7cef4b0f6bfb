using System.Text.Json;
using System.Text.Json.Nodes;
using Tyrmoria.Battle;

namespace Tyrmoria.Game;

/// <summary>
/// Reads a battle that a tester has written to files: the balance of the last start, an
/// army and a mission. A fault in a file is reported; no other battle is started instead.
/// </summary>
static class TestBattleFiles
{
    /// <summary>All tables that a battle reads, in the order of their references.</summary>
    static readonly IDataStorage[] s_Storages =
    [
        SquadsDataStorage.Instance, EpisodesDataStorage.Instance, SectorsDataStorage.Instance, MissionsDataStorage.Instance, UnitsDataStorage.Instance,
        AttackModifiersStorage.Instance, ProjectilesDataStorage.Instance, VFxDataStorage.Instance, DungeonMissionsDataStorage.Instance,
        ScoutMissionsDataStorage.Instance, WorldBossMissionsDataStorage.Instance, AbilityPriorityModifierDataStorage.Instance,
        AbilitiesDataStorage.Instance, SoundsDataStorage.Instance, StoryDialoguesDataStorage.Instance,
    ];

    /// <exception cref="FormatException">A file is missing or has content that can't be fought.</exception>
    public static TestBattle Read()
    {
        string file = "";
        string Next(string path) => File.ReadAllText(file = path);
        try
        {
            LoadBalance(Next(Constants.BalanceLocalFilePath));
            TestMissionConfig mission =
                new(JsonNode.Parse(Next(TestMissionConfig.FilePath)) as JsonObject ?? throw new FormatException("expected fields in { }"));
            List<ISquad> army = ReadArmy(JsonNode.Parse(Next(TestArmies.FilePath)) as JsonArray ?? throw new FormatException("expected a list of heroes"));
            return new(mission, army, mission.ForceAutoBattle);
        }
        catch (Exception fault) when (fault is IOException or JsonException or FormatException or InvalidOperationException or KeyNotFoundException)
        {
            throw new FormatException($"{Path.GetFileName(file)}: {fault.Message}");
        }
    }

    static void LoadBalance(string text)
    {
        using JsonDocument balance = JsonDocument.Parse(text);
        DataStorageManager.Instance.ResetAll();
        // Records keep references to their JSON elements, which the document frees when it is disposed.
        JsonElement root = balance.RootElement.Clone();
        foreach (IDataStorage storage in s_Storages) storage.Init(Table(storage.GetDeployName()));
        GameData.Instance.Init(Table("config"));

        JsonElement Table(string name) => root.TryGetProperty(name, out JsonElement table) ? table : throw new FormatException($"there is no '{name}'");
    }

    static List<ISquad> ReadArmy(JsonArray heroes)
    {
        foreach (JsonNode? hero in heroes)
        {
            Need(hero, "hero", "level", "rank", "fieldCellIndex");
            foreach (JsonNode? ability in hero!["abilities"] as JsonArray ?? throw new FormatException("the abilities of a hero are a list"))
                Need(ability, "ability", "level");
        }
        return TestArmies.Read(heroes);
    }

    static void Need(JsonNode? item, string what, params ReadOnlySpan<string> numbers)
    {
        if (item is not JsonObject fields || fields["reference_id"]?.GetValueKind() != JsonValueKind.String)
            throw new FormatException($"one {what} has no 'reference_id'");
        foreach (string key in numbers)
            if (fields[key]?.GetValueKind() != JsonValueKind.Number) throw new FormatException($"'{key}' of one {what} is missing or no number");
    }
}
